/*
 * Checks the region data and the functions that turn it into the three wheels of a picker. The
 * rows are loaded once and flattened into cities and districts, which the tests read but don't
 * change. Codes become positions through `positionsOf`, and positions become columns or a finished
 * choice through `columnsAt` and `choiceOf`.
 */
import { expect, test } from 'vitest'
import { choiceOf, columnsAt, loadRegions, positionsOf } from '@/components/ma-city/regions'

const provinces = await loadRegions()
const cities = provinces.flatMap((province) => province.children!)
/**
 * A city without districts has to hold an empty list: `undefined` would become an entry here, and
 * reading its `code` would throw.
 */
const districts = cities.flatMap((city) => city.children!)
/**
 * Gives the first row of each column, not the chosen one. That is why `[3, 0, 0]` still begins
 * with 北京市, while 太原市 shows which province was taken.
 */
const names = (positions: number[]) => columnsAt(provinces, positions).map((column) => column[0]?.name)

test.each([
  [110000, 1, 16],
  [120000, 1, 16],
  [130000, 11, 167],
  [140000, 11, 117],
  [150000, 12, 103],
  [210000, 14, 100],
  [220000, 9, 60],
  [230000, 13, 122],
  [310000, 1, 16],
  [320000, 13, 95],
  [330000, 11, 90],
  [340000, 16, 104],
])('%i has %i cities and %i districts', (code, cityCount, districtCount) => {
  const province = provinces.find((entry) => entry.code === code)!
  expect(province.children).toHaveLength(cityCount)
  expect(province.children!.flatMap((city) => city.children!)).toHaveLength(districtCount)
  expect(province.children!.every((city) => city.children!.length > 0)).toBe(true)
})

test.each([
  [110000, '北京市', 'province', null, '', '北京市'],
  [110100, '北京城区', 'city', 110000, '北京市', '北京市/北京城区'],
  [110101, '东城区', 'district', 110100, '北京城区', '北京市/北京城区/东城区'],
  [130102, '长安区', 'district', 130100, '石家庄市', '河北省/石家庄市/长安区'],
  [152200, '兴安盟', 'city', 150000, '内蒙古自治区', '内蒙古自治区/兴安盟'],
  [222400, '延边朝鲜族自治州', 'city', 220000, '吉林省', '吉林省/延边朝鲜族自治州'],
  [220184, '公主岭市', 'district', 220100, '长春市', '吉林省/长春市/公主岭市'],
  [500229, '城口县', 'district', 500200, '重庆郊县', '重庆市/重庆郊县/城口县'],
])('the row of %i', (code, name, level, pcode, pname, fullname) => {
  const row = [...provinces, ...cities, ...districts].find((entry) => entry.code === code)
  expect(row).toMatchObject({ name, level, pcode, pname, fullname })
})

test('every column is in ascending order and no row is a mere placeholder', () => {
  for (const column of [provinces, cities, districts]) {
    const codes = column.map((row) => row.code)
    // The set drops duplicates, so a repeated code fails here just as a wrong order does.
    expect(codes).toEqual([...new Set(codes)].sort((a, b) => a - b))
  }
  expect(districts.filter((row) => row.name === '市辖区')).toEqual([])
})

// Positions count from 0, so 130000 as third province gives 2. A code that isn't found ends the
// search: its wheel takes its default and those below go to 0, even if their own codes exist.
test.each([
  ['nothing chosen', undefined, [14, 0, 0]],
  ['an empty choice', [], [14, 0, 0]],
  ['numbers', [130000, 130100, 130102], [2, 0, 0]],
  ['texts', ['130000', '130100', '130102'], [2, 0, 0]],
  ['a municipality', [110000, 110100, 110105], [0, 0, 2]],
  ['an unknown district', [110000, 110100, 119999], [0, 0, 0]],
  ['an unknown city', [130000, 139900, 130203], [2, 0, 0]],
  ['an unknown province', [990000, 130100, 130102], [14, 0, 0]],
  ['a province alone', [130000], [2, 0, 0]],
])('the wheels open for %s', (_, codes, positions) => {
  expect(positionsOf(provinces, codes)).toEqual(positions)
})

test('turning to a province with fewer cities rests on its last city', () => {
  expect(names([3, 0, 0])).toEqual(['北京市', '太原市', '小店区'])
  // 北京市 has one city, so position 10 falls back to 0.
  expect(choiceOf(provinces, [0, 10, 0])).toEqual({
    code: [110000, 110100, 110101],
    name: '北京市/北京城区/东城区',
  })
  expect(names([0, 10, 0])).toEqual(['北京市', '北京城区', '东城区'])
})

test('a city without districts is a complete choice', () => {
  const positions = positionsOf(provinces, [620000, 620200])
  expect(columnsAt(provinces, positions)[2]).toEqual([])
  expect(choiceOf(provinces, positions)).toEqual({ code: [620000, 620200], name: '甘肃省/嘉峪关市' })
})
