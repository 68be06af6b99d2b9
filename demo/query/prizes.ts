import { daysAgo, ok, refuse, unitName, type Demo, type Person } from '../kit'
import { portrait } from '../png'

/** What a medal is worth, in yuan. */
const MEDAL = 20
const MOST = 5

const picture = (body: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240"><path fill="#eef4fa" d="M0 0h240v240H0z"/>${body}</svg>`)}`
const prizes = [
  {
    name: '保温杯',
    price: 45,
    img: picture(
      '<path fill="#0d74d2" d="M86 78h68v126a12 12 0 0 1-12 12H98a12 12 0 0 1-12-12z"/><path fill="#34506c" d="M92 34h56v36H92z"/><path fill="#7fb9ee" d="M98 92h10v104H98z"/>',
    ),
  },
  {
    name: '折叠雨伞',
    price: 32.5,
    img: picture(
      '<path fill="#2fa98c" d="M30 124a90 84 0 0 1 180 0q-22-16-45 0-22-16-45 0-22-16-45 0-22-16-45 0z"/><path fill="none" stroke="#34506c" stroke-width="8" stroke-linecap="round" d="M120 34v146a16 16 0 0 0 32 0"/>',
    ),
  },
]

/** Medals are earned with improvements and spent on prizes. */
export default function medals(demo: Demo) {
  const spent = new Map<string, { riqi: string; goldmedal: number; amt: number; remark: string }[]>()

  const thisMonth = ({ employeeNo }: Person) => (Number(employeeNo) * 7) % 31
  const balance = (person: Person) => {
    const zongji = thisMonth(person) + 12
    const duihuan = (spent.get(person.employeeNo) ?? []).reduce((sum, { goldmedal }) => sum + goldmedal, 0)
    const shengyu = zongji - duihuan
    return { zongji, duihuan, shengyu, amt: shengyu * MEDAL }
  }
  const ranking = () => [...demo.people].sort((one, other) => thisMonth(other) - thisMonth(one))

  demo.on('rydt_getRydt', () =>
    ok.beans(
      ranking()
        .slice(0, 3)
        .map(person => ({
          empNo: person.employeeNo,
          empName: person.name,
          deptName: unitName(person.deptNo),
          goldmedal: thisMonth(person),
        })),
    ),
  )
  // Not everybody had a picture taken.
  demo.on('rydt_getPhoto', ({ data: { gjNo, yjNo, jjNo } }) =>
    ok.beans([gjNo, yjNo, jjNo].map((no, at) => ({ photo: at < 2 ? portrait(no).toString('base64') : '' }))),
  )
  demo.on('rydt_getCount', call => {
    const place = ranking().findIndex(person => person === demo.signedIn(call))
    return ok.beans(place < 0 ? [] : [{ PAIMING: place + 1 }])
  })
  demo.on('rydt_getByEmpNo', ({ data }) => {
    const person = demo.person(data.empNo)
    return person ? ok({ beans: { goldmedal: thisMonth(person) } }) : refuse('员工号不存在')
  })

  demo.on('JPDH_getSurPlusList', ({ data }) => {
    const person = demo.person(data.empNo)
    return person ? ok.beans([balance(person)]) : refuse('员工号不存在')
  })
  demo.on('JPDH_getDuiHuanList', ({ data }) => ok.beans(spent.get(data.empNo) ?? []))
  const [one, other] = prizes
  demo.on('JPDH_getGiftList', () => {
    const today = new Date()
    return ok.beans([
      {
        day: new Date(today.getFullYear(), today.getMonth() + 1, 0).getDate(),
        gift_name: one.name,
        gift_price: one.price,
        img1: one.img,
        gift_name1: other.name,
        gift_price1: other.price,
        img2: other.img,
      },
    ])
  })
  demo.on('JPDH_updateMedal', ({ data }) => {
    const person = demo.person(data.empNo)
    if (!person) return refuse('员工号不存在')
    const counts = [Number(data.aQty), Number(data.bQty)]
    if (counts.some(count => !Number.isInteger(count) || count < 0 || count > MOST)) return refuse('兑换数量有误')
    const amt = counts[0] * one.price + counts[1] * other.price
    const goldmedal = amt / MEDAL
    if (!amt || goldmedal !== Number(data.medal)) return refuse('奖章数量有误')
    if (amt > balance(person).amt) return refuse('剩余奖章不足')
    const exchange = { riqi: daysAgo(0), goldmedal, amt, remark: data.remark }
    spent.set(person.employeeNo, [exchange, ...(spent.get(person.employeeNo) ?? [])])
    return ok()
  })
}
