#pragma once
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class ScreenModel;

// Opens a page in the browser; its address is a text, for each language has its own.
class PageButton : public Component {
public:
    std::string address;
    void OnInstantiate() override;
};

// Its children are there on the lobby's first screen only.
class MainMenuOnlyView : public BaseView {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    Inject<ScreenModel> screens{this};
};

// The version of the program. Leads to what is new in it.
class VersionButtonView : public Component {
public:
    void OnInstantiate() override;
};

// How many people and tables there are, while the mouse rests on its button. The main page tells it anyway, and where a
// screen has tabs of its own there is no room: so only the shop has it.
class SlideStatsView : public BaseView {
public:
    void OnInstantiate() override;

private:
    void Slide(bool isIn);
};

class SlideStatsMediator : public BaseMediator<SlideStatsView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override { OnScreenChanged(); }

private:
    void OnScreenChanged();
    Inject<ScreenModel> screens{this};
};

} // namespace pino
