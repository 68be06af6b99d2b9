// The outside systems whose approvals the ERP server relays, by the code of their menu button.

interface Ticked {
  docNumber: string
  docType: string
  taskId: string
}

interface IntegrationSource {
  /** Relay paths on the ERP server. */
  list: string
  /** Turns a row's address into the one to open. */
  address?: string
  /** Only some systems let several items be decided at once. */
  batch?: { url: string; contentType: string; items(rows: Ticked[], userId: string): object }
}

const documents = (rows: Ticked[]) => ({
  djjh: rows.map(row => ({ ddbh: row.docNumber, ddlx: row.docType, bpmid: row.taskId })),
})
const expenses = (rows: Ticked[], userId: string) => ({
  hylSp: rows.map(row => ({
    businessCode: row.docNumber,
    entityType: row.docType,
    operator: userId,
    approver: userId,
  })),
})
const json = 'application/json; charset=UTF-8'

export const sources: Record<string, IntegrationSource> = {
  OASPLB: {
    list: 'bapuOAMessage/getList',
    address: 'bapuOAMessage/getOpenOAptApproverUrl',
    batch: { url: 'bapuOAMessage/batchApprove', contentType: 'application/json', items: documents },
  },
  CLSPLB: {
    list: 'bapuAppTravel/getList',
    batch: { url: 'bapuAppTravel/batchApprove', contentType: json, items: documents },
  },
  FKSPLB: {
    list: 'bapuAppTravel/getFkList',
    batch: { url: 'bapuAppTravel/batchFkApprove', contentType: json, items: expenses },
  },
  ZHZJSPLB: { list: 'bapuZHZJSystem/getList' },
  CRMSPLB: { list: 'bapuAppTravel/getCrmList' },
  SCMSPLB: { list: 'bapuAppTravel/getScmList' },
}
