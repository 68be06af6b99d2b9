import { beforeEach, describe, expect, it } from 'vitest'
import { parseAddress, route } from './address'
import {
  back,
  depth,
  living,
  openLayer,
  openPage,
  reLaunch,
  redirectTo,
  stack,
  stepBack,
  switchTab,
  topPage,
} from './stack'

const routes = () => stack.value.map(entry => entry.route)
const heard = (entry = topPage()!) => {
  const events: string[] = []
  entry.listeners.show.add(() => events.push('show'))
  entry.listeners.hide.add(() => events.push('hide'))
  return events
}
const settled = () => new Promise(resolve => setTimeout(resolve))

beforeEach(async () => {
  reLaunch('/pages/user/login')
  await settled()
})

describe('the page stack', () => {
  it('changes in the same tick, in the order called, and shows only where it ends', async () => {
    openPage('/a')
    const a = heard()
    redirectTo('/b')
    openPage('/c?x=1')
    const c = heard()
    expect(routes()).toEqual(['pages/user/login', 'b', 'c'])
    await settled()
    expect([a, c]).toEqual([[], ['show']])
    back()
    openPage('/d')
    await settled()
    expect(routes()).toEqual(['pages/user/login', 'b', 'd'])
    expect(living).toHaveLength(3)
  })

  it('keeps an entry of its own for each opening of one route', () => {
    openPage('/a?id=1')
    openPage('/a?id=2')
    expect(stack.value.slice(1).map(entry => entry.query.id)).toEqual(['1', '2'])
    expect(stack.value[1]).not.toBe(stack.value[2])
  })

  it('keeps visited tab pages until a relaunch and never lays one on top', () => {
    reLaunch('/pages/index/index')
    const home = topPage()
    switchTab('/pages/user/user')
    openPage('/a')
    openPage('/pages/index/index')
    expect(topPage()).toBe(home)
    expect(routes()).toEqual(['pages/index/index'])
    expect(living).toHaveLength(2)
    reLaunch('/pages/user/login')
    expect(living).toHaveLength(1)
  })

  it('goes back at most to the first page', () => {
    openPage('/a')
    openPage('/b')
    back(9)
    expect(routes()).toEqual(['pages/user/login'])
    back()
    expect(routes()).toEqual(['pages/user/login'])
  })

  it('closes popups first, then asks the page, then leaves it', () => {
    openPage('/a')
    let open = true
    const end = openLayer(() => {
      open = false
      end()
    })
    expect(depth()).toBe(2)
    stepBack()
    expect([open, depth(), topPage()!.route]).toEqual([false, 1, 'a'])
    let asked = 0
    topPage()!.backHandlers.push(() => ++asked < 2)
    stepBack()
    expect(topPage()!.route).toBe('a')
    stepBack()
    expect(topPage()!.route).toBe('pages/user/login')
  })
})

describe('addresses', () => {
  it.each([
    ['a&b=c#d?e', 'a&b=c#d?e'],
    ['100%', '100%'],
    ['%41 stays as typed', '%41 stays as typed'],
    ['1+1 = 二', '1+1 = 二'],
    [{ a: ['x&y'] }, '{"a":["x&y"]}'],
    [null, ''],
    [false, 'false'],
  ])('carries %j whole', (value, arrives) => {
    expect(parseAddress(route('/pages/a', { value }))).toEqual({ route: 'pages/a', query: { value: arrives } })
  })

  it('tolerates values that nobody encoded', () => {
    expect(parseAddress('/a?rate=5%&t=a+b&u=http://x/y?z=1').query).toEqual({
      rate: '5%',
      t: 'a+b',
      u: 'http://x/y?z=1',
    })
  })
})
