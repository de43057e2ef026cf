/*
 * Follows a search from the input page through the results to the pages they open, and back again.
 * The tests share the stored search history and the results page, which also takes its word from
 * the address. The last table checks plainText alone, without opening the app.
 */
import { expect, test, vi } from 'vitest'
import { pressBack } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { plainText } from '@/pages/index/search/plainText'
import {
  arrive,
  fireEvent,
  openApp,
  openPaths,
  page,
  path,
  school,
  sees,
  seesNot,
  tap,
  type,
} from '../support/app'
import { head, teacher } from '../support/people'

const results = '/pages/index/searchDtail'

async function search(text: string) {
  await type('搜索', text)
  // The key is given as keyCode and charCode too, for handlers that read those instead of key.
  fireEvent.keyPress(page().getByPlaceholderText('搜索'), { key: 'Enter', keyCode: 13, charCode: 13 })
}

test('one search finds functions, notices of groups and messages, and leads home from each', async () => {
  const odd = '50% & "请假"'
  await openApp('/pages/index/search', { as: head })
  await search('')
  await sees('请输入关键词')
  await search(odd)
  await arrive(results)
  await sees('没有找到相关结果')
  expect(school.sent('/system/systemSearch/search')[0]!.params).toMatchObject({ name: odd, school_id: 86 })

  await search('请假')
  await tap('请假列表')
  await arrive('/pages/leave/list')
  await pressBack()
  await arrive(results)
  await tap('田小豆的学生请假申请待您审批')
  await arrive('/pages/workflow/index')
  await pressBack()

  await arrive(results)
  await tap('语文教研群')
  await arrive('/pages/index/searchGroupDtailRecord')
  // Search, results and group records took each other's place, so just one page is on the stack.
  expect(openPaths()).toHaveLength(1)
  await tap(/需要请假的老师/)
  await arrive('/pages/index/groupDetail')
  await sees(/需要请假的老师/)
  await tap('返回')
  await arrive('/pages/index/searchGroupDtailRecord')
  await tap('取消')
  await arrive(results)
  await tap('取消')
  await arrive('/pages/index/index')

  // The latest search stands first, and the empty one has left no entry.
  expect(storage.get('searchHistoty')).toEqual([{ name: '请假' }, { name: odd }])
  await tap(/想搜什么就搜一搜/)
  await tap(odd)
  await arrive(results)
  await pressBack()
  await tap('清空历史搜索')
  await tap('确定')
  await seesNot(odd)
  expect(storage.get('searchHistoty')).toBeUndefined()
})

test('a colleague opens a moment after the tap, unless the user has gone elsewhere', async () => {
  await openApp(`${results}?name=叶`, { as: teacher })
  await sees('叶望舒-语文组')
  await seesNot('13900000106')
  // Only timeouts are faked, so the delay after the tap can be stepped through: at 900 ms the
  // results still show.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  try {
    await fireEvent.click(page().getByText('叶望舒-语文组'))
    await vi.advanceTimersByTimeAsync(900)
    expect(path()).toBe(results)
    // This second tap comes before the colleague's page has opened. Two seconds later the list of
    // more records is there, and the stack of two shows that the colleague was not opened as well.
    await fireEvent.click(page().getAllByText('更多记录')[0]!)
    await vi.advanceTimersByTimeAsync(2000)
  } finally {
    vi.useRealTimers()
  }
  await arrive('/pages/index/searchTongXunDtail')
  expect(openPaths()).toHaveLength(2)
  await tap('叶青禾-食堂')
  await arrive('/pages/telBook/info')
})

test.each([
  ['<p>周三 下午&nbsp;3:00</p>\n<P class="a">集体\u3000备课</P>', '周三下午3:00集体备课'],
  ['5 &lt; 6 &amp;&amp; &lt;b&gt;', '5<6&&<b>'],
  ['<p> &nbsp;</p>', ''],
  [null, ''],
])('the text of the notice %j is %j', (html, text) => expect(plainText(html)).toBe(text))
