/** The school's dictionaries by their `code`. A feature adds a line; the keys of its entries count from 1. */
const dictionaries: Record<string, string[]> = {
  awards_type: ['教学成果', '论文评比', '指导学生', '综合荣誉'],
  bear_type: ['国家级', '省级', '市级', '区级', '校级'],
  card_type: ['居民身份证', '护照', '港澳居民来往内地通行证'],
  certificate_type: ['证书', '奖励', '其他'],
  exam_type: ['平时小考', '月考', '期中考试', '期末考试', '学业测评'],
  is_examine: ['优秀', '合格', '需改进'],
  is_unit: ['小时', '节', '次'],
  nation: ['汉族', '回族', '苗族', '畲族', '壮族'],
  one_edu: ['中专', '大专', '本科', '硕士研究生', '博士研究生'],
  politics: ['群众', '共青团员', '中共党员', '民主党派成员'],
  student_record: ['日常记录', '大事记记录', '生长记录', '心理记录'],
  title_class: ['正高级', '高级', '中级', '初级'],
  time_type: ['今天', '本周', '本月', '自定义', '本学期'],
}

/** Ids differ from keys, so that a mix-up shows. */
export const dictionary = (code: unknown) =>
  (dictionaries[String(code)] ?? []).map((title, i) => ({ id: 1001 + i, key: i + 1, title }))
