#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/assets/AssetIds.h"
#include "runtime/World.h"
#include "runtime/draw/SpritePtr.h"

namespace pino {

// Makes screens, popups and cells by their ids:
//   Library::Instantiate(TemplateId::SHOP_ROW, list);                               below a parent
//   Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world).Init(...);   on its own, filled at once
// An instance bears its id's name, by which views find out what they were made from: never rename one.
class Library {
public:
    // None, and the reason in the log, when the template is missing or wrong.
    static SceneObject* Instantiate(TemplateId id, SceneObject& parent) {
        return Instantiate(id, parent.GetWorld(), &parent);
    }
    static SceneObject* Instantiate(TemplateId id, World& world) { return Instantiate(id, world, nullptr); }

    // Features that come later have no template yet: whoever leads to them asks first.
    static bool Has(TemplateId id, World& world);

    // The component of this type in a new instance. Throws when there is none, which ends the calling command.
    template <class T, class Place>
    static T& Make(TemplateId id, Place& place) {
        SceneObject* made = Instantiate(id, place);
        T* found = made ? made->GetInChildren<T>() : nullptr;
        if (!found) ThrowMissing(id, made, typeid(T));
        return *found;
    }

    // The file assets/data/<path>.json, or none when there is none.
    static std::optional<std::string> ReadText(TextAssets id);
    // The pictures that assets/data/<path>.txt names, one a line: icons by their numbers.
    static std::vector<SpritePtr> GetSprites(DataAssetId id, World& world);
    static SpritePtr GetSprite(DataAssetId id, int number, World& world); // none when the list is shorter
    static std::vector<std::string> GetSpriteNames(DataAssetId id);

private:
    static SceneObject* Instantiate(TemplateId id, World& world, SceneObject* parent);
    [[noreturn]] static void ThrowMissing(TemplateId id, SceneObject* made, const std::type_info& type);
};

} // namespace pino
