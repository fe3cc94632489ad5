#include "lobby/tables/GamelistView.h"

#include "base/Encoding.h"
#include "core/assets/Library.h"
#include "core/context/AppEvent.h"
#include "game/rules/Table.h"
#include "game/table/TableSurroundings.h"
#include "lobby/LobbyEvent.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Shape.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"

namespace pino {

// --- The list

GamelistView::~GamelistView() { --instanceCount; }

void GamelistView::OnInstantiate() {
    ++instanceCount;
    list = Object().GetInChildren<RecyclingList>();
    list->SetSource(*this);
    list->onCellShown.AddListener(this, &GamelistView::OnCellShown);
    list->onCellHidden.AddListener(this, &GamelistView::OnCellHidden);
}

void GamelistView::Create(const std::vector<GamelistEntryPtr>& newEntries) {
    entries = &newEntries;
    list->Reload();
}

void GamelistView::ReloadData() { list->Reload(); }
void GamelistView::ResizeData() { list->ReloadInPlace(); }

std::string GamelistView::CellTemplate(int) {
    const bool isMobile = GetWorld().System<Screen>().IsMobile();
    return std::string(InfoOf(isMobile ? TemplateId::GAMELIST_ENTRY_MOBILE : TemplateId::GAMELIST_ENTRY_DESKTOP).path);
}

void GamelistView::FillCell(SceneObject& cell, int index) {
    cell.Require<GamelistEntryView>().Bind((*entries)[index]);
}

void GamelistView::OnCellShown(SceneObject&, int index) {
    if (index < CellCount()) (*entries)[index]->visible = true;
    TellVisible();
}

void GamelistView::OnCellHidden(SceneObject&, int index) {
    if (index < CellCount()) (*entries)[index]->visible = false;
    TellVisible();
}

void GamelistView::TellVisible() { onVisibilityChanged.Dispatch({list->FirstVisible(), list->LastVisible()}); }

void GamelistMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_LOBBY, this, &GamelistMediator::Subscribe);
    dispatcher->UpdateListener(toAdd, GamelistEvent::NEW_LIST, this, &GamelistMediator::OnNewList);
    dispatcher->UpdateListener(toAdd, GamelistEvent::ENTRY_ADDED, view, &GamelistView::ResizeData);
    dispatcher->UpdateListener(toAdd, GamelistEvent::ENTRY_REMOVED, view, &GamelistView::ResizeData);
    view->onVisibilityChanged.UpdateListener(toAdd, this, &GamelistMediator::OnVisibilityChanged);
}

void GamelistMediator::Subscribe() { dispatcher->Dispatch(LobbyEvent::GAMELIST_VISIBLE); }

void GamelistMediator::OnRemove() {
    if (GamelistView::InstanceCount() <= 1) dispatcher->Dispatch(LobbyEvent::GAMELIST_INVISIBLE); // this is the last
}

// --- A row

void GamelistEntryView::OnInstantiate() {
    const auto text = [&](const char* name) { return &Object().FindDeepChild(name)->Require<Text>(); };
    first = text("Text_First");
    second = text("Text_Second");
    fee = text("Text_Fee");
    jackpot = text("Text_Jackpot");
    seats = Object().FindDeepChild("Seats")->Children();
    Object().Require<Button>().onClick.AddListener(this, [this] { onClicked.Dispatch(); });
}

void GamelistEntryView::Listen(bool toAdd) {
    entry->onChanged.UpdateListener(toAdd, this, &GamelistEntryView::SetDirty);
    entry->onPlayersChanged.UpdateListener(toAdd, this, &GamelistEntryView::SetDirty);
    entry->onPlayerJoined.UpdateListener(toAdd, this, &GamelistEntryView::SetDirty);
}

void GamelistEntryView::Bind(GamelistEntryPtr newEntry) {
    if (newEntry != entry) {
        if (entry) Listen(false);
        entry = std::move(newEntry);
        if (entry) Listen(true);
    }
    isDirty = true;
    OnFrame(); // a new row is never seen empty
}

void GamelistEntryView::OnFrame() {
    if (!isDirty || !entry) return;
    isDirty = false;
    ShowSeats();
    ShowValues();
}

void GamelistEntryView::ShowSeats() {
    for (int i = 0; i < static_cast<int>(seats.size()); ++i) {
        SceneObject& seat = *seats[i];
        const bool isTaken = i < static_cast<int>(entry->players.size());
        seat.SetActive(i < entry->maxPlayers);
        seat.FindDeepChild("Taken")->SetActive(isTaken);
        if (!isTaken) continue;
        const std::string& name = entry->players[i]->name;
        if (SceneObject* initial = seat.FindDeepChild("Text_Initial"))
            initial->Require<Text>().SetText(GetWorld().System<Localisation>().GetCulture().Upper(FirstCharacters(name, 1)));
        if (SceneObject* label = seat.FindDeepChild("Text_Name")) label->Require<Text>().SetText(name);
    }
}

void GamelistEntryView::ShowValues() {
    first->SetText(std::to_string(entry->rounds));
    second->SetText(std::to_string(entry->players.size()) + "/" + std::to_string(entry->maxPlayers));
    // Without a stake the columns stay in line.
    fee->SetText(entry->chips > 0 ? std::to_string(entry->chips) : "");
    jackpot->SetText(entry->chips > 0 ? std::to_string(rules::Jackpot(entry->chips, entry->maxPlayers, tribute)) : "");
    Object().FindDeepChild("Mine")->SetActive(entry->IsPlayersGame());
    Object().FindDeepChild("Icon_Privacy")->SetActive(entry->privacy != GamePrivacy::PUBLIC);
    Object().FindDeepChild("Icon_Rules")->SetActive(!entry->customRules.empty());
    const bool isOpen = entry->IsJoinable() || entry->IsPlayersGame();
    Object().Require<Group>().SetAlpha(entry->closed ? 0.2f : isOpen && !entry->waitingForPrivateJoin ? 1 : 0.55f);
}

void GamelistEntryMediator::UpdateListeners(bool toAdd) {
    view->tribute = surroundings->ChipsTribute();
    view->onClicked.UpdateListener(toAdd, this, &GamelistEntryMediator::OnClicked);
}

} // namespace pino
