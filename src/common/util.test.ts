import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const phone = vi.hoisted(() => ({
  pickImages: vi.fn(),
  imageInfo: vi.fn(),
  compressImage: vi.fn(async () => 'small'),
  toDataUrl: vi.fn(async (file: unknown) => `data:${file}`),
  previewImages: vi.fn<(urls: string[]) => Promise<void>>(async () => {}),
}))
vi.mock('@/platform/images', () => phone)
vi.mock('@/platform/messages', () => ({ toast: vi.fn(), showLoading: vi.fn(), hideLoading: vi.fn() }))

import { dateFormat, installDateFormat } from './date'
import * as util from './util'

installDateFormat()
beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers()
  vi.spyOn(console, 'info').mockImplementation(() => {})
})
afterEach(() => void vi.useRealTimers())

test.each([
  ['yyyy-MM-dd hh:mm:ss', '2024-03-07 09:05:03'],
  ['yy/M/d', '24/3/7'],
  ['第q季 S', '第1季 45'],
  ['dd dd', '07 dd'],
])('Format %s', (pattern, text) => {
  expect(new Date(2024, 2, 7, 9, 5, 3, 45).Format(pattern)).toBe(text)
})

test.each([
  [null, undefined, ''],
  ['2024-03-07', undefined, '2024-03-07 '],
  ['2024-03-07 13:20:00', 'hh:mm:ss', '13:20:00'],
  [new Date(2024, 2, 7).getTime(), 'yyyy-MM', '2024-03'],
  ['待定', 'yyyy-MM-dd', '待定'],
])('dateFormat %s', (value, pattern, text) => {
  expect(dateFormat(value, pattern)).toBe(text)
})

test.each([
  ['2024-01-10', 0, '2023-12-01', '2024-01-01'],
  ['2024-01-10', 1, '2024-01-01', '2024-01-10'],
  ['2024-03-10', 2, '2024-01-01', '2024-03-10'],
  ['2024-01-14', 3, '2024-01-15', '2024-03-14'],
  ['2023-12-30', 3, '2023-12-31', '2024-03-01'],
  ['2024-01-31', 0, '2023-12-01', '2024-01-01'],
  ['2024-01-10', 4, '2024-01-10', '2024-01-10'],
])('on %s the range %i is %s to %s', (today, kind, startTime, endTime) => {
  vi.setSystemTime(new Date(today + 'T12:00:00'))
  expect(util.initDateData(kind)).toEqual({ startTime, endTime })
})

test('texts and numbers', () => {
  expect(util.parseQueryString({ a: 1, b: null, c: ['x', { k: 'y' }] })).toBe('a=1&b=&c[0]=x&c[1][k]=y')
  expect(util.parseQueryString({})).toBe('')
  expect(util.jointUrl('/a?b=1', { c: 2, d: 0, e: '', f: 'x' })).toBe('/a?b=1&c=2&f=x')
  expect(['abc', 'a', '', 'é', '好'].map(util.encode64)).toEqual(['YWJj', 'YQ==', '', '6Q==', '5aW9'])
  expect(['0', '12', 0, '-1', '', 'abc', null].map(util.isNumber)).toEqual([
    true,
    true,
    true,
    false,
    false,
    false,
    false,
  ])
  expect(util.formatLocation('116.397', 39.9)).toEqual({ longitude: ['116', '40'], latitude: ['39', '90'] })
})

test('throttle drops calls within the period', () => {
  const run = vi.fn()
  const click = util.throttle(run)
  click(1)
  click(2)
  vi.advanceTimersByTime(1501)
  click(3)
  expect(run.mock.calls).toEqual([[1], [3]])
})

test.each([
  [4000, 3000, 200_000, { width: 1000, height: 750, quality: 60 }],
  [800, 600, 2_000_000, { width: 800, height: 600, quality: 60 }],
  [800, 600, 200_000, undefined],
])('a picked image of %i × %i and %i bytes', async (width, height, size, compressed) => {
  phone.pickImages.mockResolvedValue([{ file: 'file', size }])
  phone.imageInfo.mockResolvedValue({ width, height })
  expect(await util.chooseImage()).toBe(compressed ? 'data:small' : 'data:file')
  expect(phone.compressImage.mock.calls).toEqual(compressed ? [['file', compressed]] : [])
})

test('photos are asked for as wanted, and too many are refused before any is made smaller', async () => {
  phone.pickImages.mockResolvedValue(Array(3).fill({ file: 'file', size: 9 }))
  expect(await util.chooseImage({ count: 5, held: 2, sources: ['camera'], compress: false })).toHaveLength(3)
  expect(phone.pickImages).toHaveBeenCalledWith({ count: 3, sources: ['camera'] })
  await expect(util.chooseImage({ count: 5, held: 3 })).rejects.toBe('只能上传5张照片')
  expect(phone.imageInfo).not.toHaveBeenCalled()
})

test('a failed pick fails with its text', async () => {
  phone.pickImages.mockRejectedValueOnce(new Error('cancel'))
  await expect(util.chooseImage()).rejects.toBe('获取图片失败')
  phone.pickImages.mockResolvedValue([{ file: 'file', size: 1 }])
  phone.imageInfo.mockRejectedValue(new Error('broken'))
  await expect(util.chooseImage()).rejects.toMatch('获取图片失败:获取图片信息失败，无法识别该图片格式')
})

const long = 'x'.repeat(60)
test.each([
  ['short.png', 'short.png'],
  [`/erp/uploadfile/${long}.jpg`, `/erp/uploadfile/${long}.jpg`],
  [`/9j/${long}`, `data:image/png;base64,/9j/${long}`],
  [`data:image/webp;base64,${long}`, `data:image/webp;base64,${long}`],
])('previewImg %s', async (source, shown) => {
  await util.previewImg(source)
  expect(phone.previewImages.mock.calls[0][0]).toEqual([shown])
})
