#pragma once
#include <functional>

namespace pino {

class SceneObject;

// What a list or popup shows while what belongs into it is on its way: its object "Container_Loading", a spinner.
void ShowLoading(SceneObject& list);
void HideLoading(SceneObject& list); // it is there
// No answer came: says so in the spinner's place, with a button that asks again.
void ShowFailure(SceneObject& list, std::function<void()> askAgain);

} // namespace pino
