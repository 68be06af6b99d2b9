import { reactive } from 'vue'
import { getApp } from '@/App'
import { navBack } from '@/common/nav'
import { useAction } from '@/components/action/useAction'
import type { FormRow } from '@/components/formRows/formRows.vue'
import { useForm } from '@/components/formRows/useForm'
import { isSuccess } from '@/http/outcome'
import { request } from '@/http/request'
import { shown } from './useRecord'
import { toInCharge } from './ways'

type Id = string | number

/** The unit that a record goes to, and whom the server names as its rectifier. */
export interface TransferTarget {
  companyId?: Id
  companyName?: string
  factoryId?: Id
  factoryName?: string
  workAreaId?: Id
  workAreaName?: string
  principalId?: string
  principalName?: string
}

/** Hands a record on; after that the user is back in the given list, where it no longer is. */
export function useTransfer(list: 'trouble-list' | 'trouble-list_qoz') {
  const form = useForm(
    () => ({
      companyId: '' as Id,
      companyName: '',
      factoryId: '' as Id,
      factoryName: '',
      workAreaId: '' as Id,
      workAreaName: '',
      /** How deep the unit lies. */
      level: 3,
      principalId: '',
      userName: '',
    }),
    [
      // In the second company group only the server can name one.
      [data => data.principalId, list === 'trouble-list' ? '转移失败！' : '请选择整改人！'],
      [data => `${data.principalId}` !== getApp().getGlobalData().userId, '提示：禁止转移给自己'],
    ],
  )
  const { data } = form

  const rows: FormRow<typeof data>[] = [
    shown('公司', 'companyName'),
    shown('工厂', 'factoryName', { when: now => now.level >= 2 }),
    shown('工区', 'workAreaName', { when: now => now.level >= 3 }),
    shown('整改人', 'userName'),
  ]

  const btnsubmit = useAction(async ({ say, leave }) => {
    if (!form.valid()) return
    const { companyId, factoryId, workAreaId, principalId, level } = data
    const { record } = transfer
    const target = {
      ...((level >= 3 && workAreaId && { deptId: workAreaId, factoryId }) ||
        (level >= 2 && factoryId && { deptId: factoryId, factoryId }) || { deptId: companyId }),
      principalId,
      id: record.id,
      companyId: record.companyId,
    }
    const reply = await request('ehsHiddenTroubleAccountupdateHiddenDangerById', target)
    if (!isSuccess(reply)) return '转移失败！'
    say('转移成功！')
    leave(() => {
      // No step back leads to what is somebody else's now.
      navBack()
      toInCharge(list)
    })
  })

  const transfer = reactive({
    form,
    sections: [{ rows }],
    buttons: [{ name: '提交', run: () => btnsubmit.run() }],
    get busy() {
      return btnsubmit.busy
    },
    /** Which record, and the company that it stays in. */
    record: { id: '' } as { id: string; companyId?: Id },
    init(unit: TransferTarget, level: number) {
      const { companyId = '', companyName = '', factoryId = '', factoryName = '' } = unit
      const { workAreaId = '', workAreaName = '' } = unit
      Object.assign(data, { companyId, companyName, factoryId, factoryName, workAreaId, workAreaName, level })
    },
  })
  return transfer
}
