import type { AddressInfo } from 'node:net'
import { fileURLToPath } from 'node:url'
import { runnerImport, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'
import type { LocalSchool } from './index.ts'
import { isForSchool, schoolListener } from './node.ts'
import { appFiles } from './server.ts'

const folder = fileURLToPath(new URL('.', import.meta.url))
const kinds = fileURLToPath(new URL('../src/applications.ts', import.meta.url))

/** Serves one local school on the port of the app, while developing and in the preview. */
export function localSchool(): Plugin {
  async function mount(server: ViteDevServer | PreviewServer) {
    const { module } = await runnerImport<typeof import('./index.ts')>(`${folder}index.ts`)
    const school = module.createSchool()
    // Rooms that are made later would look for people by numbers that have changed since.
    Object.values(school.school)
    const answer = schoolListener(school)
    server.middlewares.use((request, response, next) =>
      isForSchool(request.url) ? void answer(request, response) : next(),
    )
    const { httpServer } = server
    httpServer?.once('listening', () => {
      const { port } = httpServer.address() as AddressInfo
      // By then the server knows at which addresses other devices find it.
      setTimeout(() => console.info(welcome(school, port, server.resolvedUrls?.network[0])))
    })
  }

  return {
    name: 'local-school',
    // Tests make schools of their own.
    apply: () => !process.env.VITEST,

    async configureServer(server) {
      await mount(server)
      server.watcher.on('change', (file) => {
        if (file.startsWith(folder) || file === kinds) void server.restart()
      })
    },
    async configurePreviewServer(server) {
      await mount(server)
      server.middlewares.use(appFiles(server.config.build.outDir))
    },
  }
}

function welcome({ accounts, unboundChildren, school }: LocalSchool, port: number, network?: string) {
  const address = `http://localhost:${port}`
  const { insideBoth, outside } = school.map.positions
  const uninsured = school.students.all.filter((student) => !school.insurance.covering(student).length)
  return [
    '',
    '  验证码 1234，可登录的账号：',
    ...accounts.map(({ phone, name, what }) => `  ${phone}  ${name}（${what}）`),
    '  新教职工凭姓名和手机号登记入职：',
    `  ${address}/#/pages/info/apply?school_id=${school.id}`,
    '  访客无需账号，自行登记来访：',
    `  ${address}/#/pages/visitor/addVistor?teacher_name=${encodeURIComponent(accounts[0]!.name)}`,
    '  尚未绑定家长的学生：',
    ...unboundChildren.map(({ name, id_card_number }) => `  ${name}  ${id_card_number}`),
    '  家长在微信中为尚未投保的学生购买保险：',
    `  ${address}/preview/wechat`,
    ...uninsured.slice(0, 2).map(({ name, id_card_number }) => `  ${name}  ${id_card_number}`),
    ...(network ? [`  同一网络中的手机打开以上链接时，把 localhost 换成 ${new URL(network).hostname}`] : []),
    '  试用打卡的位置，在浏览器的开发者工具里设置：',
    `  ${insideBoth.latitude}, ${insideBoth.longitude}  校内`,
    `  ${outside.latitude}, ${outside.longitude}  校外`,
    '',
  ].join('\n')
}
