#pragma once
#include <map>
#include <optional>

#include "base/Json.h"
#include "profile/levels/LevelItem.h"
#include "runtime/draw/SpritePtr.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class KavrinUser;
class World;

// The user's level, and what levels unlock: one for all contexts. The game server decides, the client shows.
class Leveling : public Injectable {
public:
    int Level() const { return level; }
    int CurrentXp() const { return currentXp; } // within the level
    int EndXp() const { return endXp; }         // completes it
    int MaxLevel() const { return maxLevel; }
    void SetLevel(int newLevel, int newEndXp);
    void SetCurrentXp(int xp) { currentXp = xp; }

    // --- Experience of tables, which the lobby has yet to show
    void AddProgress(LevelProgress progress);
    const std::vector<LevelProgress>& Progress() const { return progressQueue; } // the oldest first
    const LevelUp* NextLevelUp() const; // or none
    // Takes over what comes next, up to a new level. Without one all is taken over.
    std::optional<LevelUp> TakeLevelUp();
    // Takes over the last one, which stays.
    void ApplyProgress();

    // --- Items. Each id is there once, and no avatar shape ever.
    void AddLevelItems(const std::vector<LevelItem>& newItems); // tells ITEMS_CHANGED
    const std::vector<LevelItem>& Items() const { return items; } // by level, then type
    bool hasAllItems = false; // until then only those of the kinds that were looked at
    std::vector<LevelItem> Items(LevelItemType type) const;       // ALL for all
    const LevelItem* FindItem(std::string_view id) const;
    void SelectItem(const LevelItem& item); // tells ITEM_SELECTED, for a frame FRAME_SELECTED before it
    static constexpr const char* noFrame = "avtf_0_0";
    std::string selectedTableId, selectedCardBackId, selectedShape, selectedFrame = noFrame;
    std::string& Selected(LevelItemType type); // one of these
    struct Choice {
        std::string former; // as the game server knows it
        LevelItem item = {};
    };
    std::map<LevelItemType, Choice> unheard; // it may not have got these: the same user's next login tells them again

    // --- Pictures. They outlast a logout.
    using Pictures = std::map<std::string, std::string, std::less<>>; // what Sprites calls them, by the items' ids
    bool HasItemAtlas() const { return !itemAtlas.empty(); }
    void SetItemAtlas(Pictures atlas); // tells ITEM_ATLAS_LOADED
    SpritePtr GetThumbNail(std::string_view id) const; // or none
    const SpritePtr& RawAvatar() const { return rawAvatar; } // the user's own picture, without its frame; or none
    void SetRawAvatar(SpritePtr picture);                    // tells RAW_AVATAR_RECEIVED

    // --- From the services
    void Read(const Json& userSettings);       // with the welcome
    void ReadLogin(const TypedObject& answer); // of the game server, which counts more
    // At the logout. Experience that was not shown stays for the same user's next login.
    void Reset();

private:
    void Reach(const LevelUp& levelUp); // unless he is there already
    void Mark(LevelItem& item) const;

    Inject<EventDispatcher> dispatcher{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};

    int level = 0, currentXp = 0, endXp = 0, maxLevel = 0;
    std::vector<LevelProgress> progressQueue;
    std::string progressOwner; // uid
    std::vector<LevelItem> items;
    Pictures itemAtlas;
    SpritePtr rawAvatar;
};

} // namespace pino
