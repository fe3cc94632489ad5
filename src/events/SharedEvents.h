#pragma once
#include <span>

#include "wiring/TypeKey.h"

namespace pino {

// The enumerations of this folder: every context hears them, and templates may name their members.
std::span<const TypeKey> SharedEvents();

// Of those, by its name: "GameEvent::HELP".
std::optional<EnumValue> FindSharedEvent(std::string_view name);

} // namespace pino
