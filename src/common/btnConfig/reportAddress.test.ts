import { describe, expect, it } from 'vitest'
import { reportAddress } from './reportAddress'

describe('the address of a report page', () => {
  // The path travels twice encoded, once beyond ASCII only, or as it is; brackets count as special.
  it.each([
    ['JXKH', 'form?viewlet=APP%252FJXKH%252FJXKHCX_P-phone.frm&op=h5&userid=100002'],
    [
      'GXKYKC',
      'report?viewlet=wh%252F%25E5%258F%25AF%25E7%2594%25A8%25E5%25BA%2593%25E5%25AD%2598%25E6%259F%25A5%25E8%25AF%25A2%2528%25E4%25BE%259B%25E9%2594%2580%2529.cpt&op=h5',
    ],
    [
      'ZJJYCX',
      'form?viewlet=zn%252F%25E8%25B4%25A2%25E5%258A%25A1%252F%25E6%2594%25AF%25E6%259E%25B6%25E7%25BB%2593%25E4%25BD%2599%25E6%259F%25A5%25E8%25AF%25A2%25EF%25BC%2588%25E6%2596%25B0%25EF%25BC%2589.frm&ref_t=design&ref_c=6048bb6c-3278-4237-bac9-bc4126ec7934',
    ],
    [
      'MJBKJSC',
      'form?op=h5&viewlet=QOZ_report%252F%25E7%2585%25A4%25E6%259C%25BA%25E6%259D%25BF%25E5%259D%2597%25E7%25BB%25BC%25E5%2590%2588%25E9%25A9%25BE%25E9%25A9%25B6%25E8%2588%25B1.frm&ref_t=design&ref_c=51897d44-c81b-44ed-8321-41127b353c21#/form',
    ],
    [
      'YQCBTJ',
      'report?viewlet=wh%252F%25E7%2596%25AB%25E6%2583%2585%25E4%25B8%258A%25E6%258A%25A5%25E9%2583%25A8%25E9%2597%25A8%25E7%25BB%259F%25E8%25AE%25A1.cpt&op=h5&emp_no=100002#/report',
    ],
    [
      'DBJGCX',
      'report?viewlet=wh%252F%25E8%25B0%2583%25E6%258B%25A8%25E4%25BB%25B7%25E6%25A0%25BC%25E6%259F%25A5%25E8%25AF%25A2.cpt&op=h5_write&ls_COMPANY_CODE=105',
    ],
    [
      'BBDKHTTJ',
      'report?viewlet=QOZ_report/%E6%9C%AC%E9%83%A8%E8%B4%B7%E6%AC%BE%E5%90%88%E5%90%8C%E7%BB%9F%E8%AE%A1%E8%A1%A8.cpt&op=write&expectedorgID=6000001&tenantid=10001&userid=100002',
    ],
    [
      'ZJYEHZB',
      'report?viewlet=QOZ_report/qoz_fundbalancesum.cpt&op=h5&expectedorgID=6000001&tenantid=10001&userid=report&sy=100002',
    ],
  ])('%s', (code, address) => {
    expect(reportAddress(code, { userId: '100002', companyCode: '105' })).toBe(`/webroot/decision/view/${address}`)
  })

  it('has none for other buttons', () => {
    for (const code of ['OAPT', 'constructor'])
      expect(reportAddress(code, { userId: '1', companyCode: '1' })).toBeUndefined()
  })
})
