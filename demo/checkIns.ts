/*
 * Answers two kinds of calls from a phone: one turns a position into an address, the other stores
 * and lists attendance. The address comes from a short list of known places, or else is put
 * together from the coordinates. Attendance is kept in memory, and its fixed date format is what
 * lets the list select a period by comparing texts.
 */
import { auxOk, auxRefuse, collection, unitName, type Demo } from './kit'

interface Attendance {
  id: string
  empNo: string
  signDate: string
  signType: string
  signLocation: string
  signX: number
}

const places = [
  { name: '山西省太原市禾杉岭工业园1号', longitude: 112.549, latitude: 37.857 },
  { name: '陕西省榆林市北川煤矿', longitude: 109.734, latitude: 38.285 },
]

/** The map service, and the attendance that phones report by position. */
export default function checkIns(demo: Demo) {
  demo.on('getAddress', ({ data }) => {
    const [longitude, latitude] = String(data.location).split(',').map(Number)
    if (data.key !== demo.settings.mapKey) return { status: '0', info: 'INVALID_USER_KEY', infocode: '10001' }
    // The distance is in degrees. 112.60,37.90 is about 0.07 from the first place and so gets its
    // name.
    const near = places.find(place => Math.hypot(place.longitude - longitude, place.latitude - latitude) < 0.1)
    const formatted_address = near?.name ?? `东经${longitude.toFixed(3)}°北纬${latitude.toFixed(3)}°附近`
    return { status: '1', info: 'OK', infocode: '10000', regeocode: { formatted_address, addressComponent: {} } }
  })

  const known = collection<Attendance>([], 'id')
  demo.on('insertQddk', ({ data }) => {
    const person = demo.person(data.empNo)
    if (!person || !unitName(data.deptNo)) return auxRefuse('员工信息有误')
    // The pattern guards the order of the texts that `getQddk` relies on. A longitude or position
    // of 0 counts as missing.
    if (!/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(data.signDate) || !data.signX || !data.signLocation)
      return auxRefuse('打卡数据不完整')
    known.save(data)
    return auxOk(null, '签到成功')
  })
  // From the first day on, up to the second.
  demo.on('getQddk', ({ data: { empNo, startTime, endTime } }) =>
    auxOk(known.rows.filter(row => row.empNo === empNo && row.signDate >= startTime && row.signDate < endTime)),
  )
}
