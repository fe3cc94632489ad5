/*
 * Searches for clans and lists what was found. The view remembers its last search text and
 * dispatches a request, and the command asks the backend, sorts the clans by name and dispatches
 * them together with the text they were searched by. That text lets the view drop answers to an
 * older search.
 */
#include "clans/search/ClanSearch.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "base/Log.h"
#include "clans/ClanRequests.h"
#include "clans/ClanTexts.h"
#include "events/ClanEvent.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/inputs/SearchBar.h"
#include "ui/lists/PageItemScrollerView.h"
#include "ui/lists/Waiting.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

void ClanSearchView::OnInstantiate() {
    Object().GetInChildren<SearchBar>()->onSearchClicked.AddListener(this, &ClanSearchView::Search);
}

void ClanSearchView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ClanEvent::REQUESTED_CLANS_RECEIVED, this, &ClanSearchView::SetClans);
    // The last search is repeated, so the player keeps his text and sees the list as it is now.
    for (const ClanEvent change : {ClanEvent::CLANS_CHANGED, ClanEvent::FORM_ACCEPTED}) // he may have founded one, or renamed it
        dispatcher->UpdateListener(toAdd, change, this, [this] { Search(search); });
    if (toAdd) Search("");
}

void ClanSearchView::Search(const std::string& text) {
    // Has to be stored before the request goes out, since SetClans compares the answer with it.
    search = text;
    Object().GetInChildren<PageItemScrollerView>()->Clear();
    AskForList(Object(), *dispatcher, Event(ClanEvent::REQUEST_CLANS, ClanSearchData{.search = text}));
}

void ClanSearchView::SetClans(const FoundClans& found) {
    // If "fox" was followed by "foxes", a late answer to "fox" is dropped and cannot replace the
    // newer list.
    if (found.search != search) return; // he looks for something else by now
    auto& list = *Object().GetInChildren<PageItemScrollerView>();
    if (found.clans.empty()) list.SetNoResult(TemplateId::FRIENDS_BROWSER_NO_SEARCH_RESULTS);
    else list.SetData(ToItems(found.clans), TemplateId::CLAN_ITEM, TemplateId::NONE, slots);
}

void ClanItemView::OnInstantiate() {
    OnClick(*this, "Button_Clan", [this] {
        dispatcher->Dispatch(ClanEvent::INFO, Value());
    });
}

void ClanItemView::Show(const ClanMembershipPtr& clan) {
    ShowClan(Object(), "Text_Name", clan->clanInfo);
    SetLabelTerm(Object(), "Text_Focus", ToTerm(clan->clanData.focus));
}

void ClanSearchCommand::Execute() {
    const std::string& text = Data<ClanSearchData>().search;
    Send(ClanListSearchParameters{.query = text.empty() ? "" : EncodeBase64(text)});
}

void ClanSearchCommand::OnComplete(const Json& answer) {
    std::vector<ClanMembershipPtr> clans;
    for (const Json& node : Member(answer, "content")) {
        Guarded("a clan in a list", [&] {
            const auto clan = ClanInfo::Read(node);
            // Leaves only this one clan out, as the return ends the lambda and not the loop.
            if (!clan) return;
            clans.push_back(ClanMembership::Of(clan));
            // The search gives no full membership, so the focus, which the row shows, is filled in
            // by hand.
            clans.back()->clanData.focus = ToFocus(ReadInt(node, "focus"));
        });
    }
    const Culture& culture = world->System<Localisation>().GetCulture();
    // Compares by the rules of the player's language, not byte by byte. Clans with equal names
    // keep the order of the answer.
    std::ranges::stable_sort(clans, [&](const auto& a, const auto& b) { return culture.Compare(a->clanInfo->name, b->clanInfo->name) < 0; });
    dispatcher->Dispatch(ClanEvent::REQUESTED_CLANS_RECEIVED, FoundClans{Data<ClanSearchData>().search, std::move(clans)});
    Release();
}

} // namespace pino
