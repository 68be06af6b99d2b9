import { ability } from './ability'

export interface PaymentChannel {
  id: string
}

/** The payment apps of the phone, fed with an order that the ERP server made. */
export const payment = ability('payment', {
  channels: async (): Promise<PaymentChannel[]> => [],
  pay: (_channel: string, _order: unknown): Promise<void> =>
    Promise.reject({ code: -1, message: '浏览器不支持该支付方式' }),
})
