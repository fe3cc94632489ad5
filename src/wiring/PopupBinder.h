#pragma once
#include <source_location>
#include <unordered_map>
#include <vector>

#include "wiring/EventDispatcher.h"

namespace pino {

class PopupBinding {
public:
    // A member of the enumeration that lists the templates.
    PopupBinding& To(EnumValue templateId) { return templates.push_back(templateId), *this; }

private:
    friend class PopupBinder;
    std::vector<EnumValue> templates;
    std::source_location place;
};

// Opens popups for events, without a command between them.
class PopupBinder : public Triggerable {
public:
    explicit PopupBinder(BaseContext& aContext) : context(aContext) {}

    // Throws when another feature of the context opens a popup for this event.
    PopupBinding& Bind(EnumValue key, std::source_location place = std::source_location::current());
    void Clear() { bindings.clear(); }

    void Trigger(const Event& event) override;
    bool IsBound(EnumValue key) const override { return bindings.contains(key); }

private:
    BaseContext& context;
    std::unordered_map<EnumValue, PopupBinding> bindings;
};

} // namespace pino
