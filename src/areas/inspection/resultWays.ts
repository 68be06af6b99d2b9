// How the result of a checked item reaches the server, and where what was found is filed.
import { highRiskItem, riskPointItem, type InspectionItemContext } from '@/areas/ehs/inspection'
import { request, type EhsReply } from '@/http/request'

export interface ResultWay {
  /** What is checked. */
  name(item: InspectionItemContext): string | undefined
  /** The result is "1" for a clean item. */
  send(item: InspectionItemContext, photos: string, result: { inspectionResult: string }): Promise<EhsReply>
  /** A finding is filed with the result, not in a form of its own. */
  inline?: boolean
  /** That form opens when the server knows that something was found. */
  tellsFirst?: boolean
  /** Photos go as they were taken, not made smaller. */
  original?: boolean
}

/** That something was found is filed also where an earlier try has called the item clean. */
const asResult = ({ inspectionResult }: { inspectionResult: string }) => ({ adds: inspectionResult })

const riskPoint: ResultWay = {
  name: ({ riskInfluenceScope }) => riskInfluenceScope,
  send: (item, scenePhotosStr, result) =>
    request('spotCheckMsg', { ...riskPointItem(item), scenePhotosStr, ...result }, asResult(result)),
}

export const resultWays = {
  first: riskPoint,
  second: { ...riskPoint, inline: true },
  special: {
    name: ({ specialContent }) => specialContent,
    send: ({ inspectionLogContentId, specialContent, specialInspLogId }, sceneImg, result) =>
      request(
        'spotCheckMsg1',
        { inspectionLogContentId, specialContent, specialInspLogId, sceneImg, ...result },
        asResult(result),
      ),
    tellsFirst: true,
  },
  highRisk: {
    name: ({ highRiskContent }) => highRiskContent,
    send: (item, scenePhotosStr, result) =>
      request('spotHighRiskCheckMsg', { ...highRiskItem(item), scenePhotosStr, ...result }, asResult(result)),
    original: true,
  },
} satisfies Record<string, ResultWay>
