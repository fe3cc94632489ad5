/*
 * Turns asset ids into names and paths, and template names back into ids. The tables come from the
 * same lists as the enums and in the same order, so that the number of an id is its row. The index
 * of template names is made from its table at the first search.
 */
#include "core/assets/AssetIds.h"

#include <span>
#include <sstream>
#include <stdexcept>
#include <unordered_map>

namespace pino {

namespace {

// An entry becomes a row here: its id as text, then its other arguments in the order of
// AssetInfo's members.
#define ASSET_INFO(id, ...) {#id, __VA_ARGS__},

// The empty row takes the place of NONE, so the first entry has number 1 here as in the enum.
constexpr AssetInfo templates[] = {
    {},
#define TEMPLATE ASSET_INFO
#include "core/assets/Templates.inc"
};

constexpr AssetInfo sounds[] = {
    {},
#define SOUND ASSET_INFO
#include "core/assets/Assets.inc"
};

constexpr AssetInfo scenes[] = {
    {},
#define SCENE ASSET_INFO
#include "core/assets/Assets.inc"
};

constexpr AssetInfo textAssets[] = {
    {},
#define TEXT_ASSET ASSET_INFO
#include "core/assets/Assets.inc"
};

constexpr AssetInfo atlases[] = {
    {},
#define ATLAS ASSET_INFO
#include "core/assets/Assets.inc"
};

constexpr AssetInfo dataAssets[] = {
    {},
#define DATA_ASSET ASSET_INFO
#include "core/assets/Assets.inc"
};

template <class Id>
AssetInfo Look(std::span<const AssetInfo> table, Id id) {
    // A negative number becomes a huge one here, so the single comparison below catches both ends.
    const auto number = static_cast<std::size_t>(id);
    return number < table.size() ? table[number] : AssetInfo();
}

} // namespace

AssetInfo InfoOf(TemplateId id) {
    return Look(templates, id);
}
AssetInfo InfoOf(Sounds id) {
    return Look(sounds, id);
}
AssetInfo InfoOf(Scenes id) {
    return Look(scenes, id);
}
AssetInfo InfoOf(TextAssets id) {
    return Look(textAssets, id);
}
AssetInfo InfoOf(Atlases id) {
    return Look(atlases, id);
}
AssetInfo InfoOf(DataAssetId id) {
    return Look(dataAssets, id);
}

TemplateId FindTemplateId(std::string_view name) {
    static const auto byName = [] {
        std::unordered_map<std::string_view, TemplateId> made;
        // Leaves out row 0, or an empty name would be found. The keys are views of literals, which
        // last as long as the program.
        for (int number = 1; number < int(std::size(templates)); ++number)
            made.emplace(templates[number].name, TemplateId(number));
        return made;
    }();
    const auto found = byName.find(name);
    return found == byName.end() ? TemplateId::NONE : found->second;
}

std::vector<TemplateId> ReadTemplateIds(const std::string& names) {
    std::vector<TemplateId> ids;
    std::istringstream words(names);
    for (std::string name; words >> name;) {
        ids.push_back(FindTemplateId(name));
        if (ids.back() == TemplateId::NONE) throw std::invalid_argument("no template \"" + name + "\"");
    }
    return ids;
}

} // namespace pino
