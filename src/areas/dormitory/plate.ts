/** A car's plate as it is written: no blanks, capitals, eight letters at most. */
export const plateOf = (text: string) => text.replace(/\s/g, '').toUpperCase().slice(0, 8)
