// What is dangerous about the work, and what is done about it. Stored permits have these field names, odd as some are.

export interface CheckRow {
  label: string
  field: string
  /** The field of its photo. */
  photo?: string
  /** The field holds a text; it is there when the row is ticked. */
  text?: boolean
  /** What its photo must show, and what is said without one. */
  certificate?: string
  missing?: string
}

export const checklists: { title: string; rows: CheckRow[] }[] = [
  {
    title: '危险工作类型',
    rows: [
      {
        label: '焊接',
        field: 'welding',
        photo: 'weldingImg',
        certificate: '焊接特种作业操作证',
        missing: '请上传焊接、火割图片!',
      },
      { label: '切削', field: 'cutting' },
      {
        label: '用电',
        field: 'electricityConsumption',
        photo: 'electricityConsumptionImg',
        certificate: '用电特种作业操作证',
        missing: '请上传用电图片!',
      },
      { label: '钻孔', field: 'drillHole' },
      { label: '撞击', field: 'toHit' },
      { label: '其他', field: 'hazardousWorkOther', text: true },
    ],
  },
  {
    title: '危害识别',
    rows: [
      { label: '物体打击', field: 'trip' },
      { label: '触电伤害', field: 'fallDown' },
      { label: '高处坠落', field: 'fallingHigh' },
      { label: '坍塌', field: 'collapse' },
      { label: '机械伤害', field: 'personnelFactor' },
      { label: '起重伤害', field: 'liftingInjury' },
      { label: '其他', field: 'hazardIdentificationOther', text: true },
    ],
  },
  {
    title: '安全准备及防护措施确认',
    rows: [
      {
        label: '可能坠落半径3M范围内，不准有尖锐物体，易滑物体，并且需要做适当防护',
        field: 'rangeRadius',
        photo: 'rangeRadiusImg',
      },
      { label: '职业禁忌者禁止高空作业', field: 'taboo' },
      { label: '与危险电压带电体保持1.7M安全距离', field: 'keepApart' },
      { label: '作业点照明光线充足', field: 'sufficientLighting' },
      { label: '佩戴双沟全身五点式安全带', field: 'doubleGrooFull', photo: 'doubleGrooFullImg' },
      { label: '高空作业上下时手中不得持物', field: 'safetyNet' },
      { label: '安全帽、防滑鞋、工作服等劳动保护用品', field: 'laborProtection', photo: 'laborProtectionImg' },
      { label: '架子、踏板牢固', field: 'shelves', photo: 'shelvesImg' },
      { label: '合格监护人在场', field: 'isGuardian', photo: 'isGuardianImg' },
      { label: '坠落可能的物件，应撤除或固定', field: 'fallingObjects' },
      { label: '工作区域拉警戒线', field: 'cordon', photo: 'cordonImg' },
      { label: '电线完好无磨损', field: 'wire' },
      { label: '吊臂下及回转半径下禁止站人', field: 'standingPeople' },
      { label: '工作区域放置合适灭火器', field: 'extinguisher', photo: 'extinguisherImg' },
      { label: '6级大风禁止室外作业', field: 'wind' },
      { label: '高温合理安排作息时间', field: 'workRest', photo: 'workRestImg' },
      { label: '列出其他要求', field: 'protectiveMeasuresOther', text: true },
    ],
  },
]

/** The rows of all three lists as a screen shows or fills them in. */
export interface PermitChecklist<Photo> {
  ticks: Record<string, boolean>
  texts: Record<string, string>
  photos: Record<string, Photo[]>
}

export const noChecks = <Photo>(): PermitChecklist<Photo> => ({ ticks: {}, texts: {}, photos: {} })

/** As the server takes them; a photo is told by what the server calls it. */
export function toFields({ ticks, texts, photos }: PermitChecklist<{ name: string }>) {
  const fields: Record<string, string | number> = { powerFailure: 2 }
  for (const { field, photo, text } of checklists.flatMap(({ rows }) => rows)) {
    if (!text) fields[field] = ticks[field] ? 1 : 2
    else if (ticks[field]) fields[field] = texts[field] ?? ''
    if (photo) fields[photo] = photos[photo]?.[0]?.name ?? ''
  }
  return fields
}

export function fromFields(fields: Record<string, any>): PermitChecklist<string> {
  const checks = noChecks<string>()
  for (const { field, photo, text } of checklists.flatMap(({ rows }) => rows)) {
    checks.ticks[field] = text ? fields[field] != null : Number(fields[field]) === 1
    if (text) checks.texts[field] = fields[field] ?? ''
    if (photo && fields[photo]) checks.photos[photo] = [fields[photo]]
  }
  return checks
}
