import { getRequestListener } from '@hono/node-server'
import type { LocalSchool } from './index.ts'

export const isForSchool = (url = '') => /^\/(services\/|files\/|preview\/|wechat\.html)/.test(url)

/** Lets a Node server answer from the school. A dropped call ends its connection without an answer. */
export const schoolListener = (school: LocalSchool) =>
  getRequestListener(
    async (request, { outgoing }) => {
      try {
        return await school.fetch(request)
      } catch {
        outgoing.destroy()
        return new Response(null, { status: 500 })
      }
    },
    { overrideGlobalObjects: false },
  )
