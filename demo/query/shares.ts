import { dayAfter, daysAgo, ok, refuse, type Demo } from '../kit'

const PRICE = 12.36

interface Group {
  lx: string
  data: object[]
  je: number
}
const part = (groups: Group[]) => ({ ht: groups.map(({ lx, je }) => ({ lx, je })), mx: groups })

/** The shares that employees hold, and the loans behind them. The youngest have none yet. */
export default function shares(demo: Demo) {
  demo.on('getStatisticInformation', ({ data: { ygh } }) => {
    const person = demo.person(ygh)
    if (!person) return refuse('员工号不存在')
    if (person.job === '新员工') return ok.object({ zsz: part([]), zfz: part([]) })

    const hundreds = 10 + (Number(ygh) % 9)
    const holding = (jllxxm: string, cgfs: string, gplx: string, gpzt: string, cgsl: number) => ({
      jllxxm,
      cgfs,
      gplx,
      gpzt,
      cgsl,
      drgj: PRICE,
      drsz: cgsl * PRICE,
      gdzh: `A${Number(ygh) * 37}`,
    })
    const worth = (lx: string, data: ReturnType<typeof holding>[]) => ({
      lx,
      data,
      je: data.reduce((sum, { drsz }) => sum + drsz, 0),
    })
    const loan = (lx: string, jllxxm: string, zjly: string, bj: number) => ({
      lx,
      je: bj,
      data: [{ jllxxm, zjly, bj, nhll: '4.35%', cgsl: '按季付息', xyhbfxr: dayAfter(daysAgo(0), 47) }],
    })
    return ok.object({
      zsz: part([
        worth('限售股', [
          holding('2021年限制性股票', '直接持股', '限制性股票', '锁定期', hundreds * 300),
          holding('2024年限制性股票', '直接持股', '限制性股票', '第一期待解锁', hundreds * 120),
        ]),
        worth('流通股', [holding('2021年限制性股票', '直接持股', '普通股', '已解锁', hundreds * 210)]),
        worth('期权', [holding('2024年股票期权', '期权', '股票期权', '未行权', hundreds * 80)]),
      ]),
      zfz: part([
        loan('鹭汀', '2021年员工持股平台', '合伙企业统一融资', hundreds * 2400),
        loan('禾杉岭', '2024年限制性股票', '银行统一授信', hundreds * 900),
      ]),
    })
  })
}
