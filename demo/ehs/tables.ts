// What the two safety servers know: each company group has its own grades, classes, names and outside firms.
import type { CompanyCode } from '../kit'

type Kind = '1' | '2' | '3' | '4'

/** A class and the names in it, each with the place of its grade in the list of grades. */
type Chapter = [className: string, names: [name: string, grade: number][]]

export interface Tables {
  /** The first company has the unit id 1 here, whatever it is elsewhere. */
  companies: CompanyCode[]
  /** Begins the codes of all lists, so that a code of the other server is recognised as foreign. */
  prefix: string
  grades: { danger: string[]; violation: string[] }
  methods: { danger: string[]; violation: string[] }
  catalogue: Record<Kind, Chapter[]>
  outsiders: string[]
  /** Who broke the rules before. */
  offender: string
}

export const firstTables: Tables = {
  companies: ['100', '125'],
  prefix: '1',
  grades: { danger: ['一般隐患', '较大隐患', '重大隐患'], violation: ['一般违章', '较大违章', '重大违章'] },
  methods: { danger: ['限期整改', '立即整改', '停产整改'], violation: ['培训教育', '纠章处理', '立即整改'] },
  catalogue: {
    1: [
      [
        '机械设备',
        [
          ['旋转部位防护罩缺失或松动', 1],
          ['设备漏油，地面湿滑', 0],
          ['急停按钮失灵', 2],
          ['砂轮机托架间隙过大', 0],
          ['冲床双手按钮被短接', 2],
        ],
      ],
      [
        '电气安全',
        [
          ['配电箱门未关闭、未上锁', 0],
          ['电缆绝缘层破损，线芯外露', 1],
          ['临时用电未装漏电保护器', 1],
          ['配电箱前堆放杂物', 0],
        ],
      ],
      [
        '消防安全',
        [
          ['灭火器压力不足或过期', 0],
          ['消防通道被占用', 1],
          ['安全出口上锁', 2],
          ['应急照明灯损坏', 0],
        ],
      ],
      [
        '起重吊装',
        [
          ['钢丝绳断丝超标', 2],
          ['吊钩防脱装置缺失', 1],
          ['限位开关失灵', 2],
        ],
      ],
      [
        '作业环境',
        [
          ['地面坑洼、积水', 0],
          ['照明不足', 0],
          ['高处平台护栏缺失', 2],
          ['有限空间未设警示标志和隔离设施', 1],
        ],
      ],
    ],
    2: [
      [
        '违章作业',
        [
          ['未佩戴安全帽进入生产现场', 0],
          ['戴手套操作旋转设备', 1],
          ['高处作业未系安全带', 2],
          ['无证操作特种设备', 2],
        ],
      ],
      [
        '违章指挥',
        [
          ['安排无资质人员上岗', 2],
          ['强令冒险作业', 2],
        ],
      ],
      [
        '违反劳动纪律',
        [
          ['在禁烟区吸烟', 1],
          ['岗位上使用手机', 0],
          ['酒后上岗', 2],
        ],
      ],
    ],
    3: [
      [
        '废水废气',
        [
          ['切削液泄漏流入雨水沟', 1],
          ['喷漆房活性炭未按期更换', 1],
          ['除尘设备停用', 2],
        ],
      ],
      [
        '固废危废',
        [
          ['废油桶露天存放', 1],
          ['危废标签缺失', 0],
          ['危废与一般固废混放', 1],
        ],
      ],
    ],
    4: [
      [
        '违规排放',
        [
          ['向下水道倾倒废液', 2],
          ['擅自停用环保设施', 2],
        ],
      ],
      [
        '危废管理',
        [
          ['危废未称重入库', 0],
          ['擅自处置废油', 1],
        ],
      ],
    ],
  },
  offender: '100103',
  outsiders: ['宏达建筑安装有限公司', '顺通物流有限公司', '精诚设备检修服务有限责任公司第三项目部'],
}

export const secondTables: Tables = {
  companies: ['105'],
  prefix: '5',
  grades: { danger: ['一般', '较大', '重大'], violation: ['一般', '较大', '重大'] },
  methods: { danger: ['限期整改', '立即整改'], violation: ['纠章处理', '培训教育', '立即整改'] },
  catalogue: {
    1: [
      [
        '液压系统',
        [
          ['高压胶管老化鼓包', 2],
          ['试验台防护板未关闭', 1],
        ],
      ],
      ['电气', [['控制柜门未关', 0]]],
      ['消防', [['消火栓被遮挡', 1]]],
      ['现场环境', [['通道堆放工件', 0]]],
    ],
    2: [
      ['作业违章', [['带压拆卸接头', 2]]],
      ['防护用品', [['未戴护目镜', 0]]],
    ],
    3: [['危废', [['废液压油洒漏', 1]]]],
    4: [['危废', [['废油未入库', 0]]]],
  },
  offender: '105106',
  outsiders: ['蓝盾保安服务公司', '恒力液压检修队'],
}
