#include <SDL.h>

#include "base/Machine.h"
#include "platform/browser/Bridge.h"
#include "runtime/input/SdlInput.h"

namespace pino {

namespace {

// The page's own text field stands behind the one that is drawn: phones show their keyboard only for such a field, and
// it knows dead keys, suggestions and writing systems that need several presses for a character.
class PageInput : public SdlInput {
public:
    PageInput(Input& anInput, SDL_Window* aWindow) : SdlInput(anInput, aWindow), input(anInput) { current = this; }
    ~PageInput() override { current = nullptr; }

    // Edge, and browsers that the client does not know, keep their arrow.
    void ShowCursor(Cursor newCursor) override {
        const std::string& browser = ThisMachine().browser;
        if (browser != "EDGE" && browser != "UNKNOWN") SdlInput::ShowCursor(newCursor);
    }
    // The browser may ask the player first: it comes as if it were typed.
    std::string Clipboard() override {
        page_paste();
        return "";
    }
    bool CanPaste() override { return true; } // nobody knows before
    void SetClipboard(const std::string& text) override { page_copy(text.c_str()); }
    void StartTextInput(Rect area) override {
        InputDevice::StartTextInput(area);
        const Vec2 screen = ScreenSize();
        page_keyboard(true, area.x / screen.x, 1 - area.Top() / screen.y, area.width / screen.x, area.height / screen.y);
    }
    void StopTextInput() override {
        InputDevice::StopTextInput();
        page_keyboard(false, 0, 0, 0, 0);
    }

    void Type(int deleted, const char* text) {
        HandleWaiting(); // it may move the caret
        if (!IsTextInput()) return;
        for (; deleted > 0; --deleted) {
            input.PressKey(Key::BACKSPACE, {});
            input.ReleaseKey(Key::BACKSPACE, {});
        }
        if (*text) input.TypeText(text);
    }
    void CancelTouch() {
        HandleWaiting(); // perhaps its beginning
        input.CancelPress();
    }
    static PageInput* current; // the page has one

private:
    // Keys and presses wait for the next frame, unlike what the page tells.
    void HandleWaiting() {
        SDL_Event event;
        while (SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_KEYDOWN, SDL_FINGERMOTION) > 0) Handle(event);
    }

    Input& input;
};

PageInput* PageInput::current = nullptr;

} // namespace

// The last characters are replaced, as when a suggestion is taken.
CALLED_BY_PAGE void page_on_text(int deleted, const char* text) {
    if (PageInput::current) PageInput::current->Type(deleted, text);
}

// The finger was about to do something with the phone, not in the game. Its end follows, as if it had let go.
CALLED_BY_PAGE void page_on_touch_cancel() {
    if (PageInput::current) PageInput::current->CancelTouch();
}

std::unique_ptr<SdlInput> OpenInput(Input& input, SDL_Window* window) {
    return std::make_unique<PageInput>(input, window);
}

} // namespace pino
