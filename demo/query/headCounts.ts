/*
 * Serves two tables of head counts by department, one by title and skill, the other by form of
 * employment and nature of work. The rows hold bare numbers whose meaning is their position; named
 * joins them with field names, and the totals are worked out for each reply, so they cannot
 * disagree with their parts.
 */
import { ok, type Demo } from '../kit'

type Counts = number[]

// Junior, middle and senior titles; then middle and senior workers, technicians and senior technicians.
const titles: [deptName: string, type: string, renshu: number, titled: Counts, skilled: Counts][] = [
  ['机加工厂', '1', 412, [36, 21, 4], [118, 96, 31, 6]],
  ['质量部', '1', 58, [14, 12, 3], [9, 7, 2, 0]],
  ['信息部', '1', 27, [9, 8, 2], [0, 0, 0, 0]],
  ['安全环保部', '1', 31, [8, 9, 1], [3, 2, 1, 0]],
  ['液压电控', '2', 365, [41, 26, 7], [97, 82, 24, 5]],
  ['供销公司', '2', 146, [22, 11, 2], [8, 5, 0, 0]],
]

const forms = ['fp', 'dxs', 'lwpq']
/**
 * The order is binding: the last list of each staff row has thirteen numbers, one for each of
 * these names.
 */
const works = 'glry fzsc fury scyx xsyx shyx jsyx jsj sbjs zljs jszc jxq qt'.split(' ')

// Those who are employed otherwise than by contract, and everybody by the nature of their work.
const staff: [deptName: string, type: string, forms: Counts, works: Counts][] = [
  ['机加工厂', '1', [6, 12, 38], [18, 64, 9, 286, 0, 0, 14, 0, 8, 6, 2, 5, 0]],
  ['电镀车间', '1', [2, 3, 11], [6, 21, 3, 92, 0, 0, 2, 0, 2, 1, 0, 1, 0]],
  ['质量部', '2', [1, 2, 0], [7, 4, 1, 0, 0, 0, 6, 0, 0, 38, 2, 0, 0]],
  ['信息部', '2', [0, 1, 0], [4, 0, 1, 0, 0, 0, 0, 21, 0, 0, 1, 0, 0]],
  ['销售部', '3', [1, 0, 0], [6, 0, 2, 0, 44, 0, 3, 0, 0, 0, 2, 1, 0]],
  ['安全环保部', '4', [1, 1, 0], [27, 2, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0]],
  ['人力资源部', '4', [0, 1, 0], [16, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0]],
  ['外派人员', '5', [0, 9, 0], [2, 0, 0, 0, 0, 11, 0, 0, 0, 0, 0, 9, 1]],
  ['液压电控', '7', [4, 8, 22], [21, 48, 7, 214, 0, 26, 18, 4, 9, 12, 4, 2, 0]],
  ['供销公司', '7', [3, 1, 14], [19, 36, 8, 0, 61, 0, 2, 1, 0, 8, 4, 2, 5]],
  ['澜栖公司', '8', [1, 2, 6], [8, 9, 3, 22, 4, 31, 6, 1, 2, 2, 1, 0, 0]],
]

const sum = (counts: Counts) => counts.reduce((all, count) => all + count, 0)
/**
 * Pairs by position without checking lengths; a missing count would become undefined.
 */
const named = (names: string[], counts: Counts) => Object.fromEntries(names.map((name, at) => [name, counts[at]]))

/** How many people work where, and as what. */
export default function headCounts(demo: Demo) {
  // For the first row zccount is 36 + 21 + 4 = 61 and jgcount 118 + 96 + 31 + 6 = 251.
  demo.on('getZcCountList', () =>
    ok.beans(
      titles.map(([deptName, type, renshu, titled, skilled]) => ({
        deptName,
        type,
        renshu,
        ...named(['cjzc', 'zjzc', 'gjzc'], titled),
        zccount: sum(titled),
        ...named(['zjg', 'gjg', 'js', 'gjjs'], skilled),
        jgcount: sum(skilled),
      })),
    ),
  )
  demo.on('getZzCountList', () =>
    ok.beans(
      staff.map(([deptName, type, otherwise, byWork]) => {
        const counts = named(works, byWork)
        // The total comes from the kinds of work, so everybody must be counted there exactly once.
        // The first row gives 412; less 286 scyx and 14 jsyx, fyx is 112, and less the 56 employed
        // otherwise, htz is 356.
        const zrs = sum(byWork)
        return {
          deptName,
          type,
          type1: type < '7' ? '0' : '1',
          zrs,
          fyx: zrs - counts.scyx - counts.xsyx - counts.shyx - counts.jsyx,
          htz: zrs - sum(otherwise),
          ...named(forms, otherwise),
          ...counts,
        }
      }),
    ),
  )
}
