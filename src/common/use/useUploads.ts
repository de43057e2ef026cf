import { computed, reactive } from 'vue'
import { $upload, messageOf, RequestFailure } from '@/common/request'
import { storedFile } from '@/common/utils/files'
import { tellOn, toast, withMask } from '@/platform/dialogs'
import { chooseFiles, dropFile, keepFile, type PickedFile } from '@/platform/files'
import { type OpenPage, pages, topPage } from '@/platform/pages'
import { FILE_SIZE, IMG_SIZE, VIDEO_SIZE } from '@/settings'

export interface UploadEntry {
  key: number
  status: 'uploading' | 'done' | 'failed'
  name: string
  /** where to show it from */
  url: string
  /** the stored path; empty until it is uploaded */
  path: string
  /** in bytes, of a file picked on this phone */
  size?: number
  message: string
  /** the file on the phone, shown in place of the stored one while the app runs */
  local?: string
}

const kinds = {
  image: { name: '图片', limit: IMG_SIZE, accept: 'image/*', url: '/system/uploadImage', field: 'image' },
  file: { name: '文件', limit: FILE_SIZE, accept: '', url: '/system/uploadFile', field: 'file' },
  video: { name: '视频', limit: VIDEO_SIZE, accept: 'video/*', url: '/system/uploadFile', field: 'file' },
}
type UploadKind = keyof typeof kinds

interface Options {
  kind: UploadKind
  max?: number
  /** which files the phone offers, for example `.pdf,.docx` */
  accept?: string
  /** keeps what could not be uploaded, to be removed by the user, instead of dropping it */
  keepFailed?: boolean
  /** a file that is too large refuses all that were picked with it, instead of being left out */
  allOrNone?: boolean
  /** how many files can be picked at a time */
  atOnce?: number
  /** what is said when a file has been uploaded */
  said?: string
  /** pictures go where documents and videos go */
  asFile?: boolean
  /** files of any size are taken */
  anySize?: boolean
  /** what the stored path of a new file ends in */
  mark?: () => string
}

const nameOf = (path: string) => path.split(/[?#]/)[0]!.split('/').pop() ?? ''
let lastKey = 0

/** The page stays covered until the files of its submission have arrived, or one has not: then nothing is sent. */
const awaited = new Set<Promise<boolean>>()
function cover(submission: Promise<boolean>) {
  awaited.add(submission)
  void withMask('上传中 请稍等...', async () => {
    for (const one of awaited) await one.finally(() => awaited.delete(one))
  })
}

/**
 * The files of one form field: picked, uploaded one after another, removed, and known by a key of their own.
 *
 *     const pictures = useUploads({ kind: 'image', max: 5 })
 *     <upload-tiles :uploads="pictures" label="附件" />
 *     if (await pictures.settled()) await send({ path_img: pictures.paths() })
 */
export function useUploads({
  kind,
  max = 9,
  accept,
  keepFailed = false,
  allOrNone = false,
  atOnce = Infinity,
  said = '',
  asFile = false,
  anySize = false,
  mark = () => '',
}: Options) {
  const { name: kindName, limit, ...usual } = kinds[kind]
  const { url, field } = kinds[asFile ? 'file' : kind]
  const entries = reactive<UploadEntry[]>([])
  const busy = computed(() => entries.some(({ status }) => status === 'uploading'))
  let queue = Promise.resolve()
  /** the upload that is under way */
  let current = queue
  let failures = 0

  const find = (key: number) => entries.find((entry) => entry.key === key)

  function remove(key: number) {
    const entry = find(key)
    if (!entry) return
    entries.splice(entries.indexOf(entry), 1)
    if (entry.local) dropFile(entry.local)
  }

  async function upload(key: number, page: OpenPage) {
    const entry = find(key)
    if (!entry) return
    let message = ''
    // Whoever removed it meanwhile does not miss it.
    const say = (text: string) => find(key) && tellOn(page, text)
    try {
      const answer = await $upload(url, { filePath: entry.local!, name: field, say })
      const path = answer.success && answer.data?.url
      if (path) {
        Object.assign(entry, { status: 'done', message: '', path: path + mark(), url: storedFile(path) })
        if (find(key) && topPage() === page) toast(said, { icon: 'success' })
        return
      }
      message = answer.message || '上传失败'
      say(message)
    } catch (failure) {
      // Without an answer only the browser has words for it, and those are English.
      if (failure instanceof RequestFailure) message = messageOf(failure.answer)
    }
    if (!find(key)) return
    failures++
    if (keepFailed) Object.assign(entry, { status: 'failed', message: message || '上传失败' })
    else remove(key)
  }

  function take(files: PickedFile[], page: OpenPage) {
    const bytes = anySize ? Infinity : parseInt(limit) * 1048576
    const fitting = files.filter(({ size }) => size <= bytes)
    const isRefused = allOrNone && fitting.length < files.length
    const room = max - entries.length
    const taken = isRefused ? [] : fitting.slice(0, Math.min(room, atOnce))
    if (fitting.length < files.length) toast(`${kindName}最大${limit},请重新上传`)
    else if (taken.length < files.length)
      toast(room > atOnce ? `一次最多上传${atOnce}个${kindName}` : `最多上传${max}个${kindName}`)
    for (const file of files) {
      if (!taken.includes(file)) {
        dropFile(file.path)
        continue
      }
      const { path: local, name, size } = file
      const key = ++lastKey
      entries.push({ key, status: 'uploading', name, url: local, path: '', size, message: '上传中', local })
      queue = queue.then(() => (current = upload(key, page)))
    }
  }

  /** False as soon as something fails, and when a failed entry is kept. */
  async function arrived() {
    const before = failures
    while (busy.value && failures === before) await current
    return failures === before && entries.every(({ status }) => status === 'done')
  }

  return reactive({
    kind,
    max,
    entries,
    busy,
    remove,
    /** Lets the user pick files and uploads them. */
    async add() {
      const multiple = Math.min(max - entries.length, atOnce) > 1
      const page = topPage()!
      take(await chooseFiles({ accept: accept ?? usual.accept, multiple }), page)
    },
    /** Uploads a file that was made here, such as a drawing. */
    addMade: (file: File) =>
      take([{ path: keepFile(file), name: file.name, size: file.size, type: file.type }], topPage()!),
    /** Takes a stored path or a list of them in place of what is there. */
    set(paths: string | string[] | null | undefined) {
      for (const { key } of [...entries]) remove(key)
      for (const path of [paths ?? []].flat().filter(Boolean)) {
        entries.push({
          key: ++lastKey,
          status: 'done',
          name: nameOf(path),
          url: storedFile(path),
          path,
          message: '',
        })
      }
    },
    /** What has arrived outlasts its page, see `keep` of `usePage`; whoever misses the rest hears of it. */
    kept: () => entries.map(({ path, name, size }) => ({ path, name, size })),
    putBack(files: Pick<UploadEntry, 'path' | 'name' | 'size'>[]) {
      for (const { key } of [...entries]) remove(key)
      const arrived = files.filter(({ path }) => path)
      for (const file of arrived)
        entries.push({ ...file, key: ++lastKey, status: 'done', url: storedFile(file.path), message: '' })
      if (arrived.length < files.length) tellOn(topPage()!, `有${kindName}未上传完成，请重新选择`)
    },
    /** The stored paths in the order shown. */
    paths: () => entries.filter(({ status }) => status === 'done').map(({ path }) => path),
    arrived,
    /** Waits for what is still uploading; false, too, once the form's page has closed. */
    settled: () => allSettled([{ busy: busy.value, arrived }]),
  })
}
export type Uploads = ReturnType<typeof useUploads>

/** Waits for all fields of a submission at once; one file that fails settles them all. */
export function allSettled(fields: { busy: boolean; arrived(): Promise<boolean> }[]) {
  const page = topPage()!
  const submission = new Promise<boolean>((resolve) => {
    const all = fields.map((field) => field.arrived())
    for (const arrived of all) void arrived.then((isThere) => isThere || resolve(false))
    void Promise.all(all).then((arrived) => resolve(arrived.every(Boolean) && pages.includes(page)))
  })
  // Nobody leaves the page meanwhile: what waits for the files would go on over another one.
  if (fields.some(({ busy }) => busy)) cover(submission)
  return submission
}
