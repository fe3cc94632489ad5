/*
 * Chains the members of an object to their owner and finds what they point to through the owner's
 * context, at first use or again once the object found has expired.
 */
#include "wiring/Inject.h"

#include <fmt/format.h>
#include <stdexcept>

#include "wiring/BaseContext.h"

namespace pino {

Injectable::Injectable() = default;
Injectable::~Injectable() = default;

InjectMember::~InjectMember() = default;

InjectMember::InjectMember(Injectable* anOwner, TypeKey aType) : type(aType), owner(anOwner) {
    auto& members = owner->injection;
    (members.last ? members.last->next : members.first) = this;
    members.last = this;
}

void* InjectMember::LookUp() const {
    if (!owner->injection.context) return nullptr;
    provided = owner->injection.context->Provide(type);
    // The owner keeps it, not the member, whose weak life would otherwise expire at once. Dropping
    // the member's own reference leaves a single place that decides how long it lives.
    if (provided.owned) owner->injection.owned.push_back(provided.owned);
    provided.owned = nullptr;
    return provided.life.expired() ? nullptr : provided.object;
}

void InjectMember::ThrowMissing() const {
    throw std::runtime_error(owner->injection.context
                                 ? fmt::format("nothing is bound for {}", type.Name())
                                 : fmt::format("{} is used before its object was injected", type.Name()));
}

} // namespace pino
