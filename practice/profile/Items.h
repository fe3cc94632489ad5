#pragma once
#include <string_view>
#include <vector>

#include "practice/Desk.h"

namespace pino::practice {

struct House;

// Tables, card backs and frames that levels unlock, and which of them each player has chosen.
class Items {
public:
    explicit Items(House& house);

private:
    void Complete(Account& account) const;
    void Welcome(const Account& account, nlohmann::json& answer);
    void LogIn(Player& player, TypedObject& answer);
    void SendAll(Player& player, const TypedArray& arguments);
    void SendTables(Player& player, const TypedArray& arguments);
    void SendCardBacks(Player& player, const TypedArray& arguments);
    void SendFrames(Player& player, const TypedArray& arguments);
    void Select(Player& player, const TypedArray& arguments);

    House& house;
};

enum class ItemType { TABLE = 1, CARD_BACK, AVATAR_SHAPE, AVATAR_FRAME };

struct GameItem {
    std::string id;
    int level; // that unlocks it
    ItemType type;
    bool isSecret = false; // has no name before
};
const std::vector<GameItem>& AllItems(); // by level
bool IsUnlocked(std::string_view id, int level);
// As messages carry what a new level brings.
TypedArray ItemsOfLevel(int level);

} // namespace pino::practice
