// What the client asks of the browser; Bridge.h declares it for C++. Answers come through the page_on... functions.
mergeInto(LibraryManager.library, {
  // --- Web requests

  $transfers: {},
  $giveBytes: function (bytes, take) {
    const place = _malloc(bytes.length + 1)
    HEAPU8.set(bytes, place)
    take(place, bytes.length)
    _free(place)
  },

  page_request_begin__deps: ['$transfers'],
  page_request_begin: function (id, isMultipart) {
    transfers[id] = { form: isMultipart ? new FormData() : new URLSearchParams(), abort: new AbortController() }
  },
  page_request_field__deps: ['$transfers'],
  page_request_field: function (id, name, value) {
    transfers[id].form.append(UTF8ToString(name), UTF8ToString(value))
  },
  page_request_file__deps: ['$transfers'],
  page_request_file: function (id, field, name, type, data, size) {
    const content = new Blob([HEAPU8.slice(data, data + size)], { type: UTF8ToString(type) })
    transfers[id].form.append(UTF8ToString(field), content, UTF8ToString(name))
  },
  page_request_send__deps: ['$transfers', '$giveBytes'],
  page_request_send: function (id, url, isPost, maxSize, longestSilence) {
    const { form, abort } = transfers[id]
    let silence
    const listen = () => {
      clearTimeout(silence)
      silence = setTimeout(() => abort.abort(), longestSilence * 1000)
    }
    // Browsers take six at a time: what the player has pressed does not wait for the faces of a list.
    const options = { signal: abort.signal, credentials: 'omit', referrerPolicy: 'no-referrer', priority: isPost ? 'high' : 'low' }
    if (isPost) Object.assign(options, { method: 'POST', body: form })
    const load = async () => {
      listen()
      const response = await fetch(UTF8ToString(url), options)
      const total = Number(response.headers.get('Content-Length')), parts = []
      let size = 0
      const reader = response.body.getReader()
      for (;;) {
        const { done, value } = await reader.read()
        if (done) break
        listen()
        size += value.length
        if (size > maxSize) {
          abort.abort()
          return { status: 0, isTooLarge: true, bytes: [] }
        }
        parts.push(value)
        _page_on_progress(id, total ? Math.min(size / total, 1) : 1)
      }
      const bytes = new Uint8Array(size)
      let at = 0
      for (const part of parts) bytes.set(part, at), at += part.length
      return { status: response.status, bytes }
    }
    load().catch(() => ({ status: 0, bytes: [] })).then(({ status, isTooLarge, bytes }) => {
      clearTimeout(silence)
      if (!transfers[id]) return
      delete transfers[id]
      giveBytes(bytes, (data, length) => _page_on_answer(id, status, isTooLarge ? 1 : 0, data, length))
    })
  },
  page_request_abort__deps: ['$transfers'],
  page_request_abort: function (id) {
    if (transfers[id]) transfers[id].abort.abort()
    delete transfers[id]
  },

  // --- Sockets

  $sockets: {},
  page_socket_open__deps: ['$sockets', '$giveBytes'],
  page_socket_open: function (id, address) {
    const tell = (kind, bytes) => sockets[id] && giveBytes(bytes, (data, size) => _page_on_socket(id, kind, data, size))
    const end = () => (tell(2, []), delete sockets[id])
    try {
      const socket = sockets[id] = new WebSocket(UTF8ToString(address))
      socket.binaryType = 'arraybuffer'
      socket.onopen = () => tell(0, [])
      socket.onmessage = ({ data }) => data instanceof ArrayBuffer && tell(1, new Uint8Array(data))
      socket.onclose = end
    } catch (error) { // refused by the browser, as when an encrypted page asks for less
      sockets[id] = {}
      setTimeout(end)
    }
  },
  page_socket_send__deps: ['$sockets'],
  page_socket_send: function (id, data, size) {
    if (sockets[id] && sockets[id].readyState === 1) sockets[id].send(HEAPU8.slice(data, data + size))
  },
  page_socket_close__deps: ['$sockets'],
  page_socket_close: function (id) {
    const socket = sockets[id]
    delete sockets[id]
    if (socket && socket.close) socket.close()
  },

  // --- Sounds

  $sounds: { recordings: {}, voices: {} },
  page_sound_load__deps: ['$sounds'],
  page_sound_load: function (name, file, size) {
    try {
      Module.audio = Module.audio ?? new AudioContext()
    } catch (error) { // the browser has none, or gives it to no page
      return
    }
    const title = UTF8ToString(name), recording = Module.audio.decodeAudioData(HEAPU8.slice(file, file + size).buffer)
    recording.catch((error) => console.warn(title, error))
    sounds.recordings[title] = recording
  },
  // Browsers are silent before the first press: page.js lets them begin. Of one sound four at once are enough, more only get louder.
  page_sound_start__deps: ['$sounds'],
  page_sound_start: function (id, name, volume, loops) {
    const recording = sounds.recordings[UTF8ToString(name)], context = Module.audio
    if (!recording || Object.values(sounds.voices).filter((voice) => voice.recording === recording).length >= 4) return
    const gain = new GainNode(context, { gain: volume }), source = new AudioBufferSourceNode(context, { loop: !!loops })
    source.connect(gain).connect(context.destination)
    sounds.voices[id] = { recording, gain, source }
    const end = () => delete sounds.voices[id], begin = performance.now()
    source.onended = end
    // What had to wait for the first press would burst out with it.
    const mayPlay = context.state === 'running' || context.resume().then(() => loops || performance.now() - begin < 500)
    Promise.all([recording, mayPlay]).then(([buffer, mayPlay]) => {
      if (!mayPlay) end()
      if (!sounds.voices[id]) return
      source.buffer = buffer
      source.start()
    }).catch(end)
  },
  page_sound_volume__deps: ['$sounds'],
  page_sound_volume: function (id, volume) {
    if (sounds.voices[id]) sounds.voices[id].gain.gain.value = volume
  },
  page_sound_stop__deps: ['$sounds'],
  page_sound_stop: function (id) {
    const voice = sounds.voices[id]
    if (!voice) return
    delete sounds.voices[id]
    if (!voice.source.buffer) return
    voice.gain.gain.setTargetAtTime(0, Module.audio.currentTime, 0.01) // cut off at once it would click
    voice.source.stop(Module.audio.currentTime + 0.05)
  },
  page_sound_plays__deps: ['$sounds'],
  page_sound_plays: function (id) {
    return id in sounds.voices
  },
  page_vibrate: function () {
    if (navigator.vibrate) navigator.vibrate(200) // iPhones can't, but their player may have chosen it elsewhere
  },

  // --- What outlasts the page

  page_stored__deps: ['$stringToNewUTF8'],
  page_stored: function (key) {
    try {
      const value = localStorage.getItem(UTF8ToString(key))
      return value === null ? 0 : stringToNewUTF8(value)
    } catch (error) { // the player lets pages store nothing
      return 0
    }
  },
  page_store: function (key, value) {
    try {
      localStorage.setItem(UTF8ToString(key), UTF8ToString(value))
      return 1
    } catch (error) {
      return 0
    }
  },

  // --- Keyboard, clipboard and files; keyboard.js

  page_place_keyboard: function (x, y, width, height) {
    Module.keyboard.place = { x, y, width, height }
  },
  page_show_keyboard: function (kind) {
    Module.keyboard.show(UTF8ToString(kind))
  },
  page_hide_keyboard: function () {
    Module.keyboard.hide()
  },
  page_write: function (text, start, end) {
    Module.keyboard.follow(UTF8ToString(text), start, end)
  },
  page_copy: function (text) {
    Module.keyboard.copy(UTF8ToString(text))
  },
  page_paste: function () {
    Module.keyboard.paste()
  },

  page_share: function (name, data, size, message, subject) {
    const file = new File([HEAPU8.slice(data, data + size)], UTF8ToString(name), { type: 'image/jpeg' })
    const text = UTF8ToString(message)
    const save = () => {
      const link = document.createElement('a')
      link.href = URL.createObjectURL(file)
      link.download = file.name
      link.click()
      setTimeout(() => URL.revokeObjectURL(link.href), 60000)
      return false
    }
    const shared = { files: [file], text, title: UTF8ToString(subject) }
    if (!Module.settings.isMobile || !navigator.canShare || !navigator.canShare(shared)) return save()
    navigator.share(shared).catch((error) => {
      if (error.name === 'AbortError') return // he may change his mind
      save()
      Module.keyboard.copy(text)
    })
    return true
  },

  // Unpacked by the client, a photo would hold up the game for seconds, or fill a phone's memory: the browser makes it smaller
  // beside the frames. What it cannot read stays as it is.
  $shrinkPhoto: async function (file) {
    const photo = new Image()
    photo.src = URL.createObjectURL(file)
    await photo.decode().finally(() => URL.revokeObjectURL(photo.src))
    const scale = 1280 / Math.max(photo.naturalWidth, photo.naturalHeight) // no picture is used any larger
    if (scale >= 1) return file
    const canvas = document.createElement('canvas'), paper = canvas.getContext('2d')
    canvas.width = photo.naturalWidth * scale
    canvas.height = photo.naturalHeight * scale
    paper.imageSmoothingQuality = 'high'
    paper.drawImage(photo, 0, 0, canvas.width, canvas.height)
    return new Promise((done) => canvas.toBlob((smaller) => done(smaller ?? file), file.type, 0.95))
  },

  // One of the player's pictures. Nothing comes when he changes his mind.
  page_choose_file__deps: ['$giveBytes', '$shrinkPhoto'],
  page_choose_file: function () {
    const input = Module.fileInput = document.createElement('input') // kept, or it may be gone before he has chosen
    input.type = 'file'
    input.accept = 'image/png,image/jpeg'
    input.onchange = async () => {
      const [file] = input.files
      if (!file) return
      const picture = await shrinkPhoto(file).catch(() => file)
      // One that cannot be read, such as from a cloud that is out of reach, or is a film, is no picture: the player hears it.
      const content = picture.size < 2 ** 28 ? await picture.arrayBuffer().catch(() => []) : []
      giveBytes(new Uint8Array(content), (data, size) => _page_on_file(data, size))
    }
    input.click()
  },

  // --- The page

  page_setting__deps: ['$stringToNewUTF8', '$dynCall', '$autoResumeAudioContext'], // SDL forgets to name the others
  page_setting: function (name) {
    return stringToNewUTF8(String(Module.settings[UTF8ToString(name)]))
  },
  page_trace__deps: ['$stringToNewUTF8'],
  page_trace: function () {
    return stringToNewUTF8((new Error().stack.match(/0x[0-9a-f]+/g) || []).slice(2).join(' '))
  },
  page_covered: function (edge) {
    return Module.coveredBy(edge)
  },
  page_load_font: function (character) {
    Module.loadFont(character)
  },
  // Other pages learn nothing of this one, and cannot lead it elsewhere.
  page_open: function (address) {
    window.open(UTF8ToString(address), '_blank', 'noreferrer')
  },
  page_fill_screen: function (isFull) {
    Module.fullScreen.set(!!isFull)
  },
  page_fills_screen: function () {
    return Module.fullScreen.isOn()
  },
  page_held: function () {
    return Module.turning.held
  },
  page_may_turn: function () {
    return Module.turning.mayTurn
  },
  page_turn: function (way) {
    Module.turning.turn(way)
  },
})
