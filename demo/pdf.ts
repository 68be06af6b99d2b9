// A PDF document of plain text. Its font is one that every reader knows, so Chinese text needs no font file.

const hex = (text: string) => Buffer.from(text, 'utf16le').swap16().toString('hex')

/**
 * A bare string stands for a line without a size, which is then 16.
 */
export interface PdfLine {
  text: string
  size?: number
}

/** A4 sheets of lines; a long line is broken. */
export function pdf(...sheets: (string | PdfLine)[][]): Buffer {
  const objects: string[] = []
  // push returns the new length, which is just the number of the object added, as PDF counts from
  // 1. Catalog, sheets and font must stay first, since 1, 2 and 3 are written out as references.
  const add = (body: string) => objects.push(body)
  add('<</Type/Catalog/Pages 2 0 R>>')
  add('') // the sheets, once their numbers are known
  add(
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[<</Type/Font' +
      '/Subtype/CIDFontType0/BaseFont/STSong-Light/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 2>>' +
      '/DW 1000/FontDescriptor<</Type/FontDescriptor/FontName/STSong-Light/Flags 6/FontBBox[-25 -254 1000 880]' +
      '/ItalicAngle 0/Ascent 880/Descent -120/CapHeight 880/StemV 93>>>>]>>',
  )
  const kids = sheets.map(lines => {
    let y = 780
    const text = lines.map(line => {
      const { text, size = 16 } = typeof line === 'string' ? { text: line } : line
      // 475 is the sheet's 595 less 60 on both sides. Each character counts as one size wide, so
      // size 16 gives 29 to a row.
      const room = Math.floor(475 / size)
      // The u flag keeps surrogate pairs whole; an empty line matches nothing and still takes up
      // one row.
      const rows = text.match(new RegExp(`.{1,${room}}`, 'gu')) ?? ['']
      return rows.map(row => `/F ${size} Tf 1 0 0 1 60 ${(y -= size * 1.8)} Tm <${hex(row)}> Tj`).join('\n')
    })
    const stream = `BT\n${text.join('\n')}\nET`
    const content = add(`<</Length ${stream.length}>>stream\n${stream}\nendstream`)
    return add(
      `<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Resources<</Font<</F 3 0 R>>>>/Contents ${content} 0 R>>`,
    )
  })
  objects[1] = `<</Type/Pages/Count ${kids.length}/Kids[${kids.map(kid => `${kid} 0 R`).join(' ')}]>>`

  let file = '%PDF-1.4\n'
  const starts = objects.map((body, at) => {
    const start = file.length
    file += `${at + 1} 0 obj\n${body}\nendobj\n`
    return start
  })
  // Offsets count characters, which equals bytes because the file is written as latin1.
  const table = file.length
  file += `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`
  file += starts.map(start => `${String(start).padStart(10, '0')} 00000 n \n`).join('')
  file += `trailer\n<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${table}\n%%EOF\n`
  return Buffer.from(file, 'latin1')
}
