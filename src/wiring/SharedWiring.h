#pragma once
#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "runtime/World.h"
#include "wiring/Binding.h"
#include "wiring/Command.h"
#include "wiring/ContextModel.h"

namespace pino {

// What the contexts of one world share. world.System<SharedWiring>()
class SharedWiring final : public WorldSystem {
public:
    using WorldSystem::WorldSystem;

    ContextModel contextModel;
    HeldCommands heldCommands;
    BindingTable bindings;
    // Makes an instance of a template, for the popup binders: set by whoever knows the templates.
    std::function<void(EnumValue templateId)> openPopup;
    // Which context gave a view its mediators, also when it is gone: for the message about a view that appears elsewhere.
    std::unordered_map<std::type_index, std::string> mediatedIn;
    // For tests: changes the order in which a context maps its features.
    std::function<void(std::vector<std::function<void()>>&)> arrangeFeatures;

    void Join(const std::shared_ptr<BaseContext>& context) {
        std::erase_if(contexts, [](const auto& joined) { return joined.expired(); });
        contexts.push_back(context);
    }
    // The context of the nearest root above the object, else the first one, else none.
    std::shared_ptr<BaseContext> FindContext(const SceneObject& object) const;

    // Events are shared by their whole enumeration, while anybody has asked for it.
    void ShareEvents(TypeKey enumeration) { ++sharedEnumerations[enumeration]; }
    void UnshareEvents(TypeKey enumeration) { --sharedEnumerations[enumeration]; }
    // Tells it to all contexts but its own, in the order in which they joined.
    void Relay(const Event& event, const BaseContext& from);
    bool IsAnsweredElsewhere(EnumValue key, const BaseContext& from) const;

    void OnPhase(Phase) override {}
    void OnWorldEnds() override;

private:
    bool IsShared(EnumValue key) const;
    std::vector<std::weak_ptr<BaseContext>> contexts;
    std::unordered_map<TypeKey, int> sharedEnumerations;
};

} // namespace pino
