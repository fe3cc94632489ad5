const start = '\u00a0\u00a0' // never empty, so that there is something to delete

// As a reader counts them, for so the client deletes. Marks that are typed first stay marks.
function charactersOf(text) {
  if (text.startsWith(start)) return [...start, ...charactersOf(text.slice(start.length))]
  return Intl.Segmenter ? Array.from(new Intl.Segmenter().segment(text), ({ segment }) => segment) : [...text]
}

// Where the keyboard writes Russian or Greek, shortcuts go by the key's place.
export const shortcutOf = ({ key, code }) => /^[^\0-\x7f]$/.test(key) ? code.replace('Key', '') : key

// The page's text field behind the one that the client draws. Phones show their keyboard for it, and whatever changes in
// it (typing, suggestions, dead keys, pasting) is told to the client as "delete so many characters, then add these".
export class Keyboard {
  #copied = '' // for browsers that do not tell what the clipboard holds
  #known = ''

  constructor(field, canvas, tell) {
    this.field = field
    this.canvas = canvas
    this.tell = tell
    field.addEventListener('input', ({ isComposing }) => {
      const before = charactersOf(this.#known), after = charactersOf(field.value)
      let same = 0
      while (same < before.length && same < after.length && before[same] === after[same]) ++same
      this.#known = field.value
      tell(before.length - same, after.slice(same).join(''))
      if (!isComposing && !field.value.startsWith(start)) this.#reset()
    })
    field.addEventListener('compositionend', () => this.#reset())
    // Keys that write reach the client by what they change here; only the others are keys to it.
    const isWriting = (event) =>
      event.isComposing || event.keyCode === 229 || event.key === 'Dead' || event.key === 'Process' ||
      (event.key.length === 1 && !((event.ctrlKey || event.metaKey) && !event.altKey))
    const isPasting = (event) => (event.ctrlKey || event.metaKey) && shortcutOf(event).toLowerCase() === 'v'
    for (const kind of ['keydown', 'keypress', 'keyup'])
      field.addEventListener(kind, (event) => {
        if (isWriting(event) || isPasting(event)) event.stopPropagation()
        else if (kind === 'keydown') this.#reset() // the caret may be elsewhere afterwards
      })
    visualViewport.addEventListener('resize', () => this.#uncover())
    addEventListener('paste', (event) => { this.#copied = event.clipboardData.getData('text') })
  }

  show(isShown, { x, y, width, height }) {
    const { field, canvas } = this
    if (!isShown) {
      if (document.activeElement === field) canvas.focus({ preventScroll: true })
      return
    }
    const area = canvas.getBoundingClientRect()
    Object.assign(field.style, {
      left: `${area.left + x * area.width}px`, top: `${area.top + y * area.height}px`,
      width: `${width * area.width}px`, height: `${height * area.height}px`,
    })
    this.#reset()
    field.focus({ preventScroll: true })
    this.#uncover()
  }

  copy(text) {
    this.#copied = text
    navigator.clipboard?.writeText(text).catch(() => {}) // not allowed: then it stays in the game
  }

  async paste() {
    const text = await navigator.clipboard?.readText?.().catch(() => {}) // the player may refuse
    this.tell(0, text ?? this.#copied)
  }

  // A phone's keyboard lies over the game, which keeps its size: what is typed moves into sight.
  #uncover() {
    if (document.activeElement === this.field) this.field.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }

  #reset() {
    this.field.value = this.#known = start
    this.field.setSelectionRange(start.length, start.length)
  }
}
