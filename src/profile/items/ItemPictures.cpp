/*
 * Loads the card back and the table picture that are wanted now. Execute asks the subclass for an
 * Address, loads it through the image service and hands the result to the subclass's Show: the
 * card back goes into the card atlas, the table out as an event. Both addresses are built from an
 * item id that has to pass IsItemId.
 */
#include "profile/items/ItemPictures.h"

#include "core/assets/ImageService.h"
#include "core/config/ClientSetup.h"
#include "core/screens/ScreenModel.h"
#include "events/LevelEvent.h"
#include "game/cards/CardAtlas.h"
#include "game/table/GameModel.h"
#include "profile/Settings.h"
#include "profile/levels/Leveling.h"

namespace pino {

namespace {

constexpr const char* folder = "asset-bundles/v4/";

bool IsItemId(std::string_view id, std::string_view kind) {
    // The prefix alone is no id. "cb_12" passes, while "cb_" and "cb_1/2" do not, so an id cannot
    // add a folder to the address.
    if (!id.starts_with(kind) || id.size() == kind.size()) return false;
    return id.substr(kind.size()).find_first_not_of("0123456789_") == id.npos;
}

// All backs are 408 pixels high; decks differ in their proportions.
int BackWidth(CardDeck deck) {
    using enum CardDeck;
    switch (deck) {
        case ASS_FRENCH:
        case ASS_TOURNAMENT:
        case ASS_GERMAN:
            return 268;
        case ASS_BAVARIAN:
        case ASS_FRANCONIAN:
            return 232;
        case QV_BAVARIAN:
        case QV_PINOCHLE:
            return 254;
        default:
            return 288;
    }
}

} // namespace

std::string CardBackAddress(const std::string& assets, std::string_view id, CardDeck deck) {
    if (!IsItemId(id, "cb_")) return {};
    return fmt::format("{}{}cardBacks/{}x408/{}.png", assets, folder, BackWidth(deck), id);
}

std::string TableAddress(const std::string& assets, std::string_view id) {
    return IsItemId(id, "tbl_") ? fmt::format("{}{}tables/{}.jpg", assets, folder, id) : std::string();
}

const std::string& ItemPictureCommand::Choose(const std::string& own, const std::string& hosts) const {
    // Returns one of its arguments by reference, so both must outlive the use of the result. An
    // empty host id falls back to the player's own.
    return settings->UsesHostSkin() && !hosts.empty() ? hosts : own;
}

void ItemPictureCommand::Execute() {
    const std::string address = Address();
    if (address.empty()) return;
    images->Load(address, {this, [this, address](const SpritePtr& picture) {
        // Address is worked out anew: if cb_3 was asked for and cb_7 is selected before it
        // arrives, the two differ and cb_3 is not shown.
        if (picture && address == Address()) Show(picture);
    }}, isKept);
}

std::string LoadCardBackCommand::Address() const {
    // Data without a screen gives null and counts as no tutorial. In the tutorial the host's back
    // is ignored.
    const auto* screen = FindData<AppScreen>();
    const bool isTutorial = screen && *screen == AppScreen::TUTORIAL;
    const std::string& own = leveling->selectedCardBackId;
    return CardBackAddress(setup->AssetAddress(), isTutorial ? own : Choose(own, table->hostCardBackId), settings->Deck());
}

void LoadCardBackCommand::Show(const SpritePtr& picture) { world->System<CardAtlas>().SetBack(picture); }

std::string LoadTableCommand::Address() const {
    return TableAddress(setup->AssetAddress(), Choose(leveling->selectedTableId, table->hostTableId));
}

void LoadTableCommand::Show(const SpritePtr& picture) { dispatcher->Dispatch(LevelEvent::TABLE_LOADED, picture); }

} // namespace pino
