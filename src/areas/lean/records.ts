import { sumOf } from '@/common/numbers'

/** The numbers of topics, filed or reported, hold these letters; those of proposals don't. */
export const isTopic = (id: string) => id.includes('KT')

/** Who took part, and which part of the whole was theirs. */
export interface LeanMember {
  id: string
  empName: string
  deptName: string
  workName: string
  weight: string | number
}

/** Some of the server's lists write the names of their fields in upper case. */
export function readMember(row: Record<string, any>): LeanMember {
  const field = (name: string) => row[name] || row[name.toUpperCase()] || (row[name] ?? '')
  return {
    id: row.id,
    empName: field('empName'),
    deptName: field('deptName'),
    workName: field('workName'),
    weight: field('weight'),
  }
}

export const weightSum = (members: readonly LeanMember[]) => sumOf(members, 'weight')
