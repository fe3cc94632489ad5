/*
 * Fills the scene objects of a played round from its data. ShowRound does a whole row: it writes
 * the texts itself, leaves the sign of the game to PinoGameTypeIconView and the cards to
 * ShowCards. Rows can be used again for another round, so flags and cards are switched off as well
 * as on.
 */
#include "statistics/RoundViews.h"

#include "base/Dates.h"
#include "core/assets/Library.h"
#include "core/text/Numbers.h"
#include "events/StatisticEvent.h"
#include "game/cards/CardAtlas.h"
#include "game/rules/Table.h"
#include "runtime/draw/Image.h"
#include "runtime/input/Button.h"
#include "runtime/templates/Templates.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "ui/AvatarView.h"
#include "ui/Labels.h"

namespace pino {

void PinoGameTypeIconView::Init(int gameType) {
    const auto type = PinoGameType(gameType);
    Object().Parent()->SetActive(type != PinoGameType::LEFT_GAME);
    auto& image = Object().Require<Image>();
    // Relies on the order of the enum: whatever stands between these two must have a trump, since
    // TrumpOf is asked for it.
    if (type >= PinoGameType::DIAMONDS && type <= PinoGameType::ABGEHEN_CLUBS) {
        const auto& atlas = GetWorld().System<CardAtlas>();
        image.SetSprite(atlas.GetIcon(rules::TrumpOf(type)));
    } else if (rules::IsSpecialGame(type)) {
        // Any special game but DURCH gets the sign of UNTENDURCH, so a further one would need its
        // own case here.
        const int rule = int(type == PinoGameType::DURCH ? PinoRule::DURCH : PinoRule::UNTENDURCH);
        image.SetSprite(Library::GetSprite(DataAssetId::RULE_ICONS, rule, GetWorld()));
    }
}

void StatisticPlayerView::OnInstantiate() {
    Object().Require<Button>().onClick.AddListener(this, [this] {
        // The avatar is asked at the click and not when the listener is added, so it may get its
        // player later. Without a player nothing is sent.
        if (const auto player = Object().Require<AvatarView>().Player()) dispatcher->Dispatch(StatisticEvent::STATISTICS, player);
    });
}

// The same on every device: 18:05.
static std::string TimeOfDay(Clock::WallTime date) {
    if (date == Clock::WallTime::min()) return {}; // nobody knows when
    const std::tm time = LocalTime(date);
    // Five characters and the closing zero. strftime returns the length without that zero, which
    // becomes the length of the string.
    char text[6];
    return {text, std::strftime(text, sizeof text, "%H:%M", &time)};
}

void ShowRound(SceneObject& row, const RoundItem& round) {
    World& world = row.GetWorld();
    const Culture& culture = world.System<Localisation>().GetCulture();
    SetLabelText(row, "Text_Date", culture.Date(round.date, DateFormat::DATE));
    SetLabelText(row, "Text_Time", TimeOfDay(round.date));
    SetLabelText(row, "Text_ID", culture.Number(round.tableId));
    SceneObject& score = RequireChild(row, "Text_Chips");
    SetLabelText(score, std::to_string(round.score));
    score.Require<Text>().SetColor(world.System<Theme>().GetColor(ColorOfSign(round.score)));
    row.GetInChildren<PinoGameTypeIconView>()->Init(round.gameType);
    // The first pair spells out the type for the two in bare braces.
    for (const auto& [name, isShown] : {std::pair("League_Icon", round.isLeague), {"Chips_Icon", round.isChips}, {"Canceled_Icon", round.isCanceled}})
        RequireChild(row, name).SetActive(isShown);

    ShowCards(RequireChild(row, "Card_Content"), round.cards);
}

void ShowCards(SceneObject& hand, const std::vector<CardFace>& cards) {
    World& world = hand.GetWorld();
    // Also ends when Instantiate yields nothing, so a template that fails cannot keep it looping.
    while (hand.ChildCount() < cards.size() && world.System<Templates>().Instantiate("elements/Small_Card", &hand)) {}
    auto card = cards.begin();
    // Children beyond the last card are hidden and kept for a longer hand: with 8 cards and 10
    // children, the last two go inactive.
    hand.VisitChildren([&](SceneObject& child) {
        child.SetActive(card != cards.end());
        if (card != cards.end()) child.Require<Image>().SetSprite(world.System<CardAtlas>().GetSmallCard(*card++));
    });
}

} // namespace pino
