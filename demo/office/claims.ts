import { byCompany, collection, now, ok, refuse, type Demo } from '../kit'

const numbers = ['BX2612040', 'BX2612051', 'BX2612066', 'BX2612112', 'BX2612120', 'BX2701003', 'BX2701012']

/** Expense claims on paper, which change hands between those who spent and the accountants. */
export default function claims(demo: Demo) {
  const handovers = byCompany(() =>
    collection([{ id: '1', applyId: 'BX2611019', submitNo: '100002', handoverDate: '2026-11-28 15:02:11' }], 'id'),
  )
  const isHanded = (call: Parameters<typeof handovers>[0], claim: string) =>
    handovers(call).rows.some(({ applyId }) => applyId.split(',').includes(claim))

  demo.on('getSysFeeControl', call =>
    ok.beans(numbers.filter(number => !isHanded(call, number)).map(HLY_ID => ({ HLY_ID }))),
  )
  demo.on('getSysFeeApply', call =>
    ok.beans(handovers(call).rows.filter(({ submitNo }) => submitNo === call.data.submitNo)),
  )
  demo.on('insertSysFeeApply', call => {
    const { applyId, submitNo } = call.data
    const twice = String(applyId)
      .split(',')
      .find(number => isHanded(call, number))
    if (twice) return refuse(`报销单${twice}已交接`)
    handovers(call).save({ applyId, submitNo, handoverDate: now() })
    return ok()
  })
}
