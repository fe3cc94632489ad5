/*
 * Builds the large result of a round: a verdict on the declarer and, for each team, its players,
 * total, card piles and the items that make up its score. On registering, the mediator hands the
 * table's round data to the popup's Init, which makes one PlayerRoundDataView per team. Each of
 * these fills its fixed parts first and then turns the list from ListRoundEndItems into objects.
 * The way out is through the view's close signal, which the mediator answers with
 * ROUND_RESULT_REMOVED, or through the start of the next round.
 */
#include "table/phases/RoundEndPopup.h"

#include "core/assets/Library.h"
#include "core/popups/GoldenButtonKey.h"
#include "core/sound/SoundService.h"
#include "core/text/Icons.h"
#include "core/text/Numbers.h"
#include "core/views/PopupContainer.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/layout/Groups.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Text.h"
#include "table/cards/CardViews.h"
#include "table/phases/MeldingViews.h"
#include "table/seats/PlayersView.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"

namespace pino {

namespace {

// What a player has won or lost besides the points: "+0.25" with its sign. Nothing for nothing.
void ShowChange(SceneObject& label, double change, int decimals, TextIcon icon) {
    const auto& culture = label.GetWorld().System<Localisation>().GetCulture();
    const std::string number = (change > 0 ? "+" : "") + culture.Number(change, decimals);
    label.SetActive(change != 0);
    // Only the number is literal text. The icon is joined on outside of it, so that it still works
    // as markup.
    SetLabelText(label, Markup::Literal(number) + Icon(icon));
    label.Require<Text>().SetColor(label.GetWorld().System<Theme>().GetColor(ColorOfSign(change)));
}

} // namespace

// Meant for a newly made view: the rows and cards are added to what is there, and nothing is
// cleared.
void PlayerRoundDataView::Init(const RoundEndData& round, const RoundEndPlayerData& team, const GameModel& table) {
    ShowPlayers(team);
    ShowSignedNumber(RequireChild(Object(), "Total_Text"), team.score, true);
    SetLabelNumber(Object(), "Game_Value", team.GetPointSum());
    // Whoever gives up loses his bid, whatever he has laid away. Nobody counts points where all or no tricks win.
    const bool isGivenUp = team.score < 0 && rules::IsGiveUp(team.gameType);
    // This goes by team, not by round: after a give-up, a team whose score is not negative still
    // sees its sum.
    RequireChild(Object(), "Sum").SetActive(!isGivenUp && !rules::IsSpecialGame(team.gameType));
    ShowPiles(round, team.isBiddingWinner, table);
    // A team without melds has none to lose, so it never sees this line.
    RequireChild(Object(), "Text_No_Trick").SetActive(!team.melds.empty() && !team.AreMeldsSafe());
    if (team.tableRules.IsAmerican()) SetLabelTerm(Object(), "Text_No_Trick", "game/popups/round_end/no_points");
    SceneObject& list = RequireChild(Object(), "Rows");
    // The rule is stated the other way round: NO_DABB active means hasDabb is false, and the
    // dabb's points get no row.
    for (const RoundEndItem& item : ListRoundEndItems(team, !table.IsRuleActive(PinoRule::NO_DABB))) AddItem(list, item);
}

// The template has two blocks; a player on his own leaves the second one hidden. Skill and chips
// belong to the players by index, and either list may be shorter: a missing entry counts as 0, for
// which ShowChange hides the label.
void PlayerRoundDataView::ShowPlayers(const RoundEndPlayerData& team) {
    for (std::size_t i = 0; i < 2; ++i) {
        SceneObject& block = RequireChild(Object(), "Avatar_Content_" + std::to_string(i));
        block.SetActive(i < team.players.size());
        if (i >= team.players.size()) continue;
        block.Require<SeatPlayerView>().SetPlayer(team.players[i]->info);
        ShowChange(RequireChild(block, "Skill_Value"), i < team.skill.size() ? team.skill[i] : 0, 2, TextIcon::GEM);
        ShowChange(RequireChild(block, "Chips_Value"), i < team.chips.size() ? team.chips[i] : 0, 0, TextIcon::CHIP);
    }
}

// What the declarer has taken up and laid away; with trading, what partners gave each other.
void PlayerRoundDataView::ShowPiles(const RoundEndData& round, bool isDeclarers, const GameModel& table) {
    const bool hasTrading = table.IsRuleActive(PinoRule::TRADING);
    // Only the declarer's team has this part. Trading shows it even when there was no dabb;
    // without trading, an empty dabb hides it.
    RequireChild(Object(), "Container_Dabb").SetActive(isDeclarers && (hasTrading || !round.originalDabb.empty()));
    const auto show = [&](const char* name, const std::vector<CardFace>& cards) {
        SceneObject& pile = RequireChild(Object(), name);
        pile.SetActive(!cards.empty());
        for (const CardPtr& card : MakeCards(cards)) {
            auto& picture = Library::Make<CardViewSmall>(TemplateId::CARD_SMALL, RequireChild(pile, "Card_Content"));
            picture.Init(card);
            // Gives the layout a fixed size for each small card.
            picture.Object().AddComponent<LayoutElement>().SetPreferred({18, 29});
        }
    };
    // With trading, both dabb piles are given no cards and so hide themselves, even if the round
    // has some.
    show("Container_Original_Dabb", hasTrading ? std::vector<CardFace>() : round.originalDabb);
    show("Container_Discarded_Dabb", hasTrading ? std::vector<CardFace>() : round.discardedDabb);
    show("Container_Received_Trading", round.tradeReceived);
    show("Container_Discarded_Trading", round.tradeDiscarded);
    // For the declarer himself the template's own texts stay. This has to remain the last part,
    // since nothing below it runs for him.
    if (round.declarer->isMe) return;
    const std::string declarer = SeatName(*round.declarer->info, GetWorld().System<Localisation>());
    SetLabelTerm(Object(), "Text_Received", "game/popups/round_end/to_declarer", {declarer});
    SetLabelTerm(Object(), "Text_Given", "game/popups/round_end/from_declarer", {declarer});
}

// Makes the object for one item under the given list. A grid calls this again with itself as the
// list, so its cells are built by the same cases as the rows outside.
void PlayerRoundDataView::AddItem(SceneObject& list, const RoundEndItem& item) {
    const auto add = [&](TemplateId id) -> SceneObject& { return Library::Make<LayoutElement>(id, list).Object(); };
    switch (item.type) {
        case RoundEndItem::Type::LABEL:
            return SetLabelTerm(add(TemplateId::ROUND_END_DATA_LABEL), item.term);
        case RoundEndItem::Type::GRID: {
            SceneObject& grid = add(TemplateId::ROUND_END_GRID);
            // Melds have longer names than cards.
            if (std::ranges::any_of(item.cells, [](const auto& cell) { return cell.type == RoundEndItem::Type::MELD; }))
                grid.Require<Grid>().SetCellSize({132, 20});
            for (const RoundEndItem& cell : item.cells) AddItem(grid, cell);
            return;
        }
        case RoundEndItem::Type::MELD: {
            auto& meld = add(TemplateId::ROUND_END_MELDING).Require<MeldingView>();
            meld.Init(item.meld);
            return meld.SetPoints(item.value);
        }
        case RoundEndItem::Type::CARD: {
            SceneObject& cards = add(TemplateId::ROUND_END_CARD);
            SetLabelTerm(cards, "Label_Text", "game/popups/round_end/cards",
                         {item.count, Term{ValueTerm(item.cardValue, item.count)}});
            // CountCards gives 0 in a special game: three aces are then named with their count,
            // but without a number of points.
            RequireChild(cards, "Value_Text").SetActive(item.value != 0);
            return SetLabelNumber(cards, "Value_Text", item.value);
        }
        case RoundEndItem::Type::VALUE: {
            SceneObject& value = add(TemplateId::ROUND_END_VALUE);
            SetLabelTerm(value, "Label_Text", item.term);
            return SetLabelNumber(value, "Value_Text", item.value);
        }
    }
}

// ---

void RoundEndPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    SetStretchedPopupParent(Object(), PopupContainer::GAME);
    Object().AddComponent<GoldenButtonKey>(); // the table's other dialogs ask about the cards
    Connect("Button_Continue", onContinue);
    // The click is passed on by the signal's own Dispatch, so the mediator needs to know only
    // onShare, not the button.
    RequireChild(Object(), "Button_Share").Require<KavrinButton>().onLinkClick.AddListener(&onShare, &Signal<>::Dispatch);
    onContinue.AddListener(this, &RoundEndPopupView::OnClickClose);
}

// The round must have a declarer: his name is read before any team is looked at.
void RoundEndPopupView::Init(const RoundEndData& round, const GameModel& table) {
    GetWorld().System<SoundService>().Play(Sounds::ROUND_END);
    const std::string declarer = SeatName(*round.declarer->info, GetWorld().System<Localisation>());
    for (const RoundEndPlayerData& team : round.playerDataList) {
        // Placed by role, not by position in the list, so the teams may come in any order. All
        // teams but the declarer's share the second container: with three single players, one
        // stands first and two second.
        SceneObject& place = RequireChild(Object(), team.isBiddingWinner ? "Container_First" : "Container_Second");
        Library::Make<PlayerRoundDataView>(TemplateId::PLAYER_BIG_DATA_VIEW, place).Init(round, team, table);
        // The wording already tells a win from a loss, so the amount goes in without its sign: a
        // score of -500 is passed as 500.
        if (team.isBiddingWinner)
            SetLabelTerm(Object(), "Text_Verdict", VerdictTerm(team), {declarer, team.bidValue, std::abs(team.score)});
    }
}

void RoundEndPopupMediator::UpdateListeners(bool toAdd) {
    TablePopupMediator::UpdateListeners(toAdd);
    view->onClose.UpdateListener(toAdd, this, &RoundEndPopupMediator::OnClose);
    view->onShare.UpdateListener(toAdd, this, &RoundEndPopupMediator::OnShare);
    // The next round does not wait for the button: its start ends a popup that is still open.
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::ROUND_START, this, &RoundEndPopupMediator::End);
}

void RoundEndPopupMediator::OnRegister() {
    // The view is filled only here, as it needs the table's data. Without any, it goes the same
    // way as after a press on the continue button.
    if (table->roundEndData) view->Init(*table->roundEndData, *table);
    else view->OnClickClose();
}

} // namespace pino
