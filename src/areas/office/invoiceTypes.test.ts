import { expect, test } from 'vitest'
import { invoiceTypes, recognised, savedFields, storedType, widthOf, type Details } from './invoiceTypes'

test.each<[code: string, details: Details, values: object]>([
  ['10500', { code: '1', total: '23.50', time_geton: '08:10' }, { invoice_code: '1', invoiceMoney: '¥23.50' }],
  ['10500', { time_geton: '08:10' }, { taxiReceipt_up_below_time: '08:10-', invoiceMoney: '¥' }],
  ['10503', { date: '2026年05月01日', time: '08:30' }, { trainTicket_go_date: '2026年05月01日08:30' }],
  ['10200', { province: '河南省' }, { deInvoice_location: '河南省' }],
  [
    '10506',
    { insurance: 'CNY 30.00', flights: [{ from: '郑州' }, { from: '西安' }] },
    { fjp_insurance: '30.00', fjp_from: '郑州', fjp_to: '' },
  ],
  ['10506', { insurance: 'XXX', flights: [] }, { fjp_insurance: '0', fjp_from: '' }],
  ['10506', {}, { fjp_insurance: '0', fjp_flight_number: '', fjp_user_name: undefined }],
])('a recognition of %s with %j', (code, details, values) => {
  expect(recognised(invoiceTypes[code], details)).toMatchObject(values)
})

test.each([
  [
    { invoice_taxRate: '13%', invoiceMoney: '¥' },
    { invoice_taxRate: '13', invoiceMoney: '¥0.00' },
  ],
  [
    { invoice_taxRate: '13', invoiceMoney: '￥' },
    { invoice_taxRate: '13', invoiceMoney: '¥0.00' },
  ],
  [
    { invoice_taxRate: 6, invoiceMoney: '¥12' },
    { invoice_taxRate: '6', invoiceMoney: '¥12', invoice_code: '' },
  ],
])('%j is saved as %j', (values, saved) => {
  expect(savedFields(invoiceTypes[10100], values)).toMatchObject(saved)
})

test('a stored invoice finds its kind again; all VAT invoices come back as the first', () => {
  const found = Object.values(invoiceTypes).map(({ shortType }) => storedType(shortType)!.name)
  expect(new Set(found).size).toBe(6)
  expect(found.slice(0, 3)).toEqual(Array(3).fill('增值税专用发票'))
  expect(storedType('')).toBeUndefined()
})

test('letters count half', () => expect(widthOf('京A12')).toBe(2.5))
