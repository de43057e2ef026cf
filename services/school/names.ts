const surnames = [...'林江叶沈石白程田夏温云风柳梅竹松霍凌苗谷甘麦蓝乔']
const givenNames = (
  '晓舟 听雨 知秋 南星 青禾 一帆 望舒 若溪 云朵 小满 明月 海棠 长风 初晴 木槿 向阳 半夏 星野 松果 芒种 ' +
  '白露 拾光 千寻 飞羽 远山'
).split(' ')

/** A plainly invented name for every number up to 600, no two alike. */
export const inventedName = (n: number) => surnames[n % surnames.length] + givenNames[n % givenNames.length]

const weights = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]

/** A resident identity number with its check character. The region 990000 is nobody's. */
export function identityNumber(birth: string, sex: 1 | 2, n: number) {
  const order = String(((n * 2) % 998) + (sex === 1 ? 1 : 2)).padStart(3, '0')
  const digits = `990000${birth.replaceAll('-', '')}${order}`
  const sum = weights.reduce((total, weight, i) => total + weight * Number(digits[i]), 0)
  return digits + '10X98765432'[sum % 11]
}
