/*
 * Holds the list of tables, card backs and avatar frames with the level that unlocks each, and
 * remembers which table and card back a player uses. The list is built once and shared by the
 * lookups and the messages to clients. Select checks a choice against it, stores it and changes
 * the account in memory; Complete reads the stored choices back when an account is taken into use.
 * Welcome and LogIn then report the account's current look. Frames take another way: Select checks
 * them but stores nothing.
 */
#include "practice/profile/Items.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "practice/House.h"
#include "practice/pictures/Pictures.h"

namespace pino::practice {

// Built at the first call and constant from then on, so references and iterators into it stay
// valid.
const std::vector<GameItem>& AllItems() {
    static const std::vector<GameItem> items = [] {
        std::vector<GameItem> all;
        // Everybody starts with two tables, two card backs and the plain frame.
        constexpr int levels[pictures::COUNT]{1, 1, 3, 6, 10, 15};
        for (int i = 1; i <= pictures::COUNT; ++i) {
            all.push_back({fmt::format("tbl_{}", i), levels[i - 1], ItemType::TABLE, i == pictures::COUNT});
            // From the third on, a card back comes one level after its table: tbl_3 at 3, cb_3 at
            // 4. The last of each kind is secret.
            all.push_back({fmt::format("cb_{}", i), levels[i - 1] + (i > 2), ItemType::CARD_BACK, i == pictures::COUNT});
        }
        all.push_back({"avtf_0_0", 1, ItemType::AVATAR_FRAME});
        // Each further shape costs 2 levels and each further frame 5, so avtf_1_2 needs 1 + 2 + 5
        // = 8. Just the last frame of the last shape is secret.
        for (int shape = 0; shape < pictures::SHAPES; ++shape)
            for (int frame = 1; frame <= pictures::FRAMES; ++frame)
                all.push_back({fmt::format("avtf_{}_{}", shape, frame), 1 + 2 * shape + 5 * (frame - 1), ItemType::AVATAR_FRAME,
                               shape == pictures::SHAPES - 1 && frame == pictures::FRAMES});
        // Stable, so items of one level keep the order in which they were added: tbl_1, cb_1,
        // tbl_2, cb_2, then avtf_0_0.
        std::ranges::stable_sort(all, {}, &GameItem::level);
        return all;
    }();
    return items;
}

// An id that is not in the list counts as locked at every level.
bool IsUnlocked(std::string_view id, int level) {
    const auto found = std::ranges::find(AllItems(), id, &GameItem::id);
    return found != AllItems().end() && found->level <= level;
}

// Takes what this very level brings, not what came before it. A level without items gives an empty
// array.
TypedArray ItemsOfLevel(int level) {
    TypedArray items;
    for (const GameItem& item : AllItems())
        if (item.level == level) items.Add(TypedArray{item.id, Short(item.type)});
    return items;
}

namespace {

TypedArray ListOf(std::initializer_list<ItemType> types) {
    TypedArray list;
    for (const GameItem& item : AllItems())
        if (std::ranges::find(types, item.type) != types.end())
            list.Add(TypedArray{item.id, Short(item.level), Short(item.type), Byte(item.isSecret)});
    return list;
}

} // namespace

Items::Items(House& aHouse) : house(aHouse) {
    using enum ServerCommandTypes;
    house.database.Build("items", {"CREATE TABLE chosen_items (uid INTEGER NOT NULL, type INTEGER NOT NULL, id TEXT NOT NULL, "
                                   "PRIMARY KEY (uid, type))"});
    house.accounts.OnUse([this](Account& account) { Complete(account); });
    Desk& desk = house.desk;
    desk.OnWelcome(this, &Items::Welcome);
    desk.OnLogin(this, &Items::LogIn);
    desk.OnMessage(UNLOCKS_LEVELING_ALL, this, &Items::SendAll);
    desk.OnMessage(UNLOCKS_TABLES, this, &Items::SendTables);
    desk.OnMessage(UNLOCKS_CARD_BACKS, this, &Items::SendCardBacks);
    desk.OnMessage(UNLOCKS_AVATARS, this, &Items::SendFrames);
    desk.OnMessage(UNLOCK_ITEM_SET, this, &Items::Select);
}

// One row for each type, as the table's key demands. A type without a row leaves the account's
// present item alone.
void Items::Complete(Account& account) const {
    for (auto row = house.database.Query("SELECT type, id FROM chosen_items WHERE uid = ?", account.uid); row.Next();)
        account.ItemOf(int(row.Number(0))) = row.Text(1);
}

// Merges into userSettings instead of assigning it, since Settings::Welcome writes to the same
// object and either may run first.
void Items::Welcome(const Account& account, nlohmann::json& answer) {
    answer["userSettings"].update({{"table", account.look.table},
                                   {"card_back", account.look.cardBack},
                                   {"avt_frame", account.look.frame},
                                   {"avt_shape", account.look.shape}});
}

void Items::LogIn(Player& player, TypedObject& answer) {
    const auto& look = player.account->look;
    answer.Set("settings", TypedArray{look.table, look.cardBack});
}

// --- What there is

void Items::SendAll(Player& player, const TypedArray&) {
    player.Send(ServerCommandTypes::UNLOCKS_LEVELING_ALL,
                ListOf({ItemType::TABLE, ItemType::CARD_BACK, ItemType::AVATAR_FRAME}));
}

void Items::SendTables(Player& player, const TypedArray&) {
    player.Send(ServerCommandTypes::UNLOCKS_TABLES, ListOf({ItemType::TABLE}));
}

void Items::SendCardBacks(Player& player, const TypedArray&) {
    player.Send(ServerCommandTypes::UNLOCKS_CARD_BACKS, ListOf({ItemType::CARD_BACK}));
}

void Items::SendFrames(Player& player, const TypedArray&) {
    // The frames are the second of three lists; the empty arrays keep them in that place.
    player.Send(ServerCommandTypes::UNLOCKS_AVATARS, TypedArray().Add(TypedArray()).Add(ListOf({ItemType::AVATAR_FRAME})).Add(TypedArray()));
}

// --- A choice

void Items::Select(Player& player, const TypedArray& arguments) {
    // Type and id must both fit: tbl_1 sent with the type of a card back is refused, like an
    // unknown id or one above the player's level.
    const int type = arguments.Get<Short>(0);
    const auto& id = arguments.Get<Utf>(1);
    const auto item = std::ranges::find(AllItems(), id, &GameItem::id);
    if (item == AllItems().end() || int(item->type) != type || item->level > player.account->level) throw Refusal(NOT_OFFERED);
    // A frame belongs to a picture: it counts for others when that is saved.
    if (item->type == ItemType::AVATAR_FRAME) return;
    // Replaces the earlier choice of this type. The stored number is the value of ItemType, which
    // Complete hands back to ItemOf, so renumbering the enum would mix up saved choices.
    house.database.Run("INSERT OR REPLACE INTO chosen_items VALUES (?, ?, ?)", player.account->uid, type, id);
    player.account->ItemOf(type) = id;
}

} // namespace pino::practice
