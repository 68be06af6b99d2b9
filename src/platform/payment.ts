import { ability } from './ability'

interface Payment {
  /** The payment apps on the phone: "alipay", "wxpay". */
  channels(): Promise<{ id: string }[]>
  /** Hands an order that the ERP server made to a payment app; fails with `code` and `message`. */
  pay(channel: string, order: unknown): Promise<void>
}

export const payment = ability<Payment>('payment', {
  channels: async () => [],
  async pay() {
    throw { code: -1, message: '浏览器不支持该支付方式' }
  },
})
