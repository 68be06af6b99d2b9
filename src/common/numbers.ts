// Servers send figures as numbers or as texts, with or without separators.

/** What is no figure, an empty text included, is NaN. */
export const toNumber = (value: unknown) => {
  const text = String(value ?? '').replace(/[,\s]/g, '')
  return text ? Number(text) : NaN
}

/** Without the stray last digits that adding fractions leaves; what is no figure counts nothing. */
export const sumOf = <Row extends object>(rows: readonly Row[], field: keyof Row) =>
  Number(rows.reduce((sum, row) => sum + (toNumber(row[field]) || 0), 0).toFixed(6))

export const toFourDecimals = (value: number) => Number(value.toFixed(4))

/** A fraction in percent; a fraction of nothing is none. */
export const toFxedmTwo = (value: unknown) => {
  const fraction = toNumber(value)
  return `${(Number.isFinite(fraction) ? fraction * 100 : 0).toFixed(2)}%`
}

/** A list of values as the ERP server reads it: 'A1','B2'. A quote inside a value is doubled. */
export const quotedList = (values: readonly unknown[]) =>
  values.map(value => `'${String(value).replaceAll("'", "''")}'`).join(',')
