// Where a phone's page fills the screen, the game turns it, behind black. No page learns whether the player has locked
// turning. So the system does it: the page lets go of the screen for a moment, and one that does not follow the device is
// locked until the player has been elsewhere.
const notHeld = 0, upright = 1, turnedLeft = 3, turnedRight = 4 // DeviceOrientation

export class Turning {
  held = notHeld
  mayTurn = false
  #isOurs = false
  #isFree = false

  constructor(onChange) {
    this.onChange = onChange
    if (!screen.orientation?.lock) return
    addEventListener('deviceorientation', ({ beta, gamma }) => {
      if (beta === null) return // no sensor
      const isFirst = !this.held
      this.held = wayOf(beta * Math.PI / 180, gamma * Math.PI / 180) ?? this.held
      if (isFirst) this.#keep()
    })
    for (const change of ['resize', 'fullscreenchange']) addEventListener(change, () => this.held && this.#keep(), true)
    addEventListener('focus', () => { this.mayTurn = this.#isOurs })
  }

  async turn(way) {
    if (!this.#isOurs || this.#isFree || way === shownWay()) return
    this.#isFree = true
    screen.orientation.unlock()
    for (let tries = 0; shownWay() !== this.held && tries < 24; ++tries) {
      if (way !== this.held) way = this.held, tries = 0 // he turns it on, or back
      await new Promise((done) => setTimeout(done, 50))
    }
    this.mayTurn = isLying() === (this.held !== upright)
    this.#isFree = false
    this.#keep()
  }

  // Browsers refuse unless the page fills the screen, and give up one request for the next.
  async #keep() {
    if (this.#isFree) return
    const isOurs = await screen.orientation.lock(screen.orientation.type)
      .then(() => true, ({ name }) => name === 'AbortError' && this.#isOurs)
    if (isOurs === this.#isOurs) return
    this.mayTurn = this.#isOurs = isOurs
    this.onChange(isOurs)
  }
}

const isLying = () => screen.orientation.type.startsWith('landscape')
const shownWay = () => ({ 'landscape-primary': turnedLeft, 'landscape-secondary': turnedRight })[screen.orientation.type] ?? upright

// By how far the device is tilted forwards and to the right; undefined in between. Systems turn no phone upside down.
// One that lies flat is held as its screen shows: it stays so, also when the player comes back to the game.
function wayOf(beta, gamma) {
  const x = -Math.cos(beta) * Math.sin(gamma), y = Math.sin(beta), z = Math.cos(beta) * Math.cos(gamma) // what is up
  if (Math.abs(z) > 0.8) return shownWay()
  const isWide = isLying() === (screen.orientation.angle % 180 === 0) // a tablet that lies when it is not turned
  const [along, across] = isWide ? [x, y] : [y, x]
  if (Math.abs(Math.abs(along) - Math.abs(across)) < 0.3) return undefined
  if (Math.abs(across) > Math.abs(along)) return across > 0 ? turnedLeft : turnedRight
  return along > 0 || isWide ? upright : undefined
}
