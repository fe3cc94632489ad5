#pragma once
#include <array>
#include <cstdint>
#include <optional>

#include "runtime/input/Input.h"

struct SDL_Window;
struct SDL_Cursor;
union SDL_Event;

namespace pino {

// Hands the events of a window on to Input, and the machine's clipboard, cursors and keyboard on the screen
// to the widgets: input.SetDevice(std::make_unique<SdlInput>(input, window)). The window lives longer.
class SdlInput : public InputDevice {
public:
    SdlInput(Input& input, SDL_Window* window);
    ~SdlInput() override;

    // False: not about pointer, keys or focus.
    bool Handle(const SDL_Event& event);

    std::string Clipboard() override;
    void SetClipboard(const std::string& text) override;
    void ShowCursor(Cursor newCursor) override;
    void StartTextInput(Rect area) override;
    void StopTextInput() override;

protected:
    Vec2 ScreenSize() const; // in pixels; a window may count in larger units

private:
    Vec2 FromWindow(float x, float y) const;
    bool HandleFinger(const SDL_Event& event);

    Input& input;
    SDL_Window* window;
    bool isCommand = false; // the key for shortcuts is held
    std::array<SDL_Cursor*, 3> cursors{};
    std::optional<std::int64_t> finger; // the one that counts
    struct Touch {
        std::int64_t finger;
        Vec2 place;
        std::uint32_t time; // in milliseconds
    };
    std::optional<Touch> next; // who taps with both thumbs puts one down before the other is up
    Vec2 restsAt;
    std::uint32_t restsSince = 0;
};

// As this platform needs it.
std::unique_ptr<SdlInput> OpenInput(Input& input, SDL_Window* window);

} // namespace pino
