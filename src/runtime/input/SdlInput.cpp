/*
 * Turns the events of an SDL window into calls of Input, and lends the widgets the clipboard, the
 * cursors and the text input of the machine. Handle sorts the events: places go through FromWindow
 * from window units to pixels counted from the lower left, keys through ToKey and ToModifiers.
 * Fingers take their own way through HandleFinger, which makes one pointer of several touches.
 * That needs memory between events: the finger that counts, the one that waits, and where and
 * since when the first one rests.
 */
#include "runtime/input/SdlInput.h"

#include <SDL.h>

#include "base/Machine.h"

namespace pino {

namespace {

// Only for codes that the ranges in ToKey don't cover; left and right modifier keys become one.
constexpr std::pair<SDL_Keycode, Key> keyTable[] = {
    {SDLK_LEFT, Key::LEFT},       {SDLK_RIGHT, Key::RIGHT},        {SDLK_UP, Key::UP},
    {SDLK_DOWN, Key::DOWN},       {SDLK_HOME, Key::HOME},          {SDLK_END, Key::END},
    {SDLK_PAGEUP, Key::PAGE_UP},  {SDLK_PAGEDOWN, Key::PAGE_DOWN}, {SDLK_INSERT, Key::INSERT},
    {SDLK_LSHIFT, Key::SHIFT},    {SDLK_RSHIFT, Key::SHIFT},       {SDLK_LCTRL, Key::CONTROL},
    {SDLK_RCTRL, Key::CONTROL},   {SDLK_LALT, Key::ALT},           {SDLK_RALT, Key::ALT},
    {SDLK_KP_ENTER, Key::RETURN}, {SDLK_RETURN2, Key::RETURN},     {SDLK_AC_BACK, Key::ESCAPE}};

// What the keypad does while it gives no digits; from 1 to 0.
constexpr Key keypadTable[] = {Key::END,   Key::DOWN, Key::PAGE_DOWN, Key::LEFT,    Key::NONE,
                               Key::RIGHT, Key::HOME, Key::UP,        Key::PAGE_UP, Key::INSERT};

// Codes up to 127 are the same numbers in SDL and in Key, so a cast will do; signs without a name
// in Key pass as their character. The other ranges rely on SDL numbering F1 to F12 and the
// keypad's 1 to 9 and 0 in a row.
Key ToKey(const SDL_Keysym& pressed) {
    const SDL_Keycode code = pressed.sym;
    if (code > 0 && code <= SDLK_DELETE) return static_cast<Key>(code);
    if (code >= SDLK_F1 && code <= SDLK_F12)
        return static_cast<Key>(static_cast<int>(Key::F1) + code - SDLK_F1);
    if (code >= SDLK_KP_1 && code <= SDLK_KP_0) {
        const int place = code - SDLK_KP_1;
        // The 0 comes last, at place 9: (9 + 1) % 10 gives '0', and without Num Lock the table
        // gives INSERT. The 5 at place 4 then means nothing.
        return pressed.mod & KMOD_NUM ? static_cast<Key>('0' + (place + 1) % 10) : keypadTable[place];
    }
    for (const auto& [sdl, key] : keyTable)
        if (sdl == code) return key;
    // Where the keyboard writes Russian or Greek, shortcuts go by the key's place.
    const int letter = pressed.scancode - SDL_SCANCODE_A;
    // SDL numbers the places of A to Z in a row: the key at the place of D is 3 after A and
    // becomes 'd', whatever it writes.
    return letter >= 0 && letter < 26 ? static_cast<Key>('a' + letter) : Key::NONE;
}

KeyModifiers ToModifiers(int state) {
    const int command = ThisMachine().hasCommandKey ? KMOD_GUI : KMOD_CTRL;
    // Control with Alt is how some systems report the key for third characters: it writes, and is no shortcut.
    const bool isAlt = state & KMOD_ALT;
    // Right Alt reported as Control and Alt gives alt without command, so Handle lets its text
    // through.
    return {.shift = (state & KMOD_SHIFT) != 0, .alt = isAlt, .command = (state & command) && !isAlt};
}

std::optional<PointerButton> ToButton(int button) {
    if (button == SDL_BUTTON_LEFT) return PointerButton::LEFT;
    if (button == SDL_BUTTON_RIGHT) return PointerButton::RIGHT;
    if (button == SDL_BUTTON_MIDDLE) return PointerButton::MIDDLE;
    return {};
}

} // namespace

SdlInput::SdlInput(Input& anInput, SDL_Window* aWindow) : input(anInput), window(aWindow) {
    SDL_StopTextInput(); // only while a text field is in use
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // whoever was in another window means the card that he clicks first
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1"); // what needs several presses for a character shows them by itself
    float dpi = 0;
    // A tenth of an inch, about 2.5 millimetres: at 160 dpi that is 16 pixels. It only ever raises
    // the threshold, which stays as it was if SDL knows no dpi. The max turns the -1 of a failed
    // display query into the first display.
    if (SDL_GetDisplayDPI(std::max(0, SDL_GetWindowDisplayIndex(window)), &dpi, nullptr, nullptr) == 0)
        input.dragThreshold = std::max(input.dragThreshold, dpi / 10); // a finger trembles by millimetres
}

SdlInput::~SdlInput() {
    // Shapes that were never shown are still null.
    for (SDL_Cursor* shape : cursors)
        if (shape) SDL_FreeCursor(shape);
}

// --- Events

Vec2 SdlInput::ScreenSize() const {
    int width = 0, height = 0;
    SDL_GetWindowSizeInPixels(window, &width, &height);
    return Vec2(width, height);
}

// Window units may be larger than pixels, and SDL counts y from the top. In a window of 800 by 600
// units with 1600 by 1200 pixels, x 399 becomes 399.5 / 800 * 1600 = 799, and y 0 becomes 1200 - 1
// = 1199. A window without size gives the zero point instead of a division by zero.
Vec2 SdlInput::FromWindow(float x, float y) const {
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    const Vec2 pixels = ScreenSize();
    if (width <= 0 || height <= 0) return {};
    // The middle of the pixel.
    return {(x + 0.5f) / width * pixels.x, pixels.y - (y + 0.5f) / height * pixels.y};
}

bool SdlInput::Handle(const SDL_Event& event) {
    switch (event.type) {
        case SDL_MOUSEMOTION:
            // SDL also reports touches as a mouse of their own. They are left out here and at the
            // buttons, since HandleFinger already passes them on and each tap would count twice.
            if (event.motion.which != SDL_TOUCH_MOUSEID)
                input.MovePointer(FromWindow(event.motion.x, event.motion.y));
            return true;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            const auto button = ToButton(event.button.button);
            if (event.button.which == SDL_TOUCH_MOUSEID || !button) return true;
            const Vec2 place = FromWindow(event.button.x, event.button.y);
            if (event.type == SDL_MOUSEBUTTONDOWN)
                input.PressPointer(place, *button);
            else
                input.ReleasePointer(place, *button);
            return true;
        }
        case SDL_MOUSEWHEEL:
            input.MovePointer(FromWindow(event.wheel.mouseX, event.wheel.mouseY)); // it may not have moved since the window came back
            input.TurnWheel({event.wheel.preciseX, event.wheel.preciseY});
            return true;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            return HandleFinger(event);
        case SDL_KEYDOWN:
        case SDL_KEYUP: {
            const Key key = ToKey(event.key.keysym);
            const KeyModifiers modifiers = ToModifiers(event.key.keysym.mod);
            const SDL_Scancode place = event.key.keysym.scancode;
            const bool isCommandKey = ThisMachine().hasCommandKey && (place == SDL_SCANCODE_LGUI || place == SDL_SCANCODE_RGUI);
            if (isCommandKey && event.type == SDL_KEYUP) SDL_ResetKeyboard(); // browsers tell no end of what was held with it
            // Stored before keys without a meaning are sorted out, because the text event that
            // follows one asks for it.
            isCommand = modifiers.command;
            if (key == Key::NONE) return true;
            if (event.type == SDL_KEYDOWN)
                input.PressKey(key, modifiers, event.key.repeat != 0);
            else
                input.ReleaseKey(key, modifiers);
            return true;
        }
        case SDL_TEXTINPUT:
            if (!isCommand) input.TypeText(event.text.text); // letters that are not Latin come with their shortcuts, too
            return true;
        case SDL_WINDOWEVENT:
            switch (event.window.event) {
                case SDL_WINDOWEVENT_FOCUS_GAINED:
                    input.ChangeFocus(true);
                    return true;
                case SDL_WINDOWEVENT_FOCUS_LOST:
                    input.ChangeFocus(false);
                    return true;
                case SDL_WINDOWEVENT_LEAVE:
                    input.RemovePointer();
                    return true;
                default:
                    return false;
            }
        default:
            return false;
    }
}

// Only one finger moves the pointer. A second one waits in next, where a later one replaces it,
// and takes over if the first is lifted soon enough. All others are swallowed.
bool SdlInput::HandleFinger(const SDL_Event& event) {
    const SDL_TouchFingerEvent& touch = event.tfinger;
    const Vec2 size = ScreenSize(), place{touch.x * size.x, (1 - touch.y) * size.y};
    if (event.type == SDL_FINGERDOWN) {
        // One that holds the phone at its edge, or whose end nobody has told, keeps no other from playing.
        constexpr Uint32 restMilliseconds = 1000;
        // Moving further than the threshold starts the rest anew, so only a finger that stayed in
        // place for over a second gives way. Its press is cancelled without a click. The unsigned
        // difference stays right when the timestamps wrap around.
        if (finger && touch.timestamp - restsSince > restMilliseconds) {
            input.CancelPress();
            finger.reset();
        }
        if (finger) next = {touch.fingerId, place, touch.timestamp};
        else finger = touch.fingerId;
    }
    // A waiting finger that is lifted or wanders off is no tap any more and is forgotten. One that
    // has just come down is at distance zero and stays.
    const bool hasLeft = event.type == SDL_FINGERUP || (next && (place - next->place).Length() > input.dragThreshold);
    if (next && next->finger == touch.fingerId && hasLeft) next.reset();
    // Also true when no finger counts, so the moves and the end of a forgotten one do nothing.
    if (finger != touch.fingerId) return true;
    if (event.type == SDL_FINGERDOWN || (place - restsAt).Length() > input.dragThreshold) {
        restsAt = place;
        restsSince = touch.timestamp;
    }
    if (event.type == SDL_FINGERDOWN) input.PressPointer(place, PointerButton::LEFT, true);
    if (event.type == SDL_FINGERMOTION) input.MovePointer(place, true);
    if (event.type == SDL_FINGERUP) {
        input.ReleasePointer(place, PointerButton::LEFT, true);
        finger.reset();
        constexpr Uint32 overlapMilliseconds = 300;
        const auto other = std::exchange(next, {});
        // The waiting finger is pressed at the place where it came down. Down at 5000 and the
        // first one lifted at 5200, it takes over; lifted at 5400, it has waited longer than 300
        // and is ignored until it comes down anew.
        if (!other || touch.timestamp - other->time > overlapMilliseconds) return true;
        finger = other->finger;
        restsAt = other->place;
        restsSince = other->time;
        input.PressPointer(other->place, PointerButton::LEFT, true);
    }
    return true;
}

// --- The machine

std::string SdlInput::Clipboard() {
    // SDL hands over memory that has to go back through SDL_free; the returned string is a copy
    // made before that happens.
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void SdlInput::SetClipboard(const std::string& text) {
    SDL_SetClipboardText(text.c_str());
}

void SdlInput::ShowCursor(Cursor newCursor) {
    InputDevice::ShowCursor(newCursor);
    constexpr SDL_SystemCursor shapes[] = {SDL_SYSTEM_CURSOR_ARROW, SDL_SYSTEM_CURSOR_HAND,
                                           SDL_SYSTEM_CURSOR_IBEAM};
    // The value of the cursor is the index into both arrays, so shapes must keep the order of
    // Cursor, and a new cursor needs an entry in each. A shape is created when first shown and
    // kept; if that fails, the next call tries again.
    SDL_Cursor*& shape = cursors[static_cast<std::size_t>(newCursor)];
    if (!shape) shape = SDL_CreateSystemCursor(shapes[static_cast<std::size_t>(newCursor)]);
    if (shape) SDL_SetCursor(shape);
}

void SdlInput::StartTextInput(Rect area) {
    InputDevice::StartTextInput(area);
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    const Vec2 pixels = ScreenSize();
    const float scale = pixels.x > 0 ? width / pixels.x : 1;
    // The way back from FromWindow: to window units, with y from the top. With 1600 by 1200 pixels
    // in a window 800 wide the scale is 0.5, and an area whose top is at 160 begins at (1200 -
    // 160) * 0.5 = 520.
    const SDL_Rect place{int(area.x * scale), int((pixels.y - area.Top()) * scale), int(area.width * scale),
                         int(area.height * scale)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
}

void SdlInput::StopTextInput() {
    InputDevice::StopTextInput();
    SDL_StopTextInput();
}

} // namespace pino
