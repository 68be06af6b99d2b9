// What is inspected item by item: where the items come from, which form takes their results, and whether the place has to
// be photographed first.
import { getApp } from '@/App'
import type { InspectionItemContext } from '@/areas/ehs/inspection'
import { isUnfiled } from '@/areas/ehs/unfiled'
import { appConfig, isSecondEhsServer } from '@/common/config'
import { navBack } from '@/common/nav'
import { bareBase64 } from '@/components/photoStrip/photoStrip.vue'
import { isReadable, rowsOf } from '@/http/outcome'
import { bare, request, type EhsReply } from '@/http/request'
import { toDataUrl } from '@/platform/images'
import { keepRiskPhoto } from './riskPhoto'

type Query = Record<string, string>

export interface CheckItem {
  id: string
  standard: string
  checked: boolean
  /** What its result form is told. */
  cdata: InspectionItemContext
}

export interface CheckWay {
  photo?: {
    /** The task that needs a photo, if one does. */
    task(query: Query): string | undefined
    /** Answers 1 when the server has it. */
    stored(task: string): Promise<EhsReply>
    /** Hands it to the server, and tells what went wrong. */
    keep(task: string, photo: Blob): Promise<string | void>
    /** As it was taken, not made smaller. */
    original?: boolean
    /** The user took none. */
    refused?(): void
  }
  /** Asks for the items, if the query names any. */
  ask(query: Query): Promise<EhsReply> | undefined
  /** The items of a good reply. */
  read(reply: EhsReply, query: Query): CheckItem[] | undefined
  form(): string
}

interface RiskContents {
  riskClassifityId?: string
  riskClassifityName?: string
  inspLogContents?: {
    inspectionLogContentId: string
    inspectionLogId: string
    riskContentId: string
    riskInfluenceScope: string
    riskContent: string
    inspectionResult?: string | number | null
  }[]
}

interface HighRiskCheckItem {
  inspectionLogContentId: string
  highriskContent: string
  inspectionResult?: string | number | null
}
interface HighRiskCheckContents {
  highRiskInspLogContents?: HighRiskCheckItem[]
}

const isThere = (value: unknown) => value !== undefined && value !== null && value !== ''

const riskPoint = {
  photo: {
    task: ({ riskTaskId }) => riskTaskId,
    stored: riskTaskId => request('selectImage', {}, { riskTaskId }),
    keep: keepRiskPhoto,
  },
  ask({ scanQRResultId: riskId, riskTaskId }) {
    if (!riskId && !riskTaskId) return
    const inspectionUserId = getApp().getGlobalData().userId
    const ofTask = riskTaskId?.trim() && { inspectionLogId: riskTaskId }
    return request('getNowUserInspectionLogMsgByRiskId', { riskId, inspectionUserId, ...ofTask })
  },
  read(reply, query) {
    if (!isReadable(reply)) return
    const { riskClassifityId, riskClassifityName, inspLogContents } = bare<RiskContents>(reply)
    const { riskTaskId = '', riskSubDeptId, riskBranchFactoryId, riskComponeyId, inspectionType = 2 } = query
    return (inspLogContents ?? []).map(item => ({
      id: item.inspectionLogContentId,
      standard: item.riskContent,
      checked: isThere(item.inspectionResult),
      cdata: {
        riskId: query.scanQRResultId,
        clickLogContentId: item.inspectionLogContentId,
        clickInspectionLogId: item.inspectionLogId,
        riskContentId: item.riskContentId,
        riskInfluenceScope: item.riskInfluenceScope,
        riskTaskId,
        riskClassifityId,
        riskClassifityName,
        riskSubDeptId,
        riskBranchFactoryId,
        riskComponeyId,
        inspectionType,
      },
    }))
  },
} satisfies Omit<CheckWay, 'form'>

const form = (name: string) => `/pages/business/service/${name}`

export const checkWays = {
  /** Risk points, from the lists of the first company group. */
  first: {
    ...riskPoint,
    photo: { ...riskPoint.photo, refused: () => navBack() },
    form: () => form(`wdxjrw/rw_qingdan/${isSecondEhsServer() ? 'jcmx' : 'jcmx_qoz'}`),
  },
  /** Those of the second group, and any after something was found. */
  second: {
    ...riskPoint,
    photo: { ...riskPoint.photo, refused: () => isSecondEhsServer() && navBack() },
    form: () => form('wdxjrw/rw_qingdan/jcmx'),
  },
  special: {
    ask: ({ id }) => request('getByRiskId', { id }),
    read: reply =>
      rowsOf<InspectionItemContext>(reply)?.map(item => ({
        id: item.inspectionLogContentId!,
        standard: item.specialContent!,
        checked: isThere(item.checkDate) && !isUnfiled(item),
        cdata: item,
      })),
    form: () => form('tzsb_xj/tzsb_dj'),
  },
  highRisk: {
    photo: {
      task: ({ highriskLogId }) => highriskLogId,
      stored: highriskLogId => request('RecordselectImage', {}, { highriskLogId }),
      original: true,
      async keep(highriskLogId, photo) {
        const checkImgUrl = bareBase64(await toDataUrl(photo))
        const reply = await request('highRiskRecord_img', { highriskLogId, checkImgUrl })
        if (Number(reply.data) !== 1) return '上传图片失败'
      },
    },
    ask: ({ highriskLogId }) => request('getInspectionLogContentMessageByTaskId', {}, { highriskLogId }),
    read(reply, { highriskLogId, highRiskdeptId, highRiskcompanyId, highRiskfactoryId }) {
      if (!isReadable(reply)) return
      return (bare<HighRiskCheckContents>(reply).highRiskInspLogContents ?? []).map(item => ({
        id: item.inspectionLogContentId,
        standard: item.highriskContent,
        checked: isThere(item.inspectionResult),
        cdata: {
          highriskTaskId: item.inspectionLogContentId,
          highriskLogId,
          highRiskContent: item.highriskContent,
          highRiskdeptId,
          highRiskcompanyId,
          highRiskfactoryId,
          inspectionType: 3,
        },
      }))
    },
    form: () => form('GWZY/GWZY_DJ/gwzy_jcmx'),
  },
} satisfies Record<string, CheckWay>

/** Items of hazard sources are events that could happen. */
export const standardTitle = (reply: EhsReply) =>
  bare<RiskContents>(reply).riskClassifityName === appConfig.hazardSourceClassificationId
    ? '危险源或潜在事件'
    : '检查标准'
