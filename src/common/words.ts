/** A text made of parts, any of which a server may leave empty: words`${machineId}【${workDesc}】`. */
export const words = (texts: TemplateStringsArray, ...parts: unknown[]) =>
  String.raw({ raw: texts }, ...parts.map(part => part ?? ''))
