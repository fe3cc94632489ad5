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

// The key that opens the console. It exists for developers only.
class ConsoleKey : public BaseView {
public:
    void OnFrame() override;
};

} // namespace pino
