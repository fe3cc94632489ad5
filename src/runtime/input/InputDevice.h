#pragma once
#include <string>

#include "runtime/Geometry.h"

namespace pino {

enum class Cursor { ARROW, HAND, TEXT };

// What the machine around the window offers. This one keeps all in memory, for running without a display.
class InputDevice {
public:
    virtual ~InputDevice() = default;

    virtual std::string Clipboard() { return clipboard; }
    virtual bool CanPaste() { return !Clipboard().empty(); }
    virtual void SetClipboard(const std::string& text) { clipboard = text; }
    virtual void ShowCursor(Cursor newCursor) { cursor = newCursor; }
    // Shows a keyboard on the screen where there is no other, and where the text goes, in screen pixels.
    virtual void StartTextInput(Rect) { isTextInput = true; }
    virtual void StopTextInput() { isTextInput = false; }

    Cursor ShownCursor() const { return cursor; }
    bool IsTextInput() const { return isTextInput; }

protected:
    std::string clipboard;
    Cursor cursor = Cursor::ARROW;
    bool isTextInput = false;
};

} // namespace pino
