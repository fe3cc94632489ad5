/*
 * Gives the values of ChildAlignment their text names; code that looks them up must include this
 * first, as a specialization has to be declared before its first use.
 */
#pragma once
#include "runtime/layout/Groups.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

template <>
inline constexpr EnumName<ChildAlignment> enumNames<ChildAlignment>[] = {
    {"top-left", ChildAlignment::TOP_LEFT},
    {"top", ChildAlignment::TOP},
    {"top-right", ChildAlignment::TOP_RIGHT},
    {"left", ChildAlignment::LEFT},
    {"center", ChildAlignment::CENTER},
    {"right", ChildAlignment::RIGHT},
    {"bottom-left", ChildAlignment::BOTTOM_LEFT},
    {"bottom", ChildAlignment::BOTTOM},
    {"bottom-right", ChildAlignment::BOTTOM_RIGHT}};

} // namespace pino
