import type { Id } from '@/common/types'
import { library } from '@/platform/libraries'

export interface RegionRecord {
  code: number
  name: string
  level: 'province' | 'city' | 'district'
  pcode: number | null
  pname: string
  /** Names from the province down, joined by "/" */
  fullname: string
  children?: RegionRecord[]
}

export interface RegionChoice {
  code: number[]
  name: string
}

type Names = Record<string, string>

const MUNICIPALITIES = ['11', '12', '31', '50']
const RETIRED_DISTRICTS = [320112, 320611, 321150, 232762, 232763, 232764]

/** Development zones and a city's "own urban area" stand in the source among the real districts. */
function isDistrict(code: number, name: string): boolean {
  const ending = code % 100
  const isZone = (ending >= 70 && ending <= 80) || ending >= 90
  return !isZone && name !== '市辖区' && !RETIRED_DISTRICTS.includes(code)
}

/** The source names the city row of a municipality like the municipality itself, and its counties just "县". */
function cityName(name: string, province: RegionRecord): string {
  if (!MUNICIPALITIES.includes(String(province.code).slice(0, 2))) return name
  return province.name.slice(0, -1) + (name === '县' ? '郊县' : '城区')
}

function row(code: number, name: string, level: RegionRecord['level'], parent?: RegionRecord): RegionRecord {
  return {
    code,
    name,
    level,
    pcode: parent?.code ?? null,
    pname: parent?.name ?? '',
    fullname: parent ? `${parent.fullname}/${name}` : name,
  }
}

function buildRegions(provinces: Names, cities: Names, districts: Names): RegionRecord[] {
  const sorted = (names: Names) =>
    Object.entries(names)
      .map(([code, name]) => ({ code: Number(code), name }))
      .sort((a, b) => a.code - b.code)
  const cityRows = sorted(cities)
  const districtRows = sorted(districts).filter(({ code, name }) => isDistrict(code, name))
  const within = (code: number, parent: number, size: number) => code > parent && code < parent + size

  return sorted(provinces).map(({ code, name }) => {
    const province = row(code, name, 'province')
    province.children = cityRows
      .filter((city) => within(city.code, code, 10000))
      .map((entry) => {
        const city = row(entry.code, cityName(entry.name, province), 'city', province)
        city.children = districtRows
          .filter((district) => within(district.code, city.code, 100))
          .map((district) => row(district.code, district.name, 'district', city))
        return city
      })
    return province
  })
}

let regions: RegionRecord[] | undefined

/** The provinces with their cities and districts; loaded with the first region picker. */
export async function loadRegions() {
  const { areaList } = await library('areaData')
  return (regions ??= buildRegions(areaList.province_list, areaList.city_list, areaList.county_list))
}

/** Where the wheels stand when nothing is chosen yet */
const DEFAULT_POSITIONS = [14, 0, 0]

/** The wheel positions of stored codes; a code that is not found leaves its wheel at the first row. */
export function positionsOf(provinces: RegionRecord[], codes?: readonly Id[] | null): number[] {
  const find = (rows: RegionRecord[] | undefined, code: Id | undefined) =>
    rows?.findIndex((entry) => entry.code === Number(code)) ?? -1

  const province = find(provinces, codes?.[0])
  if (province < 0) return [...DEFAULT_POSITIONS]
  const cities = provinces[province].children
  const city = Math.max(find(cities, codes?.[1]), 0)
  const district = Math.max(find(cities?.[city]?.children, codes?.[2]), 0)
  return [province, city, district]
}

/** The rows under the wheels. A wheel beyond the end of its column rests on the last row. */
function rowsAt(provinces: RegionRecord[], positions: number[]): RegionRecord[] {
  const rows: RegionRecord[] = []
  let column = provinces
  for (const position of positions) {
    if (!column.length) break
    const under = column[Math.min(position, column.length - 1)]
    rows.push(under)
    column = under.children ?? []
  }
  return rows
}

/** All provinces, the cities of the province and the districts of the city under the wheels. */
export function columnsAt(provinces: RegionRecord[], positions: number[]): RegionRecord[][] {
  const [province, city] = rowsAt(provinces, positions)
  return [provinces, province?.children ?? [], city?.children ?? []]
}

/** A city without districts is a complete choice: two codes and the name of the city. */
export function choiceOf(provinces: RegionRecord[], positions: number[]): RegionChoice {
  const rows = rowsAt(provinces, positions)
  return { code: rows.map((entry) => entry.code), name: rows.at(-1)?.fullname ?? '' }
}
