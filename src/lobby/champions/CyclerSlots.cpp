/*
 * Turns two server messages into the entries of the lobby's carousel. Each message is an array in
 * which the position, plus an offset, gives the type of the slot. Both are kept as they came, so
 * that Refresh can read them again in another language. Once each has arrived, every further
 * message or refresh announces the entries anew.
 */
#include "lobby/champions/CyclerSlots.h"

#include <optional>

#include "base/Log.h"
#include "connection/user/KavrinUser.h"
#include "core/config/AppConfig.h"
#include "events/AppEvent.h"
#include "people/PlayerInfo.h"
#include "runtime/text/Localisation.h"
#include "wiring/EventDispatcher.h"

namespace pino {

namespace {

constexpr int liveAwards = 100; // the first type of the second message

// By language; "*" is for all others.
std::optional<BlogInfo> ReadBlog(const TypedObject& texts, const std::string& language) {
    const auto* text = texts.Find<TypedArray>(language);
    if (!text) text = texts.Find<TypedArray>("*");
    if (!text) return {};
    // Title and text are required; the picture and the link may be missing and are then empty.
    return BlogInfo{text->Get<Utf>(0), text->Get<Utf>(1), text->GetOr<Utf>(2, ""), text->GetOr<Utf>(3, "")};
}

CyclerSlot ReadSlot(CyclerSlotType type, const TypedArray& node) {
    CyclerSlot slot{.type = type};
    if (type == CyclerSlotType::CLAN) slot.clan = ClanInfo::Read(node.Get<TypedArray>(0));
    else slot.player = PlayerInfo::Read(node.Get<TypedArray>(0));
    // The newest member has no numbers, so reading must stop before node 1.
    if (type == CyclerSlotType::NEWEST) return slot;
    const auto& numbers = node.Get<TypedArray>(1);
    slot.score = numbers.Get<Int>(0);
    // The second number is a Byte for a round and an Int for the others; for WINS there is none,
    // and rounds stays 0.
    if (type == CyclerSlotType::ROUND) slot.rounds = numbers.Get<Byte>(1);
    else if (type != CyclerSlotType::WINS) slot.rounds = numbers.Get<Int>(1);
    return slot;
}

} // namespace

void CyclerSlots::Create(const TypedArray& nodes, int offset) {
    const std::string language = world->System<Localisation>().Language();
    for (std::size_t i = 0; i < nodes.Size(); ++i) {
        const auto type = CyclerSlotType(offset + int(i));
        // Skips positions without a type: with offset 0, position 5 falls between CLAN (3) and
        // BLOG (100); with offset 100, position 5 gives 105, beyond SCORE (104).
        if (type > CyclerSlotType::SCORE || (type > CyclerSlotType::CLAN && type < CyclerSlotType::BLOG)) continue;
        // One that is broken leaves the old one and all others as they are.
        Guarded("a champion", [&] {
            std::optional<CyclerSlot> made;
            if (type == CyclerSlotType::BLOG) {
                const auto* texts = nodes.Find<TypedObject>(i);
                if (!texts) return;
                if (auto blog = ReadBlog(*texts, language)) made = CyclerSlot{.type = type, .blog = std::move(*blog)};
            } else {
                const auto* node = nodes.Find<TypedArray>(i);
                if (!node || node->IsEmpty() || node->Get<TypedArray>(0).IsEmpty()) return; // nobody yet
                // Without clans, made stays empty, and the lines below remove a clan that was
                // there before.
                if (type != CyclerSlotType::CLAN || world->System<AppConfig>().hasClans) made = ReadSlot(type, *node);
            }
            // Only after reading has succeeded, as an exception in ReadSlot must not cost the old
            // entry. The new one goes to the end of the list.
            std::erase_if(entries, [&](const CyclerSlot& slot) { return slot.type == type; });
            // The player isn't shown to himself as the newest member; the previous one is gone all
            // the same.
            const bool greetsHimself = made && type == CyclerSlotType::NEWEST && user->IsMe(*made->player);
            if (made && !greetsHimself) entries.push_back(std::move(*made));
        });
    }
}

void CyclerSlots::CreateChampions(const TypedArray& data) {
    // Kept for Refresh, which has no message of its own to read.
    championsData = data;
    Create(data, 0);
    championsLoaded = true;
    CheckReady();
}

void CyclerSlots::CreateLiveAwards(const TypedArray& data) {
    liveAwardsData = data;
    Create(data, liveAwards);
    liveAwardsLoaded = true;
    CheckReady();
}

void CyclerSlots::Refresh() {
    // If a message hasn't come yet, its array is still empty and Create does nothing.
    Create(championsData, 0);
    Create(liveAwardsData, liveAwards);
    CheckReady();
}

void CyclerSlots::CheckReady() {
    if (IsReady()) dispatcher->Dispatch(AppEvent::CHAMPIONS_LOADED);
}

} // namespace pino
