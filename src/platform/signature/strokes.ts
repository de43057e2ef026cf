export type Point = [x: number, y: number]

const middle = ([ax, ay]: Point, [bx, by]: Point): Point => [(ax + bx) / 2, (ay + by) / 2]

/** A smooth line through what the finger touched, in the language of SVG paths. A single touch is a dot. */
export function lineThrough([first, ...others]: Point[]) {
  if (!first) return ''
  if (!others.length) return `M${first}h.01`
  let line = `M${first}`
  others.forEach((point, i) => {
    const next = others[i + 1]
    line += next ? `Q${point} ${middle(point, next)}` : `L${point}`
  })
  return line
}

const PEN = 5
const SPACE = 10
const WIDEST = 900

/** The drawing as a picture of its own size, black on white. */
export function pictureOf(strokes: Point[][]) {
  const xs = strokes.flat().map(([x]) => x)
  const ys = strokes.flat().map(([, y]) => y)
  const left = Math.min(...xs) - SPACE
  const top = Math.min(...ys) - SPACE
  const width = Math.max(...xs) + SPACE - left
  const height = Math.max(...ys) + SPACE - top
  const scale = Math.min(2, WIDEST / width)

  const canvas = document.createElement('canvas')
  canvas.width = Math.ceil(width * scale)
  canvas.height = Math.ceil(height * scale)
  const pen = canvas.getContext('2d')
  if (pen) {
    pen.fillStyle = '#fff'
    pen.fillRect(0, 0, canvas.width, canvas.height)
    pen.scale(scale, scale)
    pen.translate(-left, -top)
    pen.lineWidth = PEN
    pen.lineCap = pen.lineJoin = 'round'
    for (const stroke of strokes) pen.stroke(new Path2D(lineThrough(stroke)))
  }
  return new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
}
