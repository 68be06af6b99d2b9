// What inspectors find on the spot: the codes at the risk points, and the server that takes photos as files.
import { ehsOk, ehsRefuse, page, type Demo } from '../kit'
import { outsidePage } from '../outside'
import { qrCodes } from '../qr'
import type { RiskPoint } from './riskPoints'
import { arePictures, stateOf } from './state'
import { inspectionsOf } from './tasks'

/** The first safety server stores the site photos of both; gives the names under which it has them. */
export function sitePhotos(demo: Demo): ReadonlySet<string> {
  const names = new Set<string>()
  demo.route(`POST ${demo.settings.ehsBaseUrl_qoz}app/ehsHiddenTroubleAccount/onloadCheckFile`, ({ files }) => {
    const [photo] = files
    if (!photo || !arePictures(Buffer.from(photo.bytes).toString('base64'))) return ehsRefuse('照片不正确')
    const beforeImgName = `site-${names.size + 1}.jpg`
    names.add(beforeImgName)
    return ehsOk({ beforeImgName })
  })
  return names
}

/** A page to scan from, for both company groups. */
export function riskCodes(demo: Demo) {
  demo.openPage('risk-codes.html', () => {
    const points: RiskPoint[] = []
    demo.ehs(server => points.push(...inspectionsOf(stateOf(demo, server)).riskPoints.rows))
    return page(outsidePage('风险点二维码', qrCodes(Object.fromEntries(points.map(one => [one.riskName, one.riskId])))))
  })
}
