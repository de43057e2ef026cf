import { join } from 'node:path'

/** Where `npm run phone` makes the projects for this run. */
export const copy = join(process.env.APP_BUILD!, 'phone')
/** The services of the installed app: to its pages a foreign address. */
export const school = 'https://school.example'
