#pragma once
#include <string>

namespace pino {

// Keys by what they mean: the keypad counts as the keys it repeats, the back key of a phone as Escape. The
// values of printing keys are their characters.
enum class Key {
    NONE = 0,
    BACKSPACE = 8, TAB = 9, RETURN = 13, ESCAPE = 27, SPACE = ' ',
    DIGIT_0 = '0', DIGIT_1, DIGIT_2, DIGIT_3, DIGIT_4, DIGIT_5, DIGIT_6, DIGIT_7, DIGIT_8, DIGIT_9,
    A = 'a', B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    DELETE = 127, LEFT, RIGHT, UP, DOWN, HOME, END, PAGE_UP, PAGE_DOWN, INSERT,
    SHIFT, CONTROL, ALT,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    COUNT
};

struct KeyModifiers {
    bool shift = false, alt = false;
    bool command = false; // what starts a shortcut: Control, on a Mac the Command key
};

struct KeyEvent {
    Key key = Key::NONE;
    KeyModifiers modifiers;
    bool isDown = false, isRepeat = false;

    bool Pressed(Key which) const { return key == which && isDown && !isRepeat; }
    bool Released(Key which) const { return key == which && !isDown; }
    bool IsLetter() const { return key >= Key::SPACE && key < Key::DELETE; } // or another sign: it also arrives as text
};

// Components that answer keys. They are asked from the front of the screen to the back, children before their
// parents, until one takes the key by answering true: then nobody else hears of it until it is pressed anew.
// So Return answers the frontmost popup only.
struct IKeyHandler {
    virtual bool OnKey(const KeyEvent&) = 0;
};

// What the selected element hears beyond that.
struct ISelectionHandler {
    virtual void OnSelected() {}
    virtual void OnDeselected() {}
    virtual bool OnSelectedKey(const KeyEvent&) { return false; } // with repeats; true takes the key
    virtual void OnText(const std::string&) {}
};

} // namespace pino
