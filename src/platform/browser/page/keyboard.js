// Where the keyboard writes Russian or Greek, shortcuts go by the key's place.
export const shortcutOf = ({ key, code }) => /^[^\0-\x7f]$/.test(key) ? code.replace('Key', '') : key

// The page's text fields; one stands behind the one that the client draws, and holds the same text and selection. Phones show
// their keyboard for it, which suggests, corrects and completes by what it finds there, as do dead keys and password managers.
export class Keyboard {
  place = null // of the field that is drawn, in parts of the canvas, from its top
  #field = null
  #known = null // text and selection that the client has, too; none before it has told them
  #room = [innerWidth, innerHeight] // of the page without a phone's keyboard
  #mayBeCovered = false
  #copied = '' // for browsers that do not tell what the clipboard holds

  constructor(fields, canvas, isMobile, client) {
    this.fields = fields
    this.canvas = canvas
    this.client = client
    // Keys that write reach the client by what they change here; only the others are keys to it.
    const isWriting = ({ key, keyCode, ctrlKey, metaKey, altKey }) =>
      keyCode === 229 || ['Dead', 'Process', 'Backspace', 'Delete'].includes(key) ||
      (key.length === 1 && !((ctrlKey || metaKey) && !altKey))
    const isPasting = (event) => (event.ctrlKey || event.metaKey) && shortcutOf(event).toLowerCase() === 'v'
    for (const kind of ['keydown', 'keypress', 'keyup'])
      fields.addEventListener(kind, (event) => (isWriting(event) || isPasting(event)) && event.stopPropagation())
    // Where no keyboard on the screen shows what it corrects, nothing is corrected.
    if (!isMobile) for (const field of fields.querySelectorAll('[data-kind]')) field.spellcheck = false
    if (isMobile) addEventListener('resize', () => this.#keepSize(), true)
    visualViewport.addEventListener('resize', () => { this.#mayBeCovered = true })
    addEventListener('paste', (event) => { this.#copied = event.clipboardData.getData('text') })
  }

  show(kind) {
    this.#field = this.fields.querySelector(`[data-kind=${kind}]`)
    this.#known = null // browsers have their own idea of what is selected now
    this.#move()
    this.#field.focus({ preventScroll: true })
    this.#uncover()
  }

  hide() {
    const field = this.#field
    this.#field = this.#known = null
    if (!field) return
    if (document.activeElement === field) this.canvas.focus({ preventScroll: true })
    field.value = ''
  }

  // Before each frame: the client hears what the player has changed here.
  tell() {
    if (!this.#known || this.#isKnown(this.#held())) return
    this.#known = this.#held()
    const [text, start, end] = this.#known
    this.client.write(text, start, end)
  }

  // After each frame: what he, or the client, has changed there. What it has taken as it was stays untouched, or a word that is
  // still being written would end.
  follow(text, start, end) {
    this.#move()
    if (this.#mayBeCovered) this.#uncover()
    if (document.activeElement !== this.#field || this.#isKnown([text, start, end])) return
    if (this.#field.value !== text) this.#field.value = text
    this.#field.setSelectionRange(start, end)
    this.#known = [text, start, end]
  }

  copy(text) {
    this.#copied = text
    navigator.clipboard?.writeText(text).catch(() => {}) // not allowed: then it stays in the game
  }

  async paste() {
    const text = await navigator.clipboard?.readText?.().catch(() => {}) // the player may refuse
    this.client.paste(text ?? this.#copied)
  }

  #held() { return [this.#field.value, this.#field.selectionStart, this.#field.selectionEnd] }
  #isKnown(held) { return held.every((part, i) => part === this.#known?.[i]) }

  // Most phones' keyboards lie over the page. Others take their room from it, but the game keeps its size, too.
  #keepSize() {
    const [width, height] = this.#room
    const isTaken = this.#field && innerWidth === width && innerHeight < height
    if (!isTaken) this.#room = [innerWidth, innerHeight]
    document.body.style.height = isTaken ? `${height}px` : ''
  }

  #move() {
    const { x, y, width, height } = this.place, { clientWidth, clientHeight } = this.canvas
    Object.assign(this.#field.style, {
      left: `${x * clientWidth}px`, top: `${y * clientHeight}px`,
      width: `${width * clientWidth}px`, height: `${height * clientHeight}px`,
    })
  }

  // What is typed moves into sight.
  #uncover() {
    this.#mayBeCovered = false
    if (this.#field && document.activeElement === this.#field) this.#field.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }
}
