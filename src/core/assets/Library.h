#pragma once
#include "core/assets/AssetIds.h"
#include "runtime/World.h"

namespace pino {

// Makes screens, popups and cells by their ids:
//   Library::Instantiate(TemplateId::SHOP_ROW, list);            below a parent
//   Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world).Init(...);   on its own, filled at
//   once
// An instance bears its id's name, by which views find out what they were made from: never rename one.
class Library {
public:
    // None, and the reason in the log, when the template is missing or wrong.
    static SceneObject* Instantiate(TemplateId id, SceneObject& parent) {
        return Instantiate(id, parent.GetWorld(), &parent);
    }
    static SceneObject* Instantiate(TemplateId id, World& world) { return Instantiate(id, world, nullptr); }

    // The component of this type in a new instance. Throws when there is none, which ends the calling
    // command.
    template <class T, class Place>
    static T& Make(TemplateId id, Place& place) {
        SceneObject* made = Instantiate(id, place);
        T* found = made ? made->GetInChildren<T>() : nullptr;
        if (!found) ThrowMissing(id, made, typeid(T));
        return *found;
    }

private:
    static SceneObject* Instantiate(TemplateId id, World& world, SceneObject* parent);
    [[noreturn]] static void ThrowMissing(TemplateId id, SceneObject* made, const std::type_info& type);
};

} // namespace pino
