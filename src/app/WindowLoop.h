#pragma once
#include <memory>
#include <optional>

#include "runtime/Geometry.h"

namespace pino {

class Client;
class IPreferenceStore;
class SdlInput;
class Window;

// Feeds a client from the machine: a window, input, sound and the time. Whoever owns it calls Step for each frame.
class WindowLoop {
public:
    // Starts the client. Throws, and nothing has happened, when there is no display.
    WindowLoop(Client& aClient, std::optional<Vec2> size);
    ~WindowLoop();

    // False when the screen looks as before: then it has not waited for it.
    bool Step();
    // In microseconds.
    int FrameLength() const;
    // Nothing was due for so many seconds, and no frames were run: the game's time went on all the same.
    void SkipTime(double seconds) { StepTime(seconds); }
    // False once the player has quit or closed the window.
    bool IsRunning() const;

private:
    void StepTime(double longest); // of a frame

    Client& client;
    IPreferenceStore* memory = nullptr; // of the window's place, unless its size was asked for
    std::unique_ptr<Window> window;
    SdlInput* events = nullptr;
    bool isClosed = false, wasMinimized = false, isBack = false;
    double last, lastUse; // the machine's time
};

} // namespace pino
