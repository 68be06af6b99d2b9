import type { Page } from '@playwright/test'
import { choose } from '../fields'
import { enterCrm, pick } from '../crm/open'
import { expect, said, test, top, type House } from '../house'

interface Form {
  name: string
  call: Parameters<House['calls']>[0]
  open(house: House, page: Page): Promise<void>
  /** The field that is corrected, and what it is called on its way. */
  label: string
  field: string
  texts: string[]
  button: string
}

const service = '/pages/business/service/'
const forms: Form[] = [
  {
    name: 'an opinion about the canteen',
    call: 'insertBapuUfFkb',
    open: (house, page) => house.open(page, `${service}diancan/feedback`),
    label: '意见标题',
    field: 'mc',
    texts: ['米饭偏硬', '米饭偏软', '汤偏咸', '汤偏淡', '菜凉了'],
    button: '提交',
  },
  {
    name: 'dangerous work',
    call: 'submit_apply',
    async open(house, page) {
      await house.open(page, `${service}GWZY/GWZY_SQ/GWZY_SQ`)
      await choose(page, '作业类型', '吊装作业')
    },
    label: '作业位置',
    field: 'address',
    texts: ['1号行车', '2号行车', '3号行车', '4号行车', '5号行车'],
    button: '提交',
  },
  {
    name: 'a contact of the CRM',
    call: '/crm/api/crm-service/addCrmLinkmans',
    async open(house, page) {
      await house.open(page, '/pages/crm/business/linkman/linkmanEdit')
      await pick(page, '所属客户', '云岭', '云岭煤业集团有限责任公司')
      await top(page).getByLabel('手机号').fill('13900000001')
    },
    label: '联系人',
    field: 'linkmanName',
    texts: ['钟一', '钟二', '钟三', '钟四', '钟五'],
    button: '确定',
  },
]

const behind = /上一次的内容已保存，之后的改动没有保存$/

for (const { name, call, open, label, field, texts, button } of forms)
  test(`${name} is filed once, whatever becomes of the first try`, async ({ house, page }) => {
    if (call.startsWith('/crm')) await enterCrm(house, page)
    else await house.login(page)
    const taken = () =>
      house
        .calls(call)
        .filter(({ status }) => status === 200)
        .map(({ data }) => [data].flat()[0][field])
    const save = async (text: string) => {
      await top(page).getByLabel(label, { exact: true }).fill(text)
      await top(page).getByRole('button', { name: button, exact: true }).click()
    }

    // Taken, but the answer is lost.
    await open(house, page)
    house.fault(call, { lose: true, times: 1 })
    await save(texts[0])
    await expect(said(page)).toContainText(/失败/)
    await save(texts[1])
    await expect(said(page)).toHaveText(behind)
    expect(taken()).toEqual([texts[0]])

    // It never came.
    await open(house, page)
    house.fault(call, { drop: true })
    await save(texts[2])
    await expect(said(page)).toContainText(/失败/)
    house.fault(call, {})
    await save(texts[3])
    await expect.poll(taken).toEqual([texts[0], texts[3]])
    await expect(said(page)).not.toHaveText(behind)

    // Nobody knows: our server has forgotten.
    await open(house, page)
    house.fault(call, { drop: true })
    await save(texts[2])
    await expect(said(page)).toContainText(/失败/)
    house.fault(call, {})
    await house.stop()
    await house.restart()
    await save(texts[4])
    await expect(said(page)).toHaveText('结果不明，请先查看列表')
    await save(texts[4])
    await expect.poll(taken).toEqual([texts[0], texts[3], texts[4]])
  })
