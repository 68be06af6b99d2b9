// What the canteen cooks, and pictures of it.
import type { SetMeal } from '../../src/areas/canteen/meals'

interface CookedMeal extends SetMeal {
  /** Days of the week, Sunday being 0. */
  days: string
}

/**
 * The defaults are Monday to Saturday and one picture named after the id, so a meal states only
 * what differs.
 */
const row = (
  id: string,
  tcmc: string,
  tclx: string,
  dj: number,
  tcms: string,
  { days = '123456', tp = `meal${id}.svg`, sfqz = '否' } = {},
): CookedMeal => ({ id, tcmc, tclx, dj, tcms, days, tp, sfqz })

/**
 * `tp` may hold several picture names, separated by commas. Ids have to stay single digits from 1
 * on, since `mealPicture` reads one digit.
 */
export const meals: CookedMeal[] = [
  row('1', '红烧肉套餐', '中', 12.5, '红烧肉、清炒油麦菜、米饭、紫菜蛋花汤', { tp: 'meal1.svg,meal1b.svg,meal1c.svg' }),
  row('2', '小碗牛肉面', '晚', 8, '手擀面、卤牛肉、青菜', { days: '0123456', sfqz: '是' }),
  row('3', '番茄鸡蛋盖饭', '中', 4.1, '番茄炒蛋、米饭'),
  row('4', '羊肉泡馍', '中', 18, '羊肉、粉丝、木耳、两个馍，糖蒜自取', { days: '135', sfqz: '是' }),
  row('5', '素炒三丁', '中', 6.5, '黄瓜、胡萝卜、豆干、米饭', { days: '246', tp: '' }),
  row('6', '宫保鸡丁套餐', '晚', 13, '宫保鸡丁、蒜蓉西兰花、米饭、小米粥'),
  row('7', '油条豆浆', '早', 3.5, '两根油条、一杯豆浆', { days: '12345' }),
]

/**
 * Colours of the main and the side dish; position 0 belongs to meal 1, so the order has to follow
 * the ids.
 */
const dishes = [
  ['#9c3d1c', '#3f8f4f'],
  ['#b8763a', '#4c9a58'],
  ['#e2542f', '#f2c14e'],
  ['#caa27a', '#6b4a35'],
  ['#6fae5a', '#e88b3c'],
  ['#c4622d', '#4d9355'],
  ['#d99a3d', '#f3e6cf'],
]

/** A plate as it is seen from above; none for a name that no meal has. */
export function mealPicture(name: string): string | undefined {
  // For meal1b.svg this gives id 1 and view b, hence the first colours and a turn of 120 degrees.
  // Other names leave the id undefined, which finds no colours.
  const [, id, view] = /^meal(\d)([bc]?)\.svg$/.exec(name) ?? []
  const [main, side] = dishes[Number(id) - 1] ?? []
  if (!main) return
  const pieces = Array.from({ length: 9 }, (_, at) => {
    // Three rows of three: piece 4 lies at 146, 118.
    const [x, y] = [120 + (at % 3) * 26, 92 + Math.floor(at / 3) * 26]
    return `<rect x="${x}" y="${y}" width="24" height="20" rx="7" transform="rotate(${at * 31} ${x + 12} ${y + 10})"/>`
  })
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 240"><path fill="#f3ead9" d="M0 0h320v240H0z"/>
<circle cx="160" cy="122" r="104" fill="#e2d5bd"/><circle cx="160" cy="118" r="102" fill="#fff"/><circle cx="160" cy="118" r="78" fill="#f4f6f8"/>
<g transform="rotate(${view ? { b: 120, c: 240 }[view] : 0} 160 118)"><path fill="${side}" d="M206 80a60 60 0 0 1-8 86c-22-6-26-70 8-86z"/><g fill="${main}">${pieces.join('')}</g></g></svg>`
}
