import { Keyboard, shortcutOf } from './keyboard.js'
import { Turning } from './turning.js'

const canvas = document.getElementById('canvas')
const covered = getComputedStyle(document.getElementById('covered'))
const loading = document.getElementById('loading')
const progress = document.querySelector('progress')

// --- What the client is told

const named = (name) => document.querySelector(`meta[name=${name}]`).content
const addressIn = (name) => named(name).replace(/[^/]$/, '$&/')

// What the address says: links bring languages and rewards. Nothing of a player comes this way, or a link could make a
// visitor play, and pay, in somebody else's account, or give his own another's mail address.
function takeAddress() {
  const known = ['lang', 'rewardLinkId', 'origin', 'client', 'v']
  const parameters = Object.fromEntries([...new URLSearchParams(location.search)].filter(([name]) => known.includes(name)))
  if (location.search || location.hash) history.replaceState(null, '', location.pathname)
  return parameters
}

// What the page around the game answers, if its site is named in index.html: its player's session and language.
async function askPageAround() {
  const hosts = named('hosts').match(/\S+/g) ?? []
  if (window === parent || !hosts.length) return {}
  const answer = new Promise((take) => {
    addEventListener('message', ({ source, origin, data }) => {
      if (source === parent && hosts.includes(origin) && data?.pinochle) take(data.pinochle)
    })
    setTimeout(take, 5000, {}) // a strange page, which knows no answer
  })
  const asking = setInterval(() => parent.postMessage('pinochle', '*'), 200) // it may not listen yet
  const parameters = await answer
  clearInterval(asking)
  const [{ type }] = performance.getEntriesByType('navigation')
  if (type === 'reload') delete parameters.rewardLinkId // it comes only once
  return parameters
}

const launch = Promise.all([takeAddress(), askPageAround()])

const agent = navigator.userAgent
const [, browser = 'unknown', browserVersion = 'unknown'] =
  ['Edg', 'OPR', 'Firefox', 'Chrome', 'Version'].map((name) => agent.match(`(${name})/([\\d.]+)`)).find(Boolean) ?? []
const browserNames = { Edg: 'EDGE', OPR: 'OPERA', Firefox: 'FIREFOX', Chrome: 'CHROME', Version: 'SAFARI' }

const settings = {
  service: addressIn('service') || new URL('.', location.href).href.split(/[?#]/)[0],
  assets: addressIn('assets'),
  replaySalt: named('replay-salt'),
  clientSecret: named('client-secret'),
  voucherKey: named('voucher-key'),
  shareDialog: named('share-dialog'),
  canvas: named('canvas'),
  appId: named('app-id'),
  deviceLanguages: navigator.languages.join(),
  // Some phones claim that a finger can hover, and Firefox takes Windows laptops with a touch screen for tablets.
  isMobile: matchMedia('(pointer: coarse)').matches && !/Windows.*Firefox/.test(agent),
  canVibrate: 'vibrate' in navigator && matchMedia('(pointer: coarse)').matches, // desktops have the function, but nothing happens
  system: agent.match(/\(([^)]*)\)/)?.[1] ?? 'unknown',
  browser: browserNames[browser] ?? 'UNKNOWN',
  browserVersion,
  seed: Math.floor(Math.random() * 2 ** 32),
  processors: navigator.hardwareConcurrency ?? 0,
  memory: navigator.deviceMemory ?? 0, // in GB
  hasCommandKey: /Mac/.test(agent),
}

// --- Loading

let loaded = 0
const files = { 'pinochle.wasm.gz': 0, 'assets.tar.gz': 0 }

// Compressed by us, as not every server does it.
async function unpack(name) {
  const response = await fetch(name)
  if (!response.ok) throw Object.assign(new Error(`${name}: ${response.status}`), { isMissing: response.status === 404 })
  files[name] = Number(response.headers.get('Content-Length'))
  const count = new TransformStream({
    transform(chunk, out) {
      loaded += chunk.length
      const total = Object.values(files).reduce((sum, size) => sum + size)
      if (total) progress.value = Math.min(loaded / total, 1)
      out.enqueue(chunk)
    },
  })
  return response.body.pipeThrough(count).pipeThrough(new DecompressionStream('gzip'))
}

const load = async (name) => new Uint8Array(await new Response(await unpack(name)).arrayBuffer())

// The part of the client that the compiler writes in the page's language: makes the function loadClient.
async function loadScript(name) {
  globalThis.WebGLRenderingContext ??= class {} // it asks for it also where WebGL is off, and Safari has none then
  const script = document.createElement('script')
  script.src = URL.createObjectURL(new Blob([await load(name)], { type: 'text/javascript' }))
  await new Promise((done, fail) => {
    Object.assign(script, { onload: done, onerror: fail })
    document.head.append(script)
  })
}

// Puts the files of a tar archive where the client finds them.
function extract(FS, archive) {
  const text = (from, size) => String.fromCharCode(...archive.subarray(from, archive.indexOf(0, from))).slice(0, size)
  for (let at = 0; at + 512 <= archive.length && archive[at];) {
    const path = '/' + text(at, 100), size = parseInt(text(at + 124, 12), 8)
    if (path.endsWith('/')) FS.mkdirTree(path)
    else Object.assign(FS.create(path), { contents: archive.subarray(at + 512, at + 512 + size), usedBytes: size })
    at += 512 + Math.ceil(size / 512) * 512
  }
}

// --- Running

// The whole page, or the text field for the keyboard would be left out. Browsers take a moment, and may refuse.
const fullScreen = {
  asked: null,
  isOn() { return this.asked ?? !!document.fullscreenElement },
  async set(isFull) {
    this.asked = isFull
    try {
      await (isFull ? document.documentElement.requestFullscreen() : document.exitFullscreen())
    } catch (error) {
      console.warn(error)
    }
    this.asked = null
  },
}
// To the client's window that is one more change of size.
addEventListener('fullscreenchange', (event) => event.stopPropagation(), true)

// Other people's scripts, for names and messages: loaded when a text first shows one, 256 characters at once.
const fontsAsked = new Set()
async function loadFont(client, character) {
  const block = (character >> 8).toString(16)
  if (fontsAsked.has(block)) return
  fontsAsked.add(block)
  for (let pause = 5; ; pause *= 2) {
    try {
      extract(client.FS, await load(`font-${block}.tar.gz`))
      return client._page_on_fonts()
    } catch (error) {
      if (error.isMissing) return // no font knows them
      console.warn(error)
      await new Promise((done) => setTimeout(done, pause * 1000))
    }
  }
}

function run(client) {
  const pixels = () => canvas.width / (canvas.clientWidth || 1)
  const sides = ['paddingLeft', 'paddingBottom', 'paddingRight', 'paddingTop']
  client.coveredBy = (side) => parseFloat(covered[sides[side]]) * pixels()
  const tell = (hear) => (text, ...more) => {
    const place = client.stringToNewUTF8(text)
    hear(place, ...more)
    client._free(place)
  }
  client.keyboard = new Keyboard(document.getElementById('keyboard'), canvas, settings.isMobile,
    { write: tell(client._page_on_written), paste: tell(client._page_on_paste) })
  client.fullScreen = fullScreen
  client.loadFont = (character) => loadFont(client, character)
  globalThis.client = client // for tests and the console
  if (!client._page_start()) throw new Error('the client does not start')
  loading.hidden = true
  if (settings.isMobile) client.turning = new Turning((isOurs) => client._page_on_turning(isOurs))

  let isRunning = true
  const step = () => {
    client.keyboard.tell()
    if (isRunning && !(isRunning = client._page_frame()))
      say('Das Spiel ist beendet. Lade die Seite neu, um wieder zu spielen.', 'The game has ended. Reload the page to play again.')
  }
  let sharpness = devicePixelRatio
  const draw = () => {
    if (sharpness !== devicePixelRatio) { // on another screen the page keeps its size, and browsers tell of nothing else
      sharpness = devicePixelRatio
      dispatchEvent(new UIEvent('resize'))
    }
    step()
    if (isRunning) requestAnimationFrame(draw)
  }
  requestAnimationFrame(draw)
  requestAnimationFrame(() => performance.mark('first picture'))
  // A page that is not seen gets no frames and slow timers, but the table goes on: a worker keeps its time.
  const timer = new Worker(URL.createObjectURL(new Blob(['setInterval(postMessage, 100, 0)'])))
  timer.onmessage = () => document.hidden && step()
  const stayAwake = () => navigator.wakeLock?.request('screen').catch(console.warn)
  stayAwake()
  for (const event of ['touchend', 'mousedown', 'keydown']) addEventListener(event, stayAwake, { once: true }) // sooner, some phones refuse
  document.addEventListener('visibilitychange', () => {
    if (!isRunning) return
    if (document.hidden) return client._page_on_leave()
    stayAwake() // browsers forget it meanwhile
    client._page_on_return()
  })
  // Browsers take the graphics card and the connections from pages that nobody sees, or that were left: once he is back, the
  // client starts anew, and has its seat back.
  const startAnew = () => {
    const reload = () => !document.hidden && isRunning && location.reload()
    document.addEventListener('visibilitychange', reload)
    reload()
  }
  canvas.addEventListener('webglcontextlost', startAnew)
  document.addEventListener('resume', startAnew)
  addEventListener('pageshow', ({ persisted }) => persisted && startAnew())
  canvas.addEventListener('mousedown', () => focus()) // or the keys would stay with a page that embeds the game
  // A press that opens another page, or the player's files, is let go there: unheard, it would swallow the next one.
  addEventListener('blur', () => document.dispatchEvent(new MouseEvent('mouseup')))
  // Some browsers show the keyboard, open pages and take what is copied only while they tell of a press: no frame later.
  for (const event of ['touchend', 'mousedown', 'mouseup']) canvas.addEventListener(event, step)
  addEventListener('keydown', step)
  // Sounds from before the first press wait for it, and phones count only the end of a touch.
  for (const event of ['touchend', 'mousedown', 'keydown']) addEventListener(event, () => client.audio?.resume().catch(console.warn))
  addEventListener('touchcancel', () => client._page_on_touch_cancel(), true) // the way back from the edge, or home, presses nothing
  canvas.addEventListener('contextmenu', (event) => event.preventDefault()) // text fields have the game's own
  keepBrowserKeys()
  takeBackKey(client)
}

// Keys by which the browser loads the page anew, zooms, searches or goes back stay with it.
function keepBrowserKeys() {
  const editing = /^(Control|Meta|Shift|[acvxyz]|Backspace|Delete|Enter|Home|End|Arrow.*)$/i // are the game's also with Control
  const isBrowsers = (event) => {
    const { key, ctrlKey, metaKey, altKey } = event, isEditing = editing.test(shortcutOf(event))
    if (/^F\d/.test(key)) return true
    if (settings.hasCommandKey) return metaKey && !isEditing
    return altKey ? !ctrlKey && /^Arrow(Left|Right)$/.test(key) : ctrlKey && !isEditing
  }
  for (const kind of ['keydown', 'keypress', 'keyup'])
    addEventListener(kind, (event) => isBrowsers(event) && event.stopPropagation(), true)
}

// The back key of phones, browsers and mice goes back in the game, and leaves the page only from where there is nothing before.
// Some browsers pass over what no press has led to: each press provides for several steps. Others do so in one step.
function takeBackKey(client) {
  let left = history.state ?? 0, isLeaving = false
  const provide = () => {
    while (left < 5) history.pushState(++left, '')
  }
  for (const event of ['touchend', 'mousedown']) canvas.addEventListener(event, provide)
  addEventListener('popstate', ({ state }) => {
    const isBack = state < left
    left = state ?? 0
    if (!isBack) return
    if (!isLeaving && client._page_back()) return left || provide()
    isLeaving = left > 0
    history.go(-left || -1)
  })
}

try {
  const assets = load('assets.tar.gz')
  const program = unpack('pinochle.wasm.gz')
  await loadScript('pinochle.js.gz')
  const client = await loadClient({
    canvas,
    settings,
    instantiateWasm(imports, receive) {
      const type = { headers: { 'Content-Type': 'application/wasm' } }
      program.then((stream) => WebAssembly.instantiateStreaming(new Response(stream, type), imports))
        .then(({ instance, module }) => receive(instance, module))
        .catch(fail)
      return {}
    },
  })
  extract(client.FS, await assets)
  client.FS.writeFile('/assets/revision.txt', named('revision'))
  settings.launch = JSON.stringify(Object.assign({}, ...await launch))
  run(client)
} catch (error) {
  fail(error)
}
