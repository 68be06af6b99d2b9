import type { TripRecord, VehicleCheckItem, VehicleRecord } from '../src/areas/vehicles/records'
import { byCompany, collection, daysAgo, momentAgo, ok, refuse, type Call, type Demo } from './kit'

interface Check {
  id: string
  carNum: string
  carType: string
  checkDate: string
  empNo: string
  empName: string
  /** Results by the item's code. */
  results: Record<string, string>
}
interface Trip extends TripRecord {
  empNo: string
}

const items: VehicleCheckItem[] = [
  ['L01', '灯光', '大灯、转向灯、刹车灯全部能亮'],
  ['T01', '轮胎', '花纹深度不小于1.6mm，胎压正常'],
  ['B01', '制动', '脚刹、手刹有效'],
  ['Y01', '油液', '机油、冷却液、玻璃水在标线以内'],
  ['A01', '随车用品', '灭火器、三角警示牌、反光背心齐全'],
].map(([itemCode, itemName, itemRequire]) => ({ itemCode, itemName, itemRequire }))

const cars: VehicleRecord[] = [
  ['晋A10086', '商务车', '是'],
  ['晋A26T18', '轿车', '是'],
  ['晋AD52091', '电动通勤车', '是'],
  ['晋A7788挂', '随车吊', '否'],
].map(([carNo, carType, isCheck]) => ({ carNo, carType, isCheck }))

const ways = [
  ['禾杉岭工业园', '太原南站', '接客户', 38],
  ['禾杉岭工业园', '澜栖矿', '送备件和两名售后人员', 126],
  ['太原南站', '禾杉岭工业园', '接外地专家', 41],
] as const

/** The company's cars, their daily checks and their trips. */
export default function vehicles(demo: Demo) {
  const state = byCompany(() => ({
    cars: collection(
      cars.map(car => ({ ...car })),
      'carNo',
    ),
    checks: collection<Check>(
      Array.from({ length: 10 }, (_, at) => ({
        id: String(400 - at),
        carNum: cars[at % 3].carNo,
        carType: cars[at % 3].carType,
        checkDate: daysAgo(at + 1),
        empNo: '100124',
        empName: '章司机',
        results: Object.fromEntries(items.map(({ itemCode }, item) => [itemCode, (at + item) % 7 ? 'Y' : 'N'])),
      })),
      'id',
    ),
    trips: collection<Trip>(
      Array.from({ length: 23 }, (_, at) => {
        const [startAddress, endAddress, driveReason, mileage] = ways[at % ways.length]
        const driveDate = daysAgo(at)
        return {
          id: String(700 - at),
          carNum: cars[at % cars.length].carNo,
          driveDate,
          driveReason,
          startTime: momentAgo(at, '08:30:00'),
          startAddress,
          // Today's goes on.
          endTime: at ? `${driveDate} 10:15:00` : undefined,
          endAddress,
          mileage: at ? mileage : '',
          empNo: '100124',
          empName: '章司机',
        }
      }),
      'id',
    ),
  }))

  demo.on('getCarList', call => {
    const { isCheck } = call.data
    return ok.beans(state(call).cars.rows.filter(car => !isCheck || car.isCheck === isCheck))
  })
  const carOf = ({ carNo, carType, isCheck }: Record<string, string>) => ({ carNo, carType, isCheck })
  demo.decision('cars', 'insertQozDqCarinfo', call => {
    if (state(call).cars.find(call.data.carNo)) return refuse('该车牌号已登记')
    state(call).cars.save(carOf(call.data))
    return ok()
  })
  demo.decision('cars', 'updateQozDqCarinfo', call => {
    if (!state(call).cars.find(call.data.carNo)) return refuse('车辆不存在')
    state(call).cars.save(carOf(call.data))
    return ok()
  })
  demo.decision('cars', 'deleteQozDqCarinfo', call =>
    state(call).cars.remove(call.data.carNo) ? ok() : refuse('车辆不存在'),
  )

  const withItems = ({ results, ...check }: Check) => ({
    ...check,
    detailList: items.map(item => ({ ...item, checkResult: results[item.itemCode] ?? '' })),
  })
  demo.on('getCheckList', () => ok.beans(items))
  demo.on('getCarCheckList', call =>
    ok.beans(
      state(call)
        .checks.page(call, ({ empNo }) => empNo === call.data.empNo)
        .rows.map(withItems),
    ),
  )
  demo.on('getCheckAll', call => {
    const { checkDate } = call.data
    const rows = state(call).cars.rows.filter(({ isCheck }) => isCheck === '是')
    return ok.beans(
      rows.map(({ carNo, carType }) => {
        const check = state(call).checks.rows.find(row => row.carNum === carNo && row.checkDate === checkDate)
        if (!check) return { CAR_NO: carNo, carType, headId: null, detailList: [] }
        return { ...withItems(check), carNum: undefined, CAR_NO: carNo, headId: check.id }
      }),
    )
  })
  function saveCheck(call: Call) {
    const { id, carNum, carType, checkDate, empNo, empName, details } = call.data
    const { checks } = state(call)
    if (state(call).cars.find(carNum)?.isCheck !== '是') return refuse('该车辆不参加检查')
    if (checks.rows.some(row => row.carNum === carNum && row.checkDate === checkDate && row.id !== id))
      return refuse('该车辆当天已检查')
    const results = Object.fromEntries(details.split('#').map((answer: string) => answer.split('*')))
    checks.save({ id, carNum, carType, checkDate, empNo, empName, results })
    return ok()
  }
  demo.on('addCarCheck', saveCheck)
  demo.on('editCarCheck', saveCheck)

  demo.on('getCarDispatchList', call =>
    ok.beans(state(call).trips.page(call, ({ empNo }) => empNo === call.data.empNo).rows),
  )
  demo.on('getRecordAll', call =>
    ok.beans(state(call).trips.rows.filter(({ driveDate }) => driveDate === call.data.driveDate)),
  )
  function saveTrip(call: Call) {
    if (!(Number(call.data.mileage) >= 0)) return refuse('行驶里程必须是数字')
    state(call).trips.save(call.data)
    return ok()
  }
  demo.on('addCarDispatchRecord', saveTrip)
  demo.on('editCarDispatchRecord', saveTrip)
}
