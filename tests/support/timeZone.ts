/** The schools and phones of the tests share one time zone, whatever the machine's is. */
export const timeZone = 'Asia/Shanghai'
process.env.TZ = timeZone
