/*
 * Mounts the rich text component with texts from a service and checks what is left in the page: no
 * scripts, web links only, named pictures, and at most one signature.
 */
import { createApp, h } from 'vue'
import { expect, it, vi } from 'vitest'
import RichText from '@/components/rich-text/rich-text.vue'
import { waitFor } from '../support/app'

async function shown(html: string, signature?: string) {
  const place = document.body.appendChild(document.createElement('div'))
  // The word in front shows when the text has been rendered, even if nothing of html remains.
  createApp(() => h(RichText, { html: `正文${html}`, signature })).mount(place)
  await waitFor(() => expect(place.textContent).toContain('正文'))
  return place.querySelector('.rich-text')!
}

it('runs nothing that comes with a text, and opens web links only', async () => {
  const text = await shown(
    `<script>alert(1)</script><img src="x" onerror="alert(2)"><iframe srcdoc="a"></iframe><style>p{}</style>
     <svg><a xlink:href="https://example.com/d"><text>d</text></a></svg><math href="https://example.com/e">e</math>
     <a href="javascript:alert(3)">a</a><a href="tel:110">b</a><a href="https://example.com/c">c</a>`,
  )
  expect(text.querySelector('script, iframe, style, [onerror]')).toBeNull()
  // Five elements would match if svg and math were kept. Three remain, so both are gone, along
  // with the link inside the svg.
  const links = [...text.querySelectorAll('a, svg, math')]
  // The javascript: and tel: links keep their text but lose their address.
  expect(links.map((link) => [link.getAttribute('href'), link.getAttribute('target')])).toEqual([
    [null, null],
    [null, null],
    ['https://example.com/c', '_blank'],
  ])
})

it.each([[null], [[]], [{}]])('a service that writes %j for no text shows none', (html) => {
  // Vue warns about a prop of the wrong type, which is expected here.
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const place = document.createElement('div')
  createApp(() => h(RichText, { html: html as null })).mount(place)
  expect(place.textContent).toBe('')
})

it('names the pictures of a text that have no name of their own', async () => {
  // A missing alt gets a general name, but an empty one stays, since it marks a picture as
  // decoration.
  const text = await shown('<img src="a.png"><img src="b.png" alt="运动会"><img src="c.png" alt="">')
  expect([...text.querySelectorAll('img')].map(({ alt }) => alt)).toEqual(['图片', '运动会', ''])
})

it('places the signature once, as the address of a picture', async () => {
  // The quote and the bracket would end the attribute and start a script if the address were
  // pasted into the markup as it is.
  const address = 'https://example.com/a.png?"><script>alert(1)</script>'
  const text = await shown('<p>签字：{sign_name}，{sign_name}</p>', address)
  expect(text.querySelectorAll('#sign_name img')).toHaveLength(1)
  expect(text.querySelector('#sign_name img')!.getAttribute('src')).toBe(address)
  expect(text.querySelector('script')).toBeNull()
  // Only one placeholder is replaced; the other stays in the text as written.
  expect(text.textContent).toContain('{sign_name}')
})
