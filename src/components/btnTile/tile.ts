// Words that many names share tell nothing in two characters.
const common =
  /审批|审核|评审|查询|申请|确认|列表|管理|统计|信息|维护|办理|业务|我的|我负责的|我发现的|我发起|分析|报表/g

/** One or two characters by which a button is known: of a name's parts the first that its neighbours don't use. */
export function tileText(name: string, taken: ReadonlySet<string> = new Set()): string {
  const latin = /^[A-Za-z]{2,4}/.exec(name.trim())
  if (latin) return latin[0].toUpperCase()
  const parts = name
    .replace(/^[\d\s]+/, '')
    .split(/[()（）/、·\-\s]+/)
    .map(part => part.replace(common, ''))
    .filter(Boolean)
    .map(part => part.slice(0, 2))
  return parts.find(part => !taken.has(part)) ?? parts[0] ?? name.slice(0, 2)
}
