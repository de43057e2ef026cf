const html = /* HTML */ `<!doctype html>
  <html lang="zh-CN">
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>批改</title>
    <style>
      body {
        display: flex;
        flex-direction: column;
        height: 100vh;
        margin: 0;
        background: #f5f6f8;
        color: #1f2937;
        font: 15px/1.5 sans-serif;
      }
      header,
      footer {
        display: flex;
        flex: none;
        align-items: center;
        justify-content: space-between;
        gap: 8px;
        padding: 8px 12px;
        background: #fff;
      }
      strong {
        overflow-wrap: anywhere;
      }
      main {
        flex: 1;
        min-height: 0;
        overflow: auto;
      }
      canvas {
        display: block;
        width: 100%;
        touch-action: none;
      }
      button {
        min-width: 60px;
        height: 44px;
        border: 1px solid #c5cad3;
        border-radius: 22px;
        background: #fff;
        color: inherit;
        font: inherit;
      }
      button:disabled {
        color: #c5cad3;
      }
      .main {
        flex: 1;
        border: 0;
        background: #1f66e5;
        color: #fff;
      }
    </style>
    <header><strong></strong><span></span></header>
    <main><canvas aria-label="批改区"></canvas></main>
    <footer>
      <button id="before">上一张</button>
      <button id="after">下一张</button>
      <button id="undo">撤销</button>
      <button id="save" class="main">保存</button>
    </footer>
    <script>
      const find = (selector) => document.querySelector(selector)
      const canvas = find('canvas')
      const pen = canvas.getContext('2d')
      const picture = new Image()
      let task = { title: '', fileList: [], currentIndex: 0 }
      let lines = []
      let line
      let answer = () => {}

      addEventListener('message', (event) => {
        if (event.source !== parent) return
        answer = (message) => event.source.postMessage([message], event.origin)
        receiveData(event.data)
      })
      function receiveData(text) {
        const message = JSON.parse(text)
        if (message.type === 'handshake') answer({ type: 'reply' })
        if (message.type !== 'loadData') return
        task = message.data
        show(task.currentIndex)
      }

      function show(index) {
        task.currentIndex = index
        lines = []
        find('strong').textContent = task.title
        find('span').textContent = index + 1 + '/' + task.fileList.length
        find('#before').disabled = !index
        find('#after').disabled = index + 1 >= task.fileList.length
        picture.src = task.fileList[index] || ''
      }
      picture.onload = () => {
        canvas.width = 900
        canvas.height = (900 * picture.naturalHeight) / picture.naturalWidth
        draw()
      }
      function draw() {
        pen.fillStyle = '#fff'
        pen.fillRect(0, 0, canvas.width, canvas.height)
        pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
        Object.assign(pen, { strokeStyle: '#e5322d', lineWidth: 7, lineCap: 'round', lineJoin: 'round' })
        for (const points of lines) {
          pen.beginPath()
          for (const [x, y] of points) pen.lineTo(x, y)
          pen.stroke()
        }
      }

      canvas.onpointerdown = (event) => {
        canvas.setPointerCapture(event.pointerId)
        lines.push((line = []))
        canvas.onpointermove(event)
      }
      canvas.onpointermove = (event) => {
        if (!line) return
        const scale = canvas.width / canvas.clientWidth
        line.push([event.offsetX * scale, event.offsetY * scale])
        draw()
      }
      canvas.onpointerup = canvas.onpointercancel = () => (line = undefined)

      find('#before').onclick = () => show(task.currentIndex - 1)
      find('#after').onclick = () => show(task.currentIndex + 1)
      find('#undo').onclick = () => {
        lines.pop()
        draw()
      }
      find('#save').onclick = () => answer({ type: 'save', data: canvas.toDataURL('image/jpeg', 0.9) })
    </script>
  </html>`

/** The stand-in for the page on which teachers draw; it talks to the app around it in messages. */
export const correctionPage = () =>
  new Response(html, { headers: { 'content-type': 'text/html; charset=utf-8' } })
