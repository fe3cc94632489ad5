"""A phone whose screen the page fills is turned. Speaks for its system: whether that turns the screen, too.

turning.py ADDRESS PICTURES FOLDER
"""
import os, sys

from chromium import Chromium

TILT = {'upright': (90, 0), 'left': (0, -90), 'right': (0, 89), 'flat': (0, 0)}  # forwards and to the right
SCREEN = {'upright': ('portraitPrimary', 0), 'left': ('landscapePrimary', 90), 'right': ('landscapeSecondary', 270)}


class Phone(Chromium):
    held = shown = 'upright'
    system_turns = True
    is_held_by_page = False

    def hold(self, way):
        self.held = way
        beta, gamma = TILT[way]
        self.call('DeviceOrientation.setDeviceOrientationOverride', alpha=0, beta=beta, gamma=gamma)
        self.follow()

    def follow(self):
        if not self.is_held_by_page and self.system_turns and self.held != 'flat':
            self.show(self.held)

    def show(self, way):
        self.shown = way
        width, height = sorted(self.size, reverse=way != 'upright')
        kind, angle = SCREEN[way]
        self.call('Emulation.setDeviceMetricsOverride', width=width, height=height, deviceScaleFactor=1, mobile=True,
                  screenOrientation={'type': kind, 'angle': angle}, screenOrientationLockEmulation=True)

    def hear(self, seconds):
        message = super().hear(seconds)
        if message and message.get('method') == 'Emulation.screenOrientationLockChanged':
            self.is_held_by_page = message['params']['locked']
            self.asked = message['params'].get('orientation', {}).get('type')
        return message

    # For so many seconds, as its system would.
    def run(self, seconds):
        for _ in range(round(seconds * 10)):
            self.wait(0.1)
            if not self.is_held_by_page:
                self.follow()
            elif self.asked != SCREEN[self.shown][0]:
                self.show(next(way for way, (kind, _) in SCREEN.items() if kind == self.asked))


def main(address, pictures, folder):
    phone = Phone(folder, (390, 844), True)
    phone.show('upright')
    phone.call('Page.navigate', url=address)
    for _ in range(600):
        phone.wait(0.1)
        if phone.evaluate('!!globalThis.client?.turning'):
            break
    phone.run(8)

    def expect(wanted, why):
        phone.picture(f'{pictures}/turning_{why.replace(" ", "_").replace(",", "")}.png')
        if phone.shown != wanted or phone.errors:
            sys.exit(f'{why}: the screen is {phone.shown}; {phone.errors}')

    def turn(way, why):
        phone.hold(way)
        for _ in range(20):  # a slow machine takes its time
            if phone.shown != way:
                phone.run(1)
        phone.run(2)
        expect(way, why)

    def stay(way, why):
        before = phone.shown
        phone.hold(way)
        phone.run(4)
        expect(before, why)

    def come_back():
        for change in 'blur', 'focus':
            phone.evaluate(f'dispatchEvent(new FocusEvent("{change}"))')
            phone.run(1)

    phone.hold('upright')
    phone.run(1)
    if not phone.is_held_by_page:
        sys.exit('the page leaves turning to the system')
    phone.hold('left')
    phone.run(0.3)
    stay('upright', 'turned and back at once')
    turn('left', 'turned')
    stay('flat', 'laid down')
    come_back()
    stay('flat', 'laid down, and back in the game')
    turn('upright', 'turned back')
    phone.system_turns = False  # it takes a moment
    phone.hold('left')
    for _ in range(100):
        if phone.is_held_by_page:
            phone.wait(0.05)
    phone.hold('upright')
    phone.system_turns = True
    phone.run(3)
    turn('left', 'turned again after it was turned back in the middle')
    turn('upright', 'and back')
    phone.system_turns = False
    stay('right', 'turned while the player has locked it')
    phone.system_turns = True
    stay('right', 'not tried again')
    come_back()
    turn('right', 'unlocked, and back in the game')
    phone.close()
    print('turning: the screen follows the device, unless the player has locked it')


os.makedirs(sys.argv[2], exist_ok=True)
main(*sys.argv[1:])
