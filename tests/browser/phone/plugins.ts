/*
 * Works out which plugins and methods the installed app offers by searching the native sources of
 * its packages with regular expressions. `pluginsOf` takes the package names from the
 * configuration in the copied project, which must therefore exist first.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { copy } from './place'

export type System = 'Android' | 'iOS'

/** How the installed packages name a plugin and its methods, in the code that runs on each system. */
const written = {
  Android: {
    bridge: '@capacitor/android/capacitor/src/main/java/com/getcapacitor/plugin',
    folder: 'android/src/main',
    plugin: /@CapacitorPlugin(?:\([^]*?\bname = "(\w+)")?[^]*?\bclass (\w+)/,
    method:
      /@PluginMethod(?:\(returnType = PluginMethod\.RETURN_(?<returns>\w+)\))?\s(?:\s*@\w+|\s*override|\s*public void|\s*fun)* (?<name>\w+)\(/g,
  },
  iOS: {
    bridge: '@capacitor/ios/Capacitor/Capacitor/Plugins',
    folder: 'ios/Sources',
    plugin: /\bjsName = "(\w+)"/,
    method: /(?:CAPPluginMethod|\.init)\(name: "(?<name>\w+)", returnType: CAPPluginReturn(?<returns>\w+)\)/g,
  },
}
/** Every plugin has these. */
const common = [
  { name: 'addListener' },
  { name: 'removeListener' },
  { name: 'removeAllListeners', rtype: 'promise' },
  { name: 'checkPermissions', rtype: 'promise' },
  { name: 'requestPermissions', rtype: 'promise' },
]

/** What the installed app tells its pages about the plugins that are built into it. */
export function pluginsOf(system: System) {
  const { bridge, folder, plugin, method } = written[system]
  const config = JSON.parse(readFileSync(join(copy, 'capacitor.config.json'), 'utf8'))
  const packages: string[] = config[system.toLowerCase()].includePlugins
  // The plugins built into the bridge are not among the configured packages, so their folder is
  // put in front.
  return [bridge, ...packages.map((name) => join(name, folder))].flatMap((place) =>
    readdirSync(join('node_modules', place), { recursive: true, encoding: 'utf8' })
      .filter((file) => /\.(java|kt|swift)$/.test(file))
      .flatMap((file) => {
        const code = readFileSync(join('node_modules', place, file), 'utf8')
        const found = plugin.exec(code)
        const methods = [...code.matchAll(method)].map(({ groups }) => ({
          name: groups!.name!,
          rtype: groups!.returns?.toLowerCase() ?? 'promise',
        }))
        // On Android the name in the annotation wins over the class name. A file without a plugin
        // yields an empty list, which `flatMap` drops.
        return found ? { name: (found[1] ?? found[2])!, methods: [...common, ...methods] } : []
      }),
  )
}
