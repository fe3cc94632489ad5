#pragma once
#include "core/popups/PopupMediator.h"
#include "core/popups/TabPopupView.h"
#include "core/views/IClanView.h"
#include "events/ClanEvent.h"
#include "events/PageEvents.h"
#include "events/ScreenEvent.h"
#include "people/ClanMembership.h"
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class KavrinUser;
class ScreenModel;
struct RoomModel;

// Which of the user's clans is shown.
class ClanChoice {
public:
    void Init(const KavrinUser& newUser);
    const ClanMembershipPtr& Shown() const { return shown; } // or none
    bool Turn(int places); // false: there is no other

private:
    const KavrinUser* user = nullptr;
    ClanMembershipPtr shown;
};

// The clan area on phones: a popup with a tab for each page. TemplateId::POPUP_CLAN_MAIN.
class ClanMainPopupView : public TabPopupView {
public:
    Signal<> onMembershipChanged;

    void OnInstantiate() override;
    void Init(const KavrinUser& user, ClanSection section);
    void SetScreen(ClanSection section);
    void Refresh(); // the user's clans are others
    void ShowMembership();
    ClanSection Section() const { return sections[std::size_t(CurrentScreen())]; }
    const ClanMembershipPtr& Membership() const { return choice.Shown(); }

protected:
    void OnPageMade(int index, SceneObject& page) override;

private:
    void Turn(int places);
    ClanChoice choice;
    const KavrinUser* user = nullptr;
    std::vector<ClanSection> sections; // those that are there
    std::vector<Ref<SceneObject>> pages;
};

class ClanMainPopupMediator : public PopupMediator<ClanMainPopupView> {
public:
    void OnInstantiate() override;
    void OnRegister() override { Tell(); }
    void UpdateListeners(bool toAdd) override;

private:
    void Tell() { dispatcher->Dispatch(ClanEvent::MEMBERSHIP_SELECTION, view->Membership()); }
    void OnDataChanged();
    void OnScreenRequest(AppScreen screen);
    void OnSection(ClanSection section) { view->SetScreen(section); }
    void Refresh() { view->Refresh(); }
    Inject<RoomModel> rooms{this};
};

// The same on desktops, in the competition screen: one page at a time, which the lobby's header chooses. Beside a Pager.
class ClanMainView : public BaseView {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void Init();
    void ReturnHome();
    void SetScreen(ClanSection section);
    void Turn(int places);
    void Tell() { dispatcher->Dispatch(ClanEvent::MEMBERSHIP_SELECTION, choice.Shown()); }
    ClanChoice choice;
    IClanView* page = nullptr;
    Inject<KavrinUser> user{this};
};

// CompetitionEvent::CLANS: the way to the clan area.
class ClanScreenCommand : public Command {
    void Execute() override;
    Inject<AppConfig> config{this};
    Inject<KavrinUser> user{this};
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};
};

// ClanEvent::INBOX: right to what waits for an answer.
class ClanInboxCommand : public Command {
    void Execute() override;
    Routine OpenInbox();
    Inject<AppConfig> config{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

} // namespace pino
