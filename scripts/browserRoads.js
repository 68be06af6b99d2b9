// Runs in the page, before the app: walks the roads one after another, as far as each leads.
;(() => {
  const pause = ms => new Promise(done => setTimeout(done, ms))
  /** Waits until something is there. */
  async function until(find, what) {
    for (let tries = 0; tries < 300; tries++) {
      const found = find()
      if (found) return found
      await pause(100)
    }
    throw Error(`${what} didn't come`)
  }
  const top = () => document.querySelector('.page--top')
  const named = text =>
    [...document.querySelectorAll('.page--top button, .tab-bar button, .scanner button')].find(
      one => (one.getAttribute('aria-label') ?? one.textContent).trim() === text && one.checkVisibility(),
    )
  const tap = async text => (await until(() => named(text), text)).click()
  const sees = text => until(() => top()?.textContent.includes(text), text)
  const on = route => until(() => top()?.dataset.route.endsWith(route), route)
  const order = (name, text = '') => fetch(`/line/${name}?${encodeURIComponent(text)}`)
  const cut = (files = '.') => order('cut', files)
  const restore = () => order('cut')
  const open = url => {
    // A tap leads there.
    document.body.click()
    document.querySelector('#app').__vue_app__.config.globalProperties.navTo(url)
  }
  /** A tap may still join a try that began while the line was cut. */
  const again = () =>
    until(() => {
      named('重新加载')?.click()
      return top().querySelector('.page__scroll > :not(.page__wait, .page__note)')
    }, 'the screen')
  const back = async () => {
    history.back()
    await pause(700)
  }

  // The camera holds a code.
  const camera = async () => {
    const code = await (await fetch('/line/code')).json()
    const canvas = document.createElement('canvas')
    canvas.width = canvas.height = code.length * 10
    const pen = canvas.getContext('2d')
    const draw = () =>
      code.forEach((row, y) =>
        row.forEach((dark, x) => {
          pen.fillStyle = dark ? '#000' : '#fff'
          pen.fillRect(x * 10, y * 10, 10, 10)
        }),
      )
    draw()
    setInterval(draw, 100)
    return canvas.captureStream(10)
  }
  Object.defineProperty(navigator, 'mediaDevices', { value: { getUserMedia: camera }, configurable: true })

  const roads = {
    async "the login's next page, whose files were lost"() {
      await cut()
      await tap('忘记密码')
      await sees('页面没有加载成功')
      await restore()
      await again()
      await sees('手机号验证')
      await back()
      await on('user/login')
    },
    async 'a login whose first try got no answer'() {
      const [number, password] = document.querySelectorAll('.page--top form input')
      for (const [field, text] of [
        [number, '100001'],
        [password, 'demo1234'],
      ]) {
        field.value = text
        field.dispatchEvent(new Event('input', { bubbles: true }))
      }
      document.querySelector('.page--top input[type=checkbox]').click()
      await cut()
      await tap('登 录')
      await until(() => document.querySelector('.message'), 'a message')
      await restore()
      await pause(500)
      await tap('登 录')
      // The next road cuts the line: the home tab has to be whole by then.
      await until(() => named('扫一扫'), 'the home tab')
    },
    async 'a screen whose files were lost'() {
      await cut()
      await open('/pages/mine/contact')
      await sees('页面没有加载成功')
      await restore()
      await again()
      await back()
      await on('index/index')
    },
    async 'the scanner, lost as a whole, then without its reader'() {
      await cut()
      await tap('扫一扫')
      await pause(1000)
      await cut('wasm')
      await tap('扫一扫')
      await until(() => named('取消'), 'the scanner')
      await pause(2000)
      await restore()
      await on('user/scanCode')
      await back()
      await on('index/index')
    },
    async 'steps back after links in an embedded page'() {
      for (const links of [0, 1, 2]) {
        await open('/pages/mine/contact')
        await open('/pages/mine/install')
        await open(`/pages/webView/webView?url=${encodeURIComponent(`${location.origin}/line/page`)}`)
        const frame = await until(() => document.querySelector('.page--top iframe'), 'the embedded page')
        await pause(700)
        for (let link = 0; link < links; link++) {
          frame.contentWindow.postMessage('', '*')
          await pause(700)
        }
        const seen = []
        for (let step = 0; step < links + 3; step++) {
          await back()
          seen.push(top().dataset.route.split('/').at(-1))
        }
        const wanted = [...Array(links).fill('webView'), 'install', 'contact', 'index']
        if (`${seen}` !== `${wanted}`) throw Error(`${links} links: ${seen}`)
      }
    },
    async 'the button back after links in an embedded page'() {
      await open('/pages/mine/contact')
      await open(`/pages/webView/webView?url=${encodeURIComponent(`${location.origin}/line/page`)}`)
      const frame = await until(() => document.querySelector('.page--top iframe'), 'the embedded page')
      await pause(700)
      frame.contentWindow.postMessage('', '*')
      await pause(700)
      await tap('返回')
      await pause(1500)
      await on('mine/contact')
      await back()
      await on('index/index')
    },
  }

  addEventListener('DOMContentLoaded', async () => {
    for (const [road, walk] of Object.entries(roads)) {
      await restore()
      const fault = await walk().then(
        () => undefined,
        error =>
          `${error.message}; ${top()?.dataset.route} shows ${top()?.innerText.slice(0, 200).replace(/\s+/g, ' ')}`,
      )
      await order('tell', JSON.stringify({ road, fault }))
    }
    await order('tell', JSON.stringify({ end: '' }))
  })
})()
