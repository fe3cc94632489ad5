/*
 * Passes what the console's views signal on to the dispatcher as AppEvent::CONSOLE_COMMAND. The
 * cells of the large console share one template, which also destroys the container around them
 * after the dispatch. The single line has its text read by ConsoleCommand::FromString here and
 * closes itself in its view.
 */
#pragma once
#include "core/popups/PopupMediator.h"
#include "devtools/console/ConsoleViews.h"
#include "events/AppEvent.h"

namespace pino {

// Whatever a cell does closes the console, so that it is to be seen.
template <class View>
class AdminConsoleCellBaseMediator : public BaseMediator<View> {
public:
    void UpdateListeners(bool toAdd) override {
        this->view->onCommand.UpdateListener(toAdd, this, &AdminConsoleCellBaseMediator::OnCommand);
    }

private:
    void OnCommand(const ConsoleCommand& command) {
        // The command runs inside Dispatch and may destroy this cell, so it is held by a Ref and
        // asked for again afterwards; when it is gone the loop does not start.
        const Ref<SceneObject> cell = &this->Object();
        this->dispatcher->Dispatch(AppEvent::CONSOLE_COMMAND, command);
        // A cell may lie directly in the console or deeper in a foldout, so the way up is searched
        // by name. Renaming the container's template object would leave the console open.
        for (SceneObject* parent = cell.Get(); parent; parent = parent->Parent())
            if (parent->Name() == "POPUP_ADMIN_CONSOLE_CONTAINER") return parent->Destroy();
    }
};
using AdminConsoleButtonMediator = AdminConsoleCellBaseMediator<AdminButton>;
using AdminConsoleInputMediator = AdminConsoleCellBaseMediator<AdminInput>;
using AdminConsoleDropdownMediator = AdminConsoleCellBaseMediator<AdminDropdown>;
using AdminConsoleRadioGroupMediator = AdminConsoleCellBaseMediator<AdminRadioGroup>;

class AdminConsolePopupContainerMediator : public PopupMediator<AdminConsolePopupContainerView> {
public:
    void OnInstantiate() override { priority = PopupPriority::URGENT, isFullScreen = true; }
};

class AdminConsolePopupMediator : public PopupMediator<AdminConsolePopupView> {
public:
    // Unlike the container it does not ask for the full screen.
    void OnInstantiate() override { priority = PopupPriority::URGENT; }
    void UpdateListeners(bool toAdd) override {
        view->onSubmit.UpdateListener(toAdd, this, &AdminConsolePopupMediator::OnSubmit);
    }

private:
    void OnSubmit(const std::string& text) { dispatcher->Dispatch(AppEvent::CONSOLE_COMMAND, ConsoleCommand::FromString(text)); }
};

} // namespace pino
