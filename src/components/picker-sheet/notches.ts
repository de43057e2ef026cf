/** how far a touchpad goes for a line */
const LINE = 30
/** what some computers give a slow notch */
const NOTCH = 4
const FRAME = 16

/**
 * Tells for each event of a mouse wheel by how many lines it turns: 1 down, -1 up, or none. A notch is a line, however
 * small. A touchpad tells of every bit of its way, frame by frame, and goes on, slower and slower, after the fingers have
 * left it: that counts no more.
 */
export function notchesOf() {
  let [way, former, last] = [0, 0, -Infinity]
  let isFading = false
  return ({ deltaX, deltaY, timeStamp }: Pick<WheelEvent, 'deltaX' | 'deltaY' | 'timeStamp'>) => {
    const step = Math.abs(deltaY)
    if (step <= Math.abs(deltaX)) return 0
    const pause = timeStamp - last
    const isNew = pause > 150
    const isSlow = pause > 3 * FRAME
    // Whatever is late has the steps of several frames in it, unless it is a notch.
    const most = former * Math.max(1, pause / FRAME)
    const isNotch = step <= former && (isSlow || (step === former && step >= LINE))
    if (isNew || isNotch || step > most) isFading = false
    else if (step < former) isFading = true
    ;[former, last] = [step, timeStamp]
    if (isNew) way = 0
    if (isFading) return 0
    way += isSlow && step >= NOTCH ? LINE : step
    if (way < LINE) return 0
    way = 0
    return Math.sign(deltaY)
  }
}
