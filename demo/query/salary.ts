import { everybodysPassword, ok, refuse, unitName, type Demo } from '../kit'

const managers = ['系统管理员', '部门负责人', '分管领导', '销售经理', '售后经理', '维修主任']
const keepsSecrets = ['系统管理员', '分管领导', '会计']

/** How many months lie between a month and now. */
function monthsAgo(year: unknown, month: unknown) {
  const today = new Date()
  return (today.getFullYear() - Number(year)) * 12 + today.getMonth() + 1 - Number(month)
}

const sum = (amounts: object) => Object.values(amounts).reduce((all, amount) => all + amount, 0)

/** Salaries are paid after the month's end; whoever is new has been paid once. */
export default function salary(demo: Demo) {
  demo.on('paybillbefore', ({ data }) =>
    demo.person(data.empNo) ? ok.object({ password: everybodysPassword }) : refuse('员工号不存在'),
  )
  demo.on('getMyMonthSalary', ({ data: { empNo, year, month } }) => {
    const person = demo.person(empNo)
    const ago = monthsAgo(year, month)
    if (!person || !(ago >= 1 && ago <= (person.job === '新员工' ? 1 : 24)))
      return refuse(`${year}年${month}月没有工资单`)
    const earned = { GZ38: 6200 + (Number(empNo) % 17) * 110 + (Number(month) % 4) * 85, GZ80: 300, GZ44: 150 }
    const secrets = keepsSecrets.includes(person.job) ? { GZ24: 200 } : {}
    const heats = [11, 12, 1, 2, 3].includes(Number(month))
    const taken = {
      GZ25: 120,
      GZ26: 36.5,
      GZ28: 620,
      GZ29: 496,
      GZ30: 124,
      GZ31: 31,
      GZ32: 25,
      GZ33: 48.2,
      GZ34: 0,
      GZ43: heats ? 180 : 0,
      GZ15: 5,
    }
    const GZ39 = Number(sum(taken).toFixed(2))
    return ok.beans([
      {
        NAME: person.name,
        DEPT_NAME: unitName(person.deptNo),
        WAGE_EMPNO: empNo,
        WAGE_YEAR: year,
        WAGE_MONTH: month,
        ...earned,
        ...secrets,
        ...taken,
        GZ39,
        GZ3: 1000,
        GZ23: 1500,
        GZ19: 0,
        GZ37: 0,
        GZ48: 0,
        GZ40: Number((sum(earned) + sum(secrets) - GZ39).toFixed(2)),
        count: 'GZ24' in secrets ? 1 : 0,
        isZg: managers.includes(person.job) ? '1' : '',
      },
    ])
  })
}
