/** The school's dictionaries by their `code`. A feature adds a line; the keys of its entries count from 1. */
const dictionaries: Record<string, string[]> = {
  card_type: ['居民身份证', '护照', '港澳居民来往内地通行证'],
  politics: ['群众', '共青团员', '中共党员', '民主党派成员'],
  time_type: ['今天', '本周', '本月', '自定义', '本学期'],
}

/** Ids differ from keys, so that a mix-up shows. */
export const dictionary = (code: unknown) =>
  (dictionaries[String(code)] ?? []).map((title, i) => ({ id: 1001 + i, key: i + 1, title }))
