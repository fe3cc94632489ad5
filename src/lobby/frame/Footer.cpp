/*
 * Keeps the tabs, their badges and the side arrows in step with the screen that is shown. The
 * views take their pages from OfferedPages and pass clicks on as signals; the mediators turn these
 * into requests and light a tab through SetScreen when SCREEN_CHANGED arrives. Unread messages go
 * both to the view and to ScreenNews, from which OnRegister fills the badges of a new footer.
 */
#include "lobby/frame/Footer.h"

#include "connection/user/KavrinUser.h"
#include "core/config/AppConfig.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/PopupModel.h"
#include "core/screens/ScreenModel.h"
#include "lobby/screens/LobbyPages.h"
#include "runtime/input/Button.h"
#include "runtime/input/Toggle.h"
#include "ui/ButtonViews.h"
#include "ui/Labels.h"

namespace pino {

void LobbyFooterView::OnInstantiate() {
    const auto pages = OfferedPages(GetWorld());
    for (Toggle* toggle : Object().GetAllInChildren<Toggle>()) {
        const auto page = std::ranges::find(pages, toggle->Object().Name(), &LobbyPage::tab);
        // A toggle belongs to the page whose tab has its object's name. With a single page even
        // the matching toggle is hidden, but it still gets its entry in tabs.
        toggle->Object().SetActive(page != pages.end() && pages.size() > 1);
        // This has to come before page is read below, for end() points at no page.
        if (page == pages.end()) continue;
        SceneObject& badge = RequireChild(toggle->Object(), page->badge);
        tabs[page->screen] = {toggle, &badge};
        // Also for the screen that is shown: it may have pages of its own to return from.
        toggle->Object().Require<ToggleButtonView>().onClick.AddListener(this, [this, screen = page->screen] { onScreenButtonClicked.Dispatch(screen); });
    }
}

void LobbyFooterView::SetScreen(AppScreen screen) {
    const auto tab = tabs.find(screen);
    if (tab == tabs.end()) return;
    tab->second.toggle->SetOnSilently(true);
    SetUnread({screen});
}

void LobbyFooterView::SetUnread(const UnreadMessageData& data) {
    const auto tab = tabs.find(data.screen);
    if (tab == tabs.end()) return;
    SceneObject& badge = *tab->second.badge;
    // The number goes before the mark: a count of 3 with exclamation gives "3", a count of 0 gives
    // "!", and without either the parent is hidden along with the text.
    SetLabelText(badge, data.count > 0 ? std::to_string(data.count) : data.exclamation ? "!" : "");
    badge.Parent()->SetActive(data.count > 0 || data.exclamation);
}

void LobbyFooterMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &LobbyFooterMediator::OnScreenChanged);
    dispatcher->UpdateListener(toAdd, PopupEvent::CHANGE, this, &LobbyFooterMediator::OnPopupsChanged);
    dispatcher->UpdateListener(toAdd, LobbyEvent::INFO_MESSAGE_RECEIVED, this, &LobbyFooterMediator::OnMessage);
    view->onScreenButtonClicked.UpdateListener(toAdd, this, &LobbyFooterMediator::OnClicked);
}

void LobbyFooterMediator::OnRegister() {
    // The exchange stores the new uid and returns the old one, so news kept for one player is
    // never shown to the next.
    if (std::exchange(news->owner, user->Uid()) != user->Uid()) news->unseen.clear();
    for (const auto& [screen, data] : news->unseen) view->SetUnread(data);
    OnScreenChanged();
}

void LobbyFooterMediator::OnScreenChanged() {
    view->SetScreen(screens->Screen());
    news->unseen.erase(screens->Screen());
}

// What is new on the screen before him he has seen by then.
void LobbyFooterMediator::OnPopupsChanged() {
    if (!popups->HasActiveFullScreen()) OnScreenChanged();
}

void LobbyFooterMediator::OnMessage(const UnreadMessageData& data) {
    const bool isMobile = Object().GetWorld().System<AppConfig>().IsMobileFlow();
    // The mobile flow drops news for the screen in view. The desktop keeps and shows it until the
    // next change of screen, or of popups with no full screen one active.
    if (isMobile && data.screen == screens->Screen()) return;
    // One entry for each screen, and the latest replaces the one before: counts of 2 and then 3
    // show 3, not 5.
    news->unseen[data.screen] = data;
    view->SetUnread(data);
}

// --- The arrows at the sides

void LobbyFrameNavButtonView::SetSide(const std::string& name) {
    if (name != "left" && name != "right") throw std::invalid_argument("a side is left or right");
    side = name == "left" ? Direction::LEFT : Direction::RIGHT;
}

void LobbyFrameNavButtonView::OnInstantiate() {
    button = &Object().Require<Button>();
    // The side is read at the click, so SetSide also works after this.
    button->onClick.AddListener(this, [this] { onClick.Dispatch(side); });
}

void LobbyFrameNavButtonView::SetScreen(AppScreen screen) {
    const auto pages = OfferedPages(GetWorld());
    Object().SetActive(pages.size() > 1);
    // With pages A, B and C the left arrow is off on A and the right one on C. A screen that is
    // not among the pages leaves both on.
    if (!pages.empty()) button->SetInteractable(screen != (side == Direction::LEFT ? pages.front() : pages.back()).screen);
}

void LobbyFrameNavButtonMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &LobbyFrameNavButtonMediator::OnScreenChanged);
    view->onClick.UpdateListener(toAdd, this, &LobbyFrameNavButtonMediator::OnClicked);
}

void LobbyFrameNavButtonMediator::OnScreenChanged() { view->SetScreen(screens->Screen()); }

} // namespace pino
