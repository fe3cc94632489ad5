#include <SDL.h>

#include "base/Log.h"
#include "base/Machine.h"
#include "platform/browser/Bridge.h"
#include "runtime/input/InputField.h"
#include "runtime/input/SdlInput.h"

namespace pino {

namespace {

const char* KindOf(const InputField& field) {
    if (field.IsPassword()) return "password";
    if (field.IsMultiLine()) return "lines";
    if (!field.TakesLetters()) return "digits";
    constexpr const char* kinds[] = {"exact", "prose", "mail"};
    return kinds[int(field.GetKeyboard())];
}

// A text field of the page stands behind the one that is drawn, and holds the same: phones show their keyboard only for such
// a field, and it knows dead keys, suggestions and writing systems that need several presses for a character.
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
        Place(area);
        if (const InputField* field = Field()) page_show_keyboard(KindOf(*field));
    }
    void StopTextInput() override {
        InputDevice::StopTextInput();
        page_hide_keyboard();
    }

    void Type(const char* text) {
        if (IsTextInput()) input.TypeText(text);
    }
    void Place(Rect area) {
        const Vec2 screen = ScreenSize();
        page_place_keyboard(area.x / screen.x, 1 - area.Top() / screen.y, area.width / screen.x, area.height / screen.y);
    }
    // The field that is being written in.
    InputField* Field() const {
        SceneObject* selected = IsTextInput() ? input.Selected() : nullptr;
        return selected ? selected->Get<InputField>() : nullptr;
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

CALLED_BY_PAGE void page_on_paste(const char* text) {
    if (PageInput::current) PageInput::current->Type(text);
}

// What the player has written in the page's text field.
CALLED_BY_PAGE void page_on_written(const char* text, int start, int end) {
    InputField* field = PageInput::current ? PageInput::current->Field() : nullptr;
    if (field) Guarded("text", [&] { field->Rewrite({text, std::size_t(start), std::size_t(end)}); });
}

void ShowWritten() {
    const InputField* field = PageInput::current ? PageInput::current->Field() : nullptr;
    if (!field) return;
    PageInput::current->Place(field->ScreenArea()); // it moves when the window changes its size
    const TextEditor::Written written = field->AllWritten();
    page_write(written.text.c_str(), int(written.start), int(written.end));
}

// The finger was about to do something with the phone, not in the game. Its end follows, as if it had let go.
CALLED_BY_PAGE void page_on_touch_cancel() {
    if (PageInput::current) PageInput::current->CancelTouch();
}

std::unique_ptr<SdlInput> OpenInput(Input& input, SDL_Window* window) {
    return std::make_unique<PageInput>(input, window);
}

} // namespace pino
