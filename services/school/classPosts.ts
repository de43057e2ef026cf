/*
 * Keeps the posts of all classes in one list, together with the albums they belong to, and fills
 * it with examples. Reading goes through `inClass`, which picks a class, hides posts dated after
 * now and sorts the newest first; feed, day and album views narrow that result. `shown` and
 * `mediaFor` then shape a post for its reader. Writing goes through `publish` and `remove`, which
 * check the person's rights before they touch the list. Classes and students must exist
 * beforehand, and albums are made before the posts that point to them.
 */
import dayjs from 'dayjs'
import { list, type Params, Refusal, same } from '../http.ts'
import type { SchoolClass } from './classes.ts'
import { film } from './film.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'
import type { Student } from './students.ts'

export interface PostMedium {
  /**
   * The post's id times 100 plus the place in the post: 350100 and 350101 are the first two media
   * of post 3501. This stays unique while a post has at most 100 media.
   */
  id: number
  class_data_id: number
  /** 1 picture, 2 video */
  type: 1 | 2
  img: string
  cover_img: string
}
type NewMedium = Pick<PostMedium, 'type' | 'img' | 'cover_img'>
interface Album {
  id: number
  class: SchoolClass
  name: string
  remark: string
}
export interface ClassPost {
  id: number
  class: SchoolClass
  year_id: number
  album: Album
  teacher: Staff
  text: string
  /** named in it */
  students: Student[]
  media: PostMedium[]
  created_at: string
}
/** Only families learn which media their child has collected. */
interface Reader {
  /**
   * Decides `delete_out`; without it a post is shown as one that can't be deleted.
   */
  staff?: Staff
  isKept?: (medium: PostMedium) => boolean
}

const albumNames: [name: string, remark: string][] = [
  ['日常点滴', '课堂内外的每一天'],
  ['运动会', '跑道上的我们'],
  ['春游', ''],
  ['毕业留念', '还没有照片'],
]
const texts = [
  '今天的科技节，孩子们用纸板搭出了会转的风车！',
  '大课间跳绳比赛，我们班拿了第二名，为每一位小选手点赞。',
  '图书角上新了二十本绘本，欢迎孩子们借阅。',
  '校门口的银杏黄了，语文课搬到了树下。',
  '运动会前的最后一次接力练习，交接棒越来越稳。',
  '值日小组把教室打扫得干干净净。',
]
/** The feed lists this many pictures of a post; the others show on its own page. */
const LISTED = 6

/** What teachers post for their classes. Feeds, albums, days and the homes of families all read it here. */
export function makeClassPosts({ calendar, classes, files, students }: School) {
  const scenes = [210, 30, 120, 330, 270, 60, 170, 0].map((hue, i) =>
    files.add(`school/class/${i + 1}.svg`, 'image/svg+xml', () => scene(hue, i + 1)),
  )
  const video = files.add('school/class/ball.webm', 'video/webm', () => new Uint8Array(film))
  // Ten ids are set aside per class: 3301 to 3304 for the first, 3311 to 3314 for the second. More
  // than ten names would make them collide.
  const albums: Album[] = classes.all.flatMap((one, n) =>
    albumNames.map(([name, remark], i) => ({ id: 3301 + n * 10 + i, class: one, name, remark })),
  )
  const all: ClassPost[] = []
  let lastId = 3500

  function add(post: Omit<ClassPost, 'id' | 'media'>, media: NewMedium[]) {
    const id = ++lastId
    all.push({ ...post, id, media: media.map((one, n) => ({ ...one, id: id * 100 + n, class_data_id: id })) })
  }
  // Wraps around the eight scenes, so `picture(15)` is the last of them.
  const picture = (n: number) => ({ type: 1 as const, img: scenes[n % scenes.length]!, cover_img: '' })
  const movie = (cover_img: string) => ({ type: 2 as const, img: video, cover_img })

  for (const one of classes.all) {
    // Relies on the order of `albumNames`. The fourth album gets no example, so it shows how an
    // empty one looks.
    const [daily, sports, spring] = albums.filter((album) => album.class === one) as [Album, Album, Album]
    /** An example by the class teacher. */
    function post(album: Album, text: string, time: dayjs.Dayjs, media: NewMedium[], year = calendar.year) {
      const created_at = time.format('YYYY-MM-DD HH:mm:ss')
      add(
        { class: one, year_id: year.id, album, teacher: one.teacher, text, students: [], created_at },
        media,
      )
    }
    const ago = (hours: number) => dayjs().subtract(hours, 'hour')
    texts.slice(0, 4).forEach((text, i) => {
      // The first post has four pictures, the fourth just one; they lie 3, 70, 137 and 204 hours
      // back.
      const media = [0, 1, 2, 3].slice(i).map(picture)
      post(daily, text, ago(3 + i * 67), media)
    })
    // Only the first classes have a long past.
    if (one.id > 403) continue
    const yesterday = (hour: number) => dayjs().subtract(1, 'day').startOf('day').hour(hour)
    // Eight media, two more than `LISTED`, so lists show a `conceal_count` of 2.
    post(sports, '运动会精彩瞬间，八张照片和视频都在这里。', yesterday(16), [
      ...[0, 1, 2, 3].map(picture),
      movie(scenes[4]!),
      picture(5),
      picture(6),
      picture(7),
    ])
    // With the post at 16:00 this makes four in one day, enough for `feed` to hold some back. The
    // empty cover covers the case of a video without one.
    for (const hour of [15, 14, 10])
      post(sports, texts[hour % 6]!, yesterday(hour), [picture(hour), movie('')])
    for (let i = 0; i < 26; i++) post(daily, texts[i % 6]!, ago(100 + i * 40), [picture(i), picture(i + 1)])
    // April of the year in which the present school year begins still belongs to the school year
    // before, hence `calendar.years[1]`. If the present one is 2026-2027, these are 12, 19 and 26
    // April 2026.
    const lastSpring = dayjs(`${calendar.year.begins}-04-12 15:20:00`)
    for (let i = 0; i < 3; i++)
      post(
        spring,
        '春游的路上，大家唱了一路的歌。',
        lastSpring.add(i, 'week'),
        [picture(i + 2)],
        calendar.years[1],
      )
  }

  // Sorts in place, so callers pass a filtered copy. Posts of the same second are ordered by id,
  // the later one first.
  const newestFirst = (posts: ClassPost[]) =>
    posts.sort((a, b) => b.created_at.localeCompare(a.created_at) || b.id - a.id)
  const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss')
  const dayOf = ({ created_at }: ClassPost) => created_at.slice(0, 10)
  // Comparing times as text works because they share one zero-padded format.
  const inClass = (classId: unknown) =>
    newestFirst(all.filter((post) => same(post.class.id, classId) && post.created_at <= now()))
  const pictures = (posts: ClassPost[]) =>
    posts.flatMap(({ media }) => media).filter(({ type }) => type === 1)
  // `is_exists` is 1 for a kept medium and 2 for another; without `isKept` the field is absent
  // altogether.
  const mediaFor = ({ media }: ClassPost, { isKept }: Reader) =>
    media.map((medium) => ({ ...medium, ...(isKept && { is_exists: isKept(medium) ? 1 : 2 }) }))
  // The author may delete a post, and so may the class teacher of its class.
  const mayDelete = (post: ClassPost, person: Staff) =>
    post.teacher === person || post.class.teacher === person

  return {
    all,
    inClass,
    pictures,
    // Searches the posts of all classes, so a caller that must stay within one class has to check
    // that itself, as `collect` in the child albums does.
    medium: (id: unknown) => all.flatMap(({ media }) => media).find((one) => same(one.id, id)),
    find: (id: unknown) => all.find((post) => same(post.id, id)),

    /** The two newest posts of each day; the second one tells when there are more. */
    feed(classId: unknown, yearId: unknown) {
      const posts = inClass(classId).filter(({ year_id }) => same(year_id, yearId))
      return posts.flatMap((post) => {
        // `posts` is sorted, so the place within the day counts from its newest post. With four
        // posts at 16:00, 15:00, 14:00 and 10:00, the first gets type 1, the second type 2 and the
        // others are left out. With just two, both get type 1.
        const ofDay = posts.filter((other) => dayOf(other) === dayOf(post))
        const place = ofDay.indexOf(post)
        return place < 2 ? [{ post, type: place === 1 && ofDay.length > 2 ? 2 : 1 }] : []
      })
    },
    ofDay: (day: unknown, classId: unknown, yearId: unknown) =>
      inClass(classId).filter((post) => dayOf(post) === day && same(post.year_id, yearId)),
    ofAlbum: (albumId: unknown, classId: unknown) =>
      inClass(classId).filter(({ album }) => same(album.id, albumId)),

    albums: (classId: unknown) =>
      albums
        .filter((album) => same(album.class.id, classId))
        .map((album) => {
          // The newest picture serves as the album's cover. `num` counts pictures, not posts, and
          // leaves out videos.
          const inAlbum = pictures(inClass(classId).filter((post) => post.album === album))
          return {
            id: album.id,
            name: album.name,
            remark: album.remark,
            img: inAlbum[0]?.img ?? '',
            num: inAlbum.length,
          }
        }),

    mediaFor,

    /** A post as lists show it. */
    shown(post: ClassPost, { staff, isKept }: Reader, type = 1) {
      return {
        class_data_id: post.id,
        type,
        teacher_name: post.teacher.name,
        teacher_title: `${post.teacher.name}老师上传于${post.album.name}`,
        created_at: post.created_at.slice(0, 16),
        created_ats: dayOf(post),
        name: post.text,
        url: mediaFor(post, { isKept }).slice(0, LISTED),
        conceal_count: Math.max(0, post.media.length - LISTED),
        delete_out: staff && mayDelete(post, staff) ? 1 : 0,
      }
    },

    publish(person: Staff, params: Params) {
      // Looks among the person's own classes alone, so leading or teaching a class is what permits
      // posting to it.
      const one = classes.of(person).find(({ id }) => same(id, params.class_id))
      const year = calendar.years.find(({ id }) => same(id, params.year_id))
      if (!one) throw new Refusal('请选择自己任教的班级')
      if (!year) throw new Refusal('请选择学年')
      if (!String(params.name ?? '').trim()) throw new Refusal('请填写内容信息')
      // Pictures go before videos whatever order they were chosen in, so a long post hides its
      // videos first in lists.
      const media = [
        ...((params.class_img ?? []) as Params[]).map(({ url }) => ({
          type: 1 as const,
          img: url,
          cover_img: '',
        })),
        ...((params.class_video ?? []) as Params[]).map(({ url, cover_img }) => ({
          type: 2 as const,
          img: url,
          cover_img: cover_img ?? '',
        })),
      ]
      if (media.some(({ img }) => !files.has(img))) throw new Refusal('照片或视频未上传成功')
      // Ids are compared as text. Students of other classes are dropped without a refusal, and an
      // unknown album falls back to the class's first one.
      const named = list(params.student_id)
      const ofClass = albums.filter((album) => album.class === one)
      const post = {
        class: one,
        year_id: year.id,
        album: ofClass.find(({ id }) => same(id, params.class_classify_id)) ?? ofClass[0]!,
        teacher: person,
        text: String(params.name),
        students: students.inClass(one.id).filter(({ id }) => named.includes(String(id))),
        created_at: now(),
      }
      add(post, media)
    },
    remove(person: Staff, ids: unknown) {
      const posts = list(ids).map((id) => all.find((post) => same(post.id, id)))
      // Both checks run over the whole selection before the first post goes, so a refusal leaves
      // the list untouched.
      if (!posts.length || posts.some((post) => !post)) throw new Refusal('动态不存在或已删除')
      if (posts.some((post) => !mayDelete(post!, person))) throw new Refusal('只能删除自己发布的动态')
      for (const post of posts) all.splice(all.indexOf(post!), 1)
    },
  }
}

const scene = (hue: number, number: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240"><rect width="240" height="240" fill="hsl(${hue} 75% 88%)"/>` +
  `<circle cx="${50 + number * 18}" cy="62" r="24" fill="#fbc748"/><path d="M0 190l70-80 52 56 40-36 78 76v34H0z" fill="hsl(${hue} 55% 66%)"/>` +
  `<path d="M0 214h240v26H0z" fill="hsl(${hue} 50% 52%)"/></svg>`
