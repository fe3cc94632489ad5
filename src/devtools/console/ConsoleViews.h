#pragma once
#include "wiring/BaseView.h"

namespace pino {

// A line of the console: text field, list or nothing, and a button. What was written or chosen takes the place of "$" in
// the command.
class ConsoleCell : public BaseView {
public:
    std::string command;
    void OnInstantiate() override;
    void OnFirstShown() override;
    void OnInjected() override;

private:
    void Send();
    Inject<class ShopService> shop{this};
};

// The keys that open the console and its single line. They exist for developers only.
class ConsoleKeys : public BaseView {
public:
    void OnFrame() override;
};

// How many pictures were drawn in a second.
class FrameRate : public Component {
public:
    void OnFrame() override;

private:
    int frames = 0;
    double since = 0;
};

} // namespace pino
