import type { Plugin, PreviewServer, ViteDevServer } from 'vite'
import { createSchool } from './index'
import { isForSchool, schoolListener } from './node'

/** Serves one local school on the port of the app, while developing and in the preview. */
export function localSchool(): Plugin {
  function mount(server: ViteDevServer | PreviewServer) {
    const school = createSchool()
    const answer = schoolListener(school)
    server.middlewares.use((request, response, next) =>
      isForSchool(request.url) ? void answer(request, response) : next(),
    )
    server.httpServer?.once('listening', () => setTimeout(() => console.info(welcome(school))))
  }
  return { name: 'local-school', configureServer: mount, configurePreviewServer: mount }
}

function welcome({ accounts, unboundChildren }: ReturnType<typeof createSchool>) {
  return [
    '',
    '  验证码 1234，可登录的账号：',
    ...accounts.map(({ phone, name, what }) => `  ${phone}  ${name}（${what}）`),
    '  尚未绑定家长的学生：',
    ...unboundChildren.map(({ name, id_card_number }) => `  ${name}  ${id_card_number}`),
    '',
  ].join('\n')
}
