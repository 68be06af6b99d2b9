// Servers send figures as numbers or as texts; what is none counts nothing.
const figure = (value: unknown) => Number(value) || 0

/** Without the stray last digits that adding fractions leaves. */
export const sumOf = <Row extends object>(rows: readonly Row[], field: keyof Row) =>
  Number(rows.reduce((sum, row) => sum + figure(row[field]), 0).toPrecision(12))

export const toFourDecimals = (value: number) => Number(value.toFixed(4))

/** A fraction in percent; a fraction of nothing is none. */
export const toFxedmTwo = (value: unknown) => {
  const fraction = figure(value)
  return `${(Number.isFinite(fraction) ? fraction * 100 : 0).toFixed(2)}%`
}

/** A list of values as the ERP server reads it: 'A1','B2'. A quote inside a value is doubled. */
export const quotedList = (values: readonly unknown[]) =>
  values.map(value => `'${String(value).replaceAll("'", "''")}'`).join(',')
