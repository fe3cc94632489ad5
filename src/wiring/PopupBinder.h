#pragma once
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
};

// Opens popups for events, without a command between them.
class PopupBinder : public Triggerable {
public:
    explicit PopupBinder(BaseContext& aContext) : context(aContext) {}

    // Replaces what was bound to this event in this context.
    PopupBinding& Bind(EnumValue key) { return bindings[key] = {}; }
    void Unbind(EnumValue key) { bindings.erase(key); }
    void Clear() { bindings.clear(); }

    void Trigger(const Event& event) override;

private:
    BaseContext& context;
    std::unordered_map<EnumValue, PopupBinding> bindings;
};

} // namespace pino
