"""A new player opens the page and plays a whole game, by mouse or by touch, and is still logged in after a reload.
With the browser's folder of an earlier journey, he comes back to his chips.

journey.py ADDRESS PICTURES desktop|phone FOLDER
"""
import os, sys, time

from chromium import Chromium


def main(address, pictures, device, folder):
    os.makedirs(pictures, exist_ok=True)
    is_phone = device == 'phone'
    player_file = f'{folder}/player'
    browser = Chromium(folder, (390, 844) if is_phone else (1280, 720), is_phone)
    seen = []

    def fail(why):
        browser.picture(f'{pictures}/{device}_failed.png')
        sys.exit(f'{device}: {why}; seen: {seen}; {browser.errors}')

    def ask(question):
        place = browser.evaluate(f'globalThis.client ? client.UTF8ToString(client.{question}) : ""') or ''
        x, y, what = (place + '  ').split(' ', 2)
        return (float(x), float(y), what.strip()) if place else None

    def ask_back():
        found = ask('_page_find(client.stringToNewUTF8("POPUP_MESSAGE/Button_OK"))')
        return found and (*found[:2], 'MESSAGE')

    # Does what a beginner would until it comes to this.
    def press_until(wanted, seconds):
        end = time.monotonic() + seconds
        last = None
        while time.monotonic() < end:
            browser.wait(0.3)
            # A slow machine may lose its seat, and takes it back.
            if not (advice := ask('_page_advice()') or ask_back()):
                continue
            x, y, what = advice
            if what not in seen:
                seen.append(what)
                browser.picture(f'{pictures}/{device}_{len(seen):02}_{what.lower()}.png')
                continue
            # Something may be opening over it: only what stays in its place is pressed.
            if advice != last:
                last = advice
                continue
            last = None
            if what == wanted:
                return
            browser.press(x, y)
        fail(f'no {wanted} after {seconds} s')

    def find(name):
        for _ in range(50):
            if found := ask(f'_page_find(client.stringToNewUTF8("{name}"))'):
                return found
            browser.wait(0.1)
        fail(f'no {name}')

    def press(name):
        find(name)
        browser.wait(0.3)
        browser.press(*find(name)[:2])

    def wait_until(condition):
        for _ in range(100):
            browser.wait(0.2)
            if browser.evaluate(f'!!({condition})'):
                return
        fail(f'never {condition}')

    def player():
        return browser.evaluate('client.UTF8ToString(client._page_player())')

    started = time.monotonic()
    while browser.call('Page.navigate', url=address).get('errorText') and time.monotonic() < started + 30:
        browser.wait(0.2)  # the server may still be starting
    if os.path.exists(player_file):
        press_until('JOIN', 60)
        with open(player_file) as file:
            if (left := file.read()) != (found := player()):
                fail(f'left as {left}, came back as {found}')
        browser.close()
        return print(f'{device}: the same player with the same chips: {found}')
    press_until('ASK_FOR_PROFILE', 60)
    drawn = browser.evaluate('performance.getEntriesByName("first picture")[0].startTime / 1000')

    if is_phone:  # as when the finger's way from the edge leads back
        x, y, _ = find(question := 'POPUP_ASK_FOR_PROFILE/Button_OK')
        browser.call('Input.dispatchTouchEvent', type='touchStart', touchPoints=[{'x': x * browser.size[0], 'y': y * browser.size[1]}])
        browser.call('Input.dispatchTouchEvent', type='touchCancel', touchPoints=[])
        browser.wait(1)
        find(question)

    # As a phone's keyboard does: a word that is still being written changes as a whole.
    press('POPUP_ASK_FOR_PROFILE/Button_OK')
    press('POPUP_LOGIN/InputField_Mail')
    browser.wait(0.5)
    for text in 'z', 'zo', 'zoé':
        browser.call('Input.imeSetComposition', text=text, selectionStart=len(text), selectionEnd=len(text))
        browser.wait(0.1)
    browser.call('Input.insertText', text='zoë@example')
    browser.call('Input.insertText', text='👍🏽')
    browser.evaluate('document.execCommand("delete")')  # one character to its reader
    browser.wait(0.3)
    browser.call('Input.imeSetComposition', text='zoe', selectionStart=3, selectionEnd=3, replacementStart=0, replacementEnd=3)
    browser.call('Input.insertText', text='zoe')  # an earlier word is corrected
    browser.wait(0.5)
    browser.picture(f'{pictures}/{device}_typed.png')
    if (typed := find('POPUP_LOGIN/InputField_Mail')[2]) != 'zoe@example':
        fail(f'typed "{typed}"')
    # Some keyboards take their room from the page; others make their window smaller.
    for width, height in (browser.size[0] if is_phone else 400, 400), browser.size:
        browser.call('Emulation.setDeviceMetricsOverride', width=width, height=height, deviceScaleFactor=1, mobile=is_phone)
        browser.wait(0.5)
        if is_phone and browser.evaluate('canvas.clientHeight') != browser.size[1]:
            fail('the keyboard squeezes the game')
        if browser.evaluate('scrollX'):
            fail('the game moves out of sight')

    press_until('JOIN', 60)
    if is_phone:  # browsers pass over what no press has led to, and would leave the page
        press('Button_Create_Table')
        for _ in range(2):
            browser.wait(1)
            browser.call('Input.dispatchMouseEvent', type='mouseReleased', x=1, y=1, button='back', clickCount=1)
        find('Button_Gamelist')
    size = browser.evaluate('performance.getEntries().reduce((sum, entry) => sum + (entry.transferSize || 0), 0)')
    for _ in range(0 if is_phone else 2):  # the system ends it, as by Escape, and the button starts it again
        press('Button_Fullscreen')
        wait_until('document.fullscreenElement')
        browser.evaluate('document.exitFullscreen()')
        wait_until('!document.fullscreenElement')
    if not is_phone:  # some browsers open no page a frame after the press
        browser.evaluate('void (window.open = () => { globalThis.openedBy = event?.type })')
        press('Button_Version')
        wait_until('globalThis.openedBy === "mousedown"')
    press_until('GAME_END', 1800)
    press_until('JOIN', 60)

    seen.clear()
    browser.call('Page.navigate', url=address + '?sessionId=unknown')  # a link must not log him in elsewhere
    browser.wait(1)
    press_until('JOIN', 60)
    if 'ASK_FOR_PROFILE' in seen or 'LOGIN' in seen:
        fail('not logged in after a reload')
    if browser.evaluate('location.href') != address:
        fail('the address keeps what it should not')
    if browser.errors:
        fail('errors')
    with open(player_file, 'w') as file:
        file.write(player())
    browser.close()
    print(f'{device}: first picture after {drawn:.1f} s, {size / 1e6:.1f} MB loaded until the first table, a game in {time.monotonic() - started:.0f} s')


main(*sys.argv[1:])
