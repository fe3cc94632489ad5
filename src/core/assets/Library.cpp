/*
 * Turns asset ids into scene objects, texts and sprites. InfoOf supplies the path and name behind
 * an id; the path then goes to the world's Templates or to a file below data/, whose lines name
 * the pictures that Sprites looks up. A missing template or list is logged and yields nullptr or
 * an empty list, while Make ends in ThrowMissing. The one state kept here is the map of names
 * already read, which is shared by all worlds.
 */
#include "core/assets/Library.h"

#include <fmt/format.h>
#include <map>
#include <sstream>
#include <stdexcept>

#include "base/AssetFiles.h"
#include "base/Log.h"
#include "runtime/draw/Sprites.h"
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

bool Library::Has(TemplateId id, World& world) {
    return world.System<Templates>().Exists(std::string(InfoOf(id).path));
}

std::optional<std::string> Library::ReadText(TextAssets id) {
    const AssetInfo info = InfoOf(id);
    return info.path.empty() ? std::nullopt : ReadFile(AssetPath(fmt::format("data/{}.json", info.path)));
}

std::vector<std::string> Library::GetSpriteNames(DataAssetId id) {
    static std::map<DataAssetId, std::vector<std::string>> known; // rows of long lists ask again and again
    if (const auto found = known.find(id); found != known.end()) return found->second;
    const std::string path = fmt::format("data/{}.txt", InfoOf(id).path);
    const auto file = ReadFile(AssetPath(path));
    if (!file) log::Error("there is no list {}", path);
    std::vector<std::string> names;
    std::istringstream lines(file.value_or(""));
    for (std::string name; std::getline(lines, name);)
        if (!name.empty()) names.push_back(name);
    // A list that could not be read is not remembered, so the next call tries the file again and
    // logs again. An empty file is remembered as an empty list.
    if (file) known[id] = names;
    return names;
}

std::vector<SpritePtr> Library::GetSprites(DataAssetId id, World& world) {
    std::vector<SpritePtr> sprites;
    for (const std::string& name : GetSpriteNames(id)) sprites.push_back(world.System<Sprites>().Get(name));
    return sprites;
}

SpritePtr Library::GetSprite(DataAssetId id, int number, World& world) {
    const auto names = GetSpriteNames(id);
    // Numbers count the non-empty lines from 0: with three names, 2 gives the last one and 3 gives
    // nullptr. The sign is tested before the cast, which would turn -1 into a huge index.
    return number >= 0 && number < int(names.size()) ? world.System<Sprites>().Get(names[std::size_t(number)]) : nullptr;
}

void Library::ThrowMissing(TemplateId id, SceneObject* made, const std::type_info& type) {
    // The instance exists already when only its component is missing, so it is removed before the
    // throw leaves nobody holding it.
    if (made) made->Destroy();
    throw std::runtime_error(
        fmt::format("{} {}", InfoOf(id).name, made ? "has no " + NameOf(type) : "cannot be made"));
}

} // namespace pino
