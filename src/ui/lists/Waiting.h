#pragma once
#include <functional>

#include "wiring/Event.h"

namespace pino {

class EventDispatcher;
class SceneObject;

// What a list or popup shows while what belongs into it is on its way: its object "Container_Loading", a spinner.
void ShowLoading(SceneObject& list);
void HideLoading(SceneObject& list); // it is there
// No answer came: says so in the spinner's place, or below the rows that stay, with a button that asks again.
void ShowFailure(SceneObject& list, std::function<void()> askAgain, bool hasRows = false);
// Asks by an event whose command brings what the list shows. If the spinner still turns when that has failed, or after
// `longestListWait` seconds, the list says so. What it shows already stays until there is something newer.
void AskForList(SceneObject& list, EventDispatcher& dispatcher, Event question);
constexpr double longestListWait = 15;

} // namespace pino
