/*
 * Keeps the files attached to CRM records, in memory and one list per server. An upload stores the
 * bytes under a new path, `getOssUrl` and the list turn that path into an address, and the GET
 * route serves the bytes. A file may be sent before its record exists: it is then filed under a
 * reserved id, and `adoptAnnexes` moves it to the record once that is saved.
 */
import { randomUUID } from 'node:crypto'
import { collection, crmFault, crmOk, file, ofServer, status, type Demo } from '../kit'

interface Annex {
  filePath: string
  /** The record that it belongs to, or the id reserved for one. */
  owner: string
  type: string
  fileName: string
  empUpdate: string
  mime: string
  bytes: Uint8Array
}

/**
 * `adoptAnnexes` and the handlers must see the same rows, hence one collection per `Demo`.
 */
export const annexesOf = ofServer(() => collection<Annex>([], 'filePath'))

/** A record that is saved with a reserved id takes over the files that were sent before. */
export function adoptAnnexes(demo: Demo, reserveId: unknown, owner: string) {
  if (!reserveId) return
  // Compared strictly, so the reserved id must have the type with which the files were sent.
  for (const annex of annexesOf(demo).rows) if (annex.owner === reserveId) annex.owner = owner
}

/** Files that belong to the CRM's records. */
export default function annexes(demo: Demo) {
  const known = annexesOf(demo)
  const folder = `${demo.settings.crmApiRoot}/annex/`
  const gone = crmFault('该附件不存在或已删除')

  demo.crm('POST /base-service/addAnnex', ({ data: { id, type, compId, empUpdate }, files: [sent] }) => {
    if (sent?.field !== 'file' || !id || !type || !compId || !empUpdate) return crmFault('附件参数不完整')
    // The random part keeps two files of the same name apart; the list also sends it as the id.
    const filePath = `${randomUUID()}/${sent.name}`
    const { name: fileName, type: mime, bytes } = sent
    // Pushed rather than saved, because `save` would put the newest file on top; this way the list
    // keeps the order of sending.
    known.rows.push({ filePath, owner: id, type, fileName, empUpdate, mime, bytes })
    return crmOk(filePath)
  })

  // The path contains a slash. Encoding it keeps the whole path in the one segment that `{path}`
  // stands for.
  const address = (filePath: string) => folder + encodeURIComponent(filePath)
  demo.crm('POST /base-service/getOssUrl', ({ data }) =>
    known.find(data.filePath) ? crmOk(address(data.filePath)) : gone,
  )
  demo.crm('POST /base-service/findAnnexWithOssPathList', ({ data: { id } }) =>
    crmOk(
      known.rows
        .filter(({ owner }) => owner === id)
        .map(({ filePath, fileName, type }) => ({
          id: filePath.split('/')[0],
          fileName,
          filePath,
          type,
          ossFilePath: address(filePath),
        })),
    ),
  )
  // Whoever has the address may see the file.
  demo.route(`GET ${folder}{path}`, ({ params }) => {
    const annex = known.find(params.path)
    return annex ? file(annex.bytes, annex.mime || 'application/octet-stream') : status(404)
  })

  demo.crm('POST /base-service/annexRename', ({ data: { filePath, fileName } }) => {
    const annex = known.find(filePath)
    if (!annex || !fileName) return gone
    // The path stays as it was, since it is the key and part of addresses already handed out.
    annex.fileName = fileName
    return crmOk()
  })
  demo.crm('POST /base-service/delAnnex', ({ data }) =>
    Array.isArray(data) && data.every(({ filePath }) => known.remove(filePath)) ? crmOk() : gone,
  )
}
