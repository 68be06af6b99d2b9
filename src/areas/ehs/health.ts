import { words } from '@/common/words'

/** What the safety office keeps about an employee's health at work. */
export interface OccuHealthRecord {
  id: string | number
  userId: string
  userName?: string
  occupation: string
  occupationDiseases: string
  createTime: string
}

export const employeeOf = ({ userId, userName }: OccuHealthRecord) => words`${userId} - ${userName}`
