// How the result of a checked item reaches the server, and where what was found is filed.
import { getApp } from '@/App'
import type { InspectionItemContext } from '@/areas/ehs/inspection'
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

const riskPoint: ResultWay = {
  name: ({ riskInfluenceScope }) => riskInfluenceScope,
  send: (item, scenePhotosStr, result) =>
    request(
      'spotCheckMsg',
      {
        riskId: item.riskId,
        inspectionLogContentId: item.clickLogContentId ?? '',
        inspectionLogId: item.clickInspectionLogId ?? '',
        riskContentId: item.riskContentId,
        riskTaskId: item.riskTaskId ?? '',
        inspectionUserId: getApp().getGlobalData().userId,
        scenePhotosStr,
        inspectionType: item.inspectionType,
        ...result,
      },
      { adds: true },
    ),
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
        { adds: true },
      ),
    tellsFirst: true,
  },
  highRisk: {
    name: ({ highRiskContent }) => highRiskContent,
    send: (item, scenePhotosStr, result) =>
      request(
        'spotHighRiskCheckMsg',
        {
          inspectionUserId: getApp().getGlobalData().userId,
          highriskLogId: item.highriskLogId,
          highRiskInspectionLogContentId: item.highriskTaskId,
          highRiskContent: item.highRiskContent,
          deptId: item.highRiskdeptId,
          scenePhotosStr,
          ...result,
        },
        { adds: true },
      ),
    original: true,
  },
} satisfies Record<string, ResultWay>
