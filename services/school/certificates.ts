import type { CertificateKind } from '../../src/common/request/endpoints/user.ts'
import { Refusal, same } from '../http.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

/** Pictures of papers that staff keep on file; a removed one leaves its place with an empty path. */
export function makeCertificates({ files }: School) {
  const picture = (name: string, title: string, text: string) =>
    files.add(`certificates/${name}`, 'image/svg+xml', () => card(title, text))
  const examples: [type_id: number, type_name: string, name: string, number: number, pictures: string[]][] = [
    [
      31,
      '身份证件',
      '身份证',
      2,
      [picture('id-1.svg', '居民身份证', '人像面'), picture('id-2.svg', '居民身份证', '国徽面')],
    ],
    [31, '身份证件', '户口簿', 3, []],
    // An old scan was stored without an ending.
    [
      32,
      '资格证书',
      '教师资格证',
      5,
      [picture('teaching', '教师资格证', '旧证'), picture('teaching.svg', '教师资格证', '小学语文')],
    ],
  ]
  const kept = new Map<Staff, CertificateKind[]>()
  let lastId = 8200

  function of(person: Staff) {
    const kinds =
      kept.get(person) ??
      examples.map(([type_id, type_name, name, number, pictures]) => ({
        id: ++lastId,
        name,
        number,
        type_id,
        type_name,
        img: pictures.map((path_img) => ({ id: ++lastId, path_img })),
      }))
    kept.set(person, kinds)
    return kinds
  }

  return {
    of,
    add(person: Staff, file_id: unknown, path_img: string) {
      const kind = of(person).find(({ id }) => same(id, file_id))
      if (!kind || !path_img) throw new Refusal('请选择证件')
      if (kind.img.filter((one) => one.path_img).length >= kind.number) {
        throw new Refusal(`${kind.name}最多上传${kind.number}张图片`)
      }
      kind.img.push({ id: ++lastId, path_img })
    },
    remove(person: Staff, img_id: unknown) {
      const found = of(person)
        .flatMap(({ img }) => img)
        .find(({ id }) => same(id, img_id))
      if (!found) throw new Refusal('图片不存在')
      found.path_img = ''
    },
    /** What is not among the new pictures is gone. */
    replace(person: Staff, whole: { id: unknown; img: string[] }[]) {
      for (const kind of of(person)) {
        const paths = whole.find(({ id }) => same(id, kind.id))?.img ?? []
        kind.img = paths.map(
          (path_img) => kind.img.find((one) => one.path_img === path_img) ?? { id: ++lastId, path_img },
        )
      }
    },
  }
}

const card = (title: string, text: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 200"><rect width="320" height="200" rx="12" fill="#dbe9ff"/>` +
  `<text x="24" y="48" font-size="20">${title}</text><text x="24" y="80" font-size="14">${text}</text>` +
  `<path d="M24 110h140M24 134h140M24 158h90" stroke="#93bdff" stroke-width="4"/><rect x="220" y="70" width="72" height="92" rx="6" fill="#93bdff"/></svg>`
