// Where a phone's page fills the screen, the game turns it, behind black. No page learns whether the player has locked
// turning. So the system does it: the page lets go of the screen for a moment, and one that does not follow the device is
// locked until the player has been elsewhere.
const notHeld = 0, upright = 1, turnedLeft = 3, turnedRight = 4, faceUp = 5, faceDown = 6 // DeviceOrientation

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
    addEventListener('resize', () => this.held && this.#keep())
    addEventListener('focus', () => { this.mayTurn = this.#isOurs })
  }

  async turn(way) {
    if (!this.#isOurs || this.#isFree) return
    this.#isFree = true
    if (way === upright) screen.orientation.lock('portrait').catch(console.warn)
    else screen.orientation.unlock()
    await new Promise((done) => setTimeout(done, 600)) // by then it has turned, still behind black
    if (way !== upright) this.mayTurn = isLying()
    this.#isFree = false
    this.#keep()
  }

  // Browsers refuse unless the page fills the screen.
  async #keep() {
    if (this.#isFree) return
    const isOurs = await screen.orientation.lock(screen.orientation.type).then(() => true, () => false)
    if (isOurs === this.#isOurs) return
    this.mayTurn = this.#isOurs = isOurs
    this.onChange(isOurs)
  }
}

const isLying = () => screen.orientation.type.startsWith('landscape')

// By how far the device is tilted forwards and to the right; undefined in between. Systems turn no phone upside down.
function wayOf(beta, gamma) {
  const x = -Math.cos(beta) * Math.sin(gamma), y = Math.sin(beta), z = Math.cos(beta) * Math.cos(gamma) // what is up
  if (Math.abs(z) > 0.8) return z > 0 ? faceUp : faceDown
  const isWide = isLying() === (screen.orientation.angle % 180 === 0) // a tablet that lies when it is not turned
  const [along, across] = isWide ? [x, y] : [y, x]
  if (Math.abs(Math.abs(along) - Math.abs(across)) < 0.3) return undefined
  if (Math.abs(across) > Math.abs(along)) return across > 0 ? turnedLeft : turnedRight
  return along > 0 || isWide ? upright : undefined
}
