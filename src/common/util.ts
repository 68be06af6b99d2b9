// The small helpers that every screen may use; components reach them as `util` too.
import type { ErpReply } from '@/http/reply'
import { compressImage, imageInfo, pickImages, previewImages, toDataUrl, type PickOptions } from '@/platform/images'
import { hideLoading, showLoading, toast } from '@/platform/messages'
import { isOutdated } from '@/platform/renewal'
import { runtime } from '@/platform/runtime'
import { flatten } from './body'
import { chinaTime, formatDate } from './date'
import { log } from './log'

export { prevPage } from './nav'

export const msg = (text: unknown) => toast(text)

/** The lower-case name of a value's type: "object" (a plain record), "array", "string", "number", "function"... */
export const toTypeString = (value: unknown) => Object.prototype.toString.call(value).slice(8, -1).toLowerCase()

/** Whether a value is of the type that is named so; no screen asks at present. */
export const isType = (value: unknown, type: string) => toTypeString(value) === type

/** Whether a value is a number, or a text that reads as one other than -1. */
export function isNumber(value: unknown) {
  if (typeof value === 'number') return true
  return typeof value === 'string' && value !== '' && Boolean(Number(value) + 1)
}

/** The fields of a record as `a=1&b[0]=x`, nothing encoded. To build a page's address use `route`. */
export const parseQueryString = (record: object) =>
  flatten(record)
    .map(([key, value]) => `${key}=${value}`)
    .join('&')

/** An address with the fields of a record that hold something, nothing encoded. */
export const jointUrl = (url: string, record: object) =>
  Object.entries(record)
    .filter(([, value]) => value)
    .reduce((text, [key, value]) => `${text}${text.includes('?') ? '&' : '?'}${key}=${value}`, url)

/** Both values with two decimals, split at the decimal point. */
export function formatLocation(longitude: number | string, latitude: number | string) {
  const split = (value: number | string) => Number(value).toFixed(2).split('.')
  return { longitude: split(longitude), latitude: split(latitude) }
}

/** Base64, one byte per character; a text with characters beyond that goes as UTF-8. */
export function encode64(value: string | number) {
  const text = String(value)
  const oneByte = [...text].every(char => char.codePointAt(0)! < 256)
  return btoa(oneByte ? text : String.fromCharCode(...new TextEncoder().encode(text)))
}

/** Runs an operation at most once per period and drops the other calls. */
export function throttle<This, Args extends unknown[]>(run: (this: This, ...args: Args) => unknown, period = 1500) {
  let last = -Infinity
  return function (this: This, ...args: Args) {
    const now = Date.now()
    if (now - last <= period) return
    last = now
    run.apply(this, args)
  }
}

/** Set several times, because a page that opens sets its own after us. */
export function setStatusBar(style = 'dark') {
  for (const delay of [10, 100, 300]) setTimeout(() => runtime.setStatusBarStyle(style), delay)
}

/** The approval screens call it after an approval; there is no sound yet. */
export const playmusic = () => log.info('playmusic')

export interface DateRange {
  startTime: string
  endTime: string
}

/**
 * The usual ranges of date filters, as days: 0 last month and the first of this one, 1 this month, 2 this year,
 * 3 two months from tomorrow, 4 today.
 */
export function initDateData(kind = 0): DateRange | undefined {
  const now = chinaTime()
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const range = (start: Date, end: Date) => ({ startTime: formatDate(start), endTime: formatDate(end) })
  if (kind === 0) return range(new Date(year, month - 1, 1), new Date(year, month, 1))
  if (kind === 1) return range(new Date(year, month, 1), now)
  if (kind === 2) return range(new Date(year, 0, 1), now)
  if (kind === 3) {
    const start = new Date(year, month, day + 1)
    return range(start, new Date(start.getFullYear(), start.getMonth() + 2, start.getDate() - 1))
  }
  if (kind === 4) return range(now, now)
}

export interface ListLoad {
  /** The body of the call, completed in place. */
  params: Record<string, unknown>
  limit?: number
  /** The next page number of each tab. */
  pages: number[]
  currentTab: number
  request: (name: any, data: object) => Promise<ErpReply>
  apiUrl: string
}

/**
 * Loads the next page of a tab's list and says so. After a failure it only says that and never completes. No screen uses it at
 * present: new ones take `usePagedTabs`.
 */
export async function loadData({ params, limit, pages, currentTab, request, apiUrl }: ListLoad): Promise<ErpReply> {
  showLoading('加载中', true)
  const page = pages[currentTab]
  if (limit) Object.assign(params, { limit, pageNumber: page })
  const reply = await request(apiUrl, params)
  if (reply._state !== 1 || reply.returnCode !== '0') {
    toast('请求失败')
    return new Promise(() => {})
  }
  hideLoading()
  toast(reply.beans?.length ? `请求第${currentTab + 1}个导航栏的第${page}页数据成功` : '没有更多数据了')
  pages[currentTab]++
  return reply
}

/** Shows images over the whole screen, one of them first; the user can go on to the others. */
export async function preview(images: string[], index = 0) {
  showLoading()
  try {
    await previewImages(images, index)
  } catch (error) {
    log.error('预览图片失败', error)
    if (!(await isOutdated(error))) toast('预览图片失败')
  } finally {
    hideLoading()
  }
}

/** Shows an image given as Base64, with or without its data-URL prefix. */
export async function previewBase64(text: string) {
  const image = text.startsWith('data:image/') ? text : 'data:image/png;base64,' + text
  log.info(image.slice(0, 200))
  await preview([image])
}

// Our own server's paths are addresses too; a JPEG in Base64 begins with "/9j/".
const isImageAddress = (text: string) =>
  /^(http|www|file:\/\/|_doc|blob:|\/(?!9j\/))/.test(text) || (text.length < 50 && !text.startsWith('data:'))

/** Shows an image given by its address or as Base64. */
export function previewImg(source: unknown) {
  log.info('previewImg')
  if (typeof source !== 'string') return toast('无法预览该图片')
  if (!isImageAddress(source)) return previewBase64(source)
  return preview([source.startsWith('www') ? 'http://' + source : source])
}

export interface ImageOptions {
  /** How many there may be, those included that are `held` already. More at once are refused whole. */
  count?: number
  held?: number
  /** Both when absent. */
  sources?: PickOptions['sources']
  /** Data URLs instead of files. */
  toBase64?: boolean
  compress?: boolean
  /** Pixels: an image with a side beyond `maxSize` gets `newSize` as its longer side. */
  newSize?: number
  maxSize?: number
  /** Shows a failure as a toast; the call then never completes. */
  isMsg?: boolean
}

const MEGABYTE = 1_048_576
export const tooMany = (count: number) => `只能上传${count}张照片`

/** Lets the user pick images: one result when `count` is 1, else a list. */
export function chooseImage(options?: ImageOptions & { count?: 1; toBase64?: true }): Promise<string>
export function chooseImage<Result = any>(options: ImageOptions): Promise<Result>
export async function chooseImage(options: ImageOptions = {}): Promise<unknown> {
  const { count = 1, held = 0, sources, toBase64 = true, compress = true, isMsg = false } = options
  const { newSize = 1000, maxSize = 1000 } = options
  log.info(`chooseImage count=${count},compress:${compress}`)

  const picked = await pickImages({ count: count - held, sources }).catch(() => undefined)
  try {
    if (!picked) throw '获取图片失败'
    if (picked.length > count - held) throw tooMany(count)
    const results: (Blob | string)[] = []
    for (const { file, size } of picked) {
      const image = compress ? await shrink(file, size, newSize, maxSize) : file
      results.push(toBase64 ? await toDataUrl(image).catch(failWith(String)) : image)
    }
    return count === 1 ? results[0] : results
  } catch (text) {
    if (!isMsg) throw text
    toast(text)
    return new Promise(() => {})
  }
}

export const UNREADABLE = '无法识别该图片格式，请换用JPG或PNG格式'

const failWith = (text: (error: unknown) => string) => (error: unknown) => {
  throw '获取图片失败:' + text(error)
}

/** A photo no larger than the servers need it; fails with a text. */
export async function shrink(file: Blob, size = file.size, newSize = 1000, maxSize = 1000): Promise<Blob> {
  const { width, height } = await imageInfo(file).catch(failWith(() => `获取图片信息失败，${UNREADABLE}`))
  const longer = Math.max(width, height)
  const scale = longer > maxSize ? newSize / longer : 1
  if (scale === 1 && size <= MEGABYTE) return file
  return compressImage(file, { width: width * scale, height: height * scale, quality: 60 }).catch(
    failWith(() => '压缩图片失败'),
  )
}
