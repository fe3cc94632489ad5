#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace pino {

// Screens, popups, cells, sounds and everything else that code loads are named by these members, never by a
// file. Templates.inc and Assets.inc list them with their files. Numbers are stored: a new one is the last line
// of its list, whatever it belongs to.
#define ASSET_MEMBER(id, ...) id,

enum class TemplateId {
    NONE,
#define TEMPLATE ASSET_MEMBER
#include "core/assets/Templates.inc"
};

enum class Sounds {
    NONE,
#define SOUND ASSET_MEMBER
#include "core/assets/Assets.inc"
};

enum class Scenes {
    NONE,
#define SCENE ASSET_MEMBER
#include "core/assets/Assets.inc"
};

enum class TextAssets {
    NONE,
#define TEXT_ASSET ASSET_MEMBER
#include "core/assets/Assets.inc"
};

enum class Atlases {
    NONE,
#define ATLAS ASSET_MEMBER
#include "core/assets/Assets.inc"
};

enum class DataAssetId {
    NONE,
#define DATA_ASSET ASSET_MEMBER
#include "core/assets/Assets.inc"
};

#undef ASSET_MEMBER

struct AssetInfo {
    std::string_view name; // of the member
    std::string_view path; // see the lists; for scenes their name, for atlases their key
    float volume = 1;      // for sounds
};

// Empty for NONE and for numbers that are none.
AssetInfo InfoOf(TemplateId id);
AssetInfo InfoOf(Sounds id);
AssetInfo InfoOf(Scenes id);
AssetInfo InfoOf(TextAssets id);
AssetInfo InfoOf(Atlases id);
AssetInfo InfoOf(DataAssetId id);

// By the member's name, which every instance of a template bears; NONE when it is no template's.
TemplateId FindTemplateId(std::string_view name);
// The templates that an attribute lists, with spaces between them. Throws at a name that is none.
std::vector<TemplateId> ReadTemplateIds(const std::string& names);

} // namespace pino
