/** A place, count or average of 0 says that there is none; services also send it as text. */
export const orDash = (figure?: number | string | null) => (Number(figure ?? 0) === 0 ? '-' : figure!)
