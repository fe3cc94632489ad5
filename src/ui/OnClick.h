#pragma once
#include "runtime/input/Button.h"
#include "ui/Labels.h"

namespace pino {

// What a click on a button below the view does; throws when there is no such button.
//
//     OnClick(*this, "Button_Save", &ProfileView::Save);
//     OnClick(*this, "Button_Left", [this] { Turn(-1); });
//     OnClick(*this, "Button_Help", onHelp); // a signal of the view
template <class View, class Action>
void OnClick(View& view, std::string_view name, Action action) {
    const SceneObject& button = RequireChild(view.Object(), name);
    button.Require<Button>().onClick.AddListener(&view, action);
}
template <class View>
void OnClick(View& view, std::string_view name, Signal<>& signal) {
    OnClick(view, name, [&signal] { signal.Dispatch(); });
}

} // namespace pino
