import { expect, test } from 'vitest'
import { faceFields, faceRows, faceValues } from './faces'

test('numbers are read from the start of what was typed; texts stay as they are', () => {
  const empty = Object.fromEntries(faceFields.map(({ key }) => [key, '']))
  const typed = {
    miningLong: '12.5',
    cutNumAvg: ' 9刀',
    cutNumMax: '约14',
    dayOutput: '.8',
    acoal: '086',
    dayOutputMax: 0,
  }
  expect(faceValues({ ...empty, ...typed })).toEqual({
    ...empty,
    miningLong: 12.5,
    cutNumAvg: 9,
    cutNumMax: null,
    cutNumSum: null,
    workingFaceUseAmount: null,
    dayOutput: 0.8,
    dayOutputMax: 0,
    acoal: '086',
  })
})

test('a face is shown in the order of its page, with units only where there is a value', () => {
  const face = { workfieldId: '1', miningLong: 0, miningHeight: '0', cutNumAvg: 9 }
  const shown = faceRows.map(({ label, value }) => [
    label,
    typeof value === 'string' ? face[value as 'miningLong'] : value(face as never),
  ])
  expect(shown).toHaveLength(33)
  expect(shown.slice(10, 14).map(([label]) => label)).toEqual(['乳化液厂家', '乳化液型号', '检测浓度', '折光系数'])
  expect(Object.fromEntries(shown)).toMatchObject({
    长度: '',
    采高: '0米',
    日均割煤刀数: '9刀',
  })
})
