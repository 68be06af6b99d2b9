import type { Page } from '@playwright/test'
import { top, type House } from '../house'

/** The value of a line, found by its label. */
export const line = (page: Page, label: string) =>
  top(page)
    .locator('.labelledRow', { has: page.getByText(label, { exact: true }) })
    .locator('.value')

/** Plays a payment app: it tells the ERP of the payment, and refuses as often as `refusals` says. */
export async function paymentApp(
  page: Page,
  house: House,
  phone: (abilities: () => Record<string, object>) => Promise<void>,
  refusals: number[] = [],
) {
  const orders: [channel: string, order: any][] = []
  await page.exposeFunction('payOrder', async (channel: string, order: any) => {
    orders.push([channel, order])
    const code = refusals.shift()
    if (code) return code
    const billNo = typeof order === 'string' ? new URLSearchParams(order).get('out_trade_no') : order.prepayid
    await fetch(`${house.outside}/payment-app/pay`, { method: 'POST', body: new URLSearchParams({ billNo }) })
  })
  await phone(() => ({
    payment: {
      channels: async () => [{ id: 'alipay' }, { id: 'wxpay' }],
      async pay(channel: string, order: unknown) {
        const code = await (globalThis as any).payOrder(channel, order)
        if (code) throw { code, message: '已取消' }
      },
    },
  }))
  return orders
}
