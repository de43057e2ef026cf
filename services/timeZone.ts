/** The school and its phones share one time zone, whatever the machine's is. */
export const timeZone = 'Asia/Shanghai'
process.env.TZ = timeZone
