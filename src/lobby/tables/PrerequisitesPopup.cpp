/*
 * Shows what a table offers and asks for, as a tooltip beside its row and as a popup with a join
 * button. Both fill their facts through ShowTableFacts, so a new fact needs its line in both
 * templates. The popup is made by PrerequesitesPopupCommand, listens to its entry and draws itself
 * anew at each change. A press on its button goes through the mediator as JOIN_REQUEST, the same
 * event that a tap on the row sends, so the checks for joining are not repeated here.
 */
#include "lobby/tables/PrerequisitesPopup.h"

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/text/Numbers.h"
#include "core/views/PopupContainer.h"
#include "game/rules/Table.h"
#include "game/table/ShowRule.h"
#include "lobby/tables/GamelistEvent.h"
#include "lobby/tables/GamelistView.h"
#include "lobby/tables/JoinCommands.h"
#include "lobby/tables/SeatViews.h"
#include "runtime/draw/Image.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

void PrerequisitesesPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    OnClick(*this, "Button_Join", &PrerequisitesesPopupView::OnJoin);
}

void ShowTableFacts(SceneObject& place, const GamelistEntry& entry, const AppConfig& config) {
    const auto& texts = place.GetWorld().System<Localisation>();
    const Culture& culture = texts.GetCulture();
    // Switches a line on or off and writes its value only when it is on. RequireChild is called
    // either way, so the line must exist in the template even when it stays hidden.
    const auto show = [&](const char* line, bool isShown, const std::string& value) {
        SceneObject& fact = RequireChild(place, line);
        fact.SetActive(isShown);
        if (isShown) SetLabelText(fact, "Text_Value", value);
    };
    const bool hasStake = entry.chips > 0;
    show("Line_Rounds", true, std::to_string(entry.rounds));
    show("Line_Fee", true, hasStake ? culture.Number(entry.chips) : texts.Translate("lang/lobby/table/no_stake"));
    // The picture in the fee line belongs to a number of chips and goes when the line says in
    // words that there is no stake.
    RequireChild(place, "Line_Fee").GetInChildren<Image>()->Object().SetActive(hasStake);
    show("Line_Jackpot", hasStake, culture.Number(rules::Jackpot(entry.chips, entry.maxPlayers, float(config.chipsTribute))));
    // Stays 0 where the rules know no such penalty, which hides the line below.
    const int downbid = GameConfig().hasOverbidPenalty ? config.Downbid(entry.chips) : 0;
    show("Line_Downbid", downbid > 0, culture.Number(downbid));
    // The entry holds experience points, but the player is shown stars.
    show("Line_Skill", entry.requiredExperience > 0, std::to_string(StarsOf(entry.requiredExperience)));
    show("Line_Trust", entry.requiredTrust > 0, std::to_string(entry.requiredTrust) + "%");
    RequireChild(place, "Text_Payout_Info").SetActive(hasStake && ShowTablePayoutInfo(entry.maxPlayers));
    RequireChild(place, "Text_Privacy").SetActive(entry.privacy != GamePrivacy::PUBLIC);
    // The term is also set for a public table, where it can't be seen because the line above has
    // hidden the label.
    SetLabelTerm(place, "Text_Privacy", entry.privacy == GamePrivacy::PRIVATE ? "lang/lobby/privacy/private"
                                                                              : "lang/lobby/privacy/clan_internal");
}

void GamelistTooltipCreatorView::OnInstantiate() {
    TooltipCreatorView::OnInstantiate();
    Init("lang/lobby/table/details", {}, TemplateId::TOOLTIP_GAMELIST_ENTRY_STATS);
}

void GamelistTooltipCreatorView::Fill(SceneObject& made) {
    TooltipCreatorView::Fill(made);
    // The row is found through the parents, so this view has to hang below a GamelistEntryView. A
    // row that has no entry bound yet leaves the facts as the template has them.
    const GamelistEntryPtr& entry = Object().GetInParents<GamelistEntryView>()->Entry();
    if (!entry) return;
    ShowTableFacts(made, *entry, GetWorld().System<AppConfig>());
    ShowRules(RequireChild(made, "Rules"), entry->customRules, std::string(InfoOf(TemplateId::TOOLTIP_RULE).path));
}

// Must follow the making of the popup at once, with an entry that is not null: Refresh and OnJoin
// both count on it. User and entry are set before the first Refresh, which reads them.
void PrerequisitesesPopupView::Init(GamelistEntryPtr newEntry, const KavrinUser& player) {
    user = &player;
    entry = std::move(newEntry);
    entry->onChanged.AddListener(this, &PrerequisitesesPopupView::Refresh);
    entry->onPlayersChanged.AddListener(this, &PrerequisitesesPopupView::Refresh);
    entry->onPlayerJoined.AddListener(this, &PrerequisitesesPopupView::Refresh);
    Refresh();
}

// While he reads, others sit down, and the table may go.
void PrerequisitesesPopupView::Refresh() {
    ShowSeats(RequireChild(Object(), "Seats").Children(), entry.get());
    ShowTableFacts(Object(), *entry, GetWorld().System<AppConfig>());
    RequireChild(Object(), "Container_Rules").SetActive(!entry->customRules.empty());
    ShowRules(RequireChild(Object(), "Rules"), entry->customRules, std::string(InfoOf(TemplateId::GAME_RULE_MINI).path));

    // A button that leads on, or what keeps him from this table.
    const bool isMine = entry->IsPlayersGame();
    std::optional<Lack> lack;
    // At his own table the player lacks nothing. A closed table comes before any personal lack,
    // since improving would not help there. That Lack has no headline, and only its message is
    // used here.
    if (!isMine) lack = entry->closed ? Lack{.message = "lang/errors/server_internal/ROOM_LOCKED"} : LackFor(*user, *entry);
    Button& join = RequireChild(Object(), "Button_Join").Require<Button>();
    // The button and the text never show together, but both can be missing: a table that is open,
    // asks nothing he lacks and yet is not joinable shows neither.
    join.Object().SetActive(!entry->closed && !lack && (entry->IsJoinable() || isMine));
    // At his own table the button stays in sight but can't be pressed, as he already has his seat.
    join.SetInteractable(!isMine);
    RequireChild(Object(), "Text_Lack").SetActive(lack.has_value());
    if (lack) SetLabelTerm(Object(), "Text_Lack", lack->message, lack->values);
}

void PrerequisitesesPopupView::OnJoin() {
    // The mediator reads the entry from this view while the signal runs, so the popup may be
    // destroyed only afterwards.
    onJoin.Dispatch();
    Object().Destroy();
}

void PrerequisitesPopupMediator::UpdateListeners(bool toAdd) {
    view->onJoin.UpdateListener(toAdd, this, &PrerequisitesPopupMediator::OnJoin);
}

void PrerequisitesPopupMediator::OnJoin() {
    dispatcher->Dispatch(GamelistEntryViewEvent::JOIN_REQUEST, view->Entry());
}

void PrerequesitesPopupCommand::Execute() {
    const auto& entry = Data<GamelistEntryPtr>();
    // The table may have closed between the tap and this command, and then there is nothing left
    // to show.
    if (!entry || entry->closed) return;
    Library::Make<PrerequisitesesPopupView>(TemplateId::POPUP_PREREQUESITES, *world).Init(entry, *user);
}

} // namespace pino
