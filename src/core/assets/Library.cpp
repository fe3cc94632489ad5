#include "core/assets/Library.h"

#include <fmt/format.h>
#include <stdexcept>

#include "base/Log.h"
#include "runtime/templates/Templates.h"
#include "wiring/TypeKey.h"

namespace pino {

SceneObject* Library::Instantiate(TemplateId id, World& world, SceneObject* parent) {
    const AssetInfo info = InfoOf(id);
    if (info.path.empty()) {
        log::Error("there is no template {}", static_cast<int>(id));
        return nullptr;
    }
    return world.System<Templates>().Instantiate(std::string(info.path), parent, std::string(info.name));
}

void Library::ThrowMissing(TemplateId id, SceneObject* made, const std::type_info& type) {
    if (made) made->Destroy();
    throw std::runtime_error(
        fmt::format("{} {}", InfoOf(id).name, made ? "has no " + NameOf(type) : "cannot be made"));
}

} // namespace pino
