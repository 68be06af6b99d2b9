// What can be wrong with a machine, in two levels. Of `faultType` 1 are mechanical faults, of 2 electrical ones.
const kinds: [faultType: number, category: string, faults: string[]][] = [
  [1, '传动系统', ['轴承磨损', '齿轮损坏', '皮带断裂']],
  [1, '液压系统', ['密封漏油', '压力不足', '油泵异响']],
  [1, '机身', ['导轨拉伤', '地脚松动']],
  [2, '控制系统', ['按钮失灵', '程序报警', '限位失效']],
  [2, '动力系统', ['电机过热', '线路短路', '接触器粘连']],
]

export const faultTypes = kinds.flatMap(([faultSubType, faultName, faults], at) => {
  const id = String(at + 1)
  return [
    { id, faultName, faultSubType, parentId: null },
    ...faults.map((name, place) => ({ id: `${id}0${place + 1}`, faultName: name, faultSubType, parentId: id })),
  ]
})

export const faultName = (id: unknown) => faultTypes.find(node => node.id === id)?.faultName ?? ''
export const faultId = (name: string) => faultTypes.find(node => node.faultName === name)?.id ?? ''
