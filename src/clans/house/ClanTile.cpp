/*
 * Draws the clan tile of the competition screen from the config and the user, and sends whoever
 * presses it on his way with CompetitionEvent::CLANS. It keeps no state of its own: registering
 * the listeners draws it, and CLANS_CHANGED or DATA_CHANGED draws it anew.
 */
#include "clans/house/ClanTile.h"

#include "base/Encoding.h"
#include "connection/user/KavrinUser.h"
#include "core/config/AppConfig.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "runtime/input/Button.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/players/ClanView.h"

namespace pino {

void CompetitionClansView::OnInstantiate() {
    OnClick(*this, "Button_Clans", [this] { dispatcher->Dispatch(CompetitionEvent::CLANS); });
}

void CompetitionClansView::UpdateListeners(bool toAdd) {
    for (const ClanEvent event : {ClanEvent::CLANS_CHANGED, ClanEvent::DATA_CHANGED})
        dispatcher->UpdateListener(toAdd, event, this, &CompetitionClansView::Init);
    if (toAdd) Init();
}

void CompetitionClansView::Init() {
    // Where the config has no clans, the user's clan is not even looked up. So just one of the
    // three containers is active: Container_Clubs_Inactive without clans, Container_Main_No_Club
    // with clans but none of his, Container_Main with one.
    const ClanMembershipPtr clan = config->hasClans ? user->FirstClan() : nullptr;
    RequireChild(Object(), "Container_Clubs_Inactive").SetActive(!config->hasClans);
    RequireChild(Object(), "Container_Main_No_Club").SetActive(config->hasClans && !clan);
    RequireChild(Object(), "Container_Main").SetActive(clan != nullptr);
    RequireChild(Object(), "Text_Headline").SetActive(!clan);
    RequireChild(Object(), "Text_Clan_Name").SetActive(clan != nullptr);
    RequireChild(Object(), "Button_Clans").Require<Button>().SetInteractable(config->hasClans);
    if (!clan) return;
    SetLabelText(Object(), "Text_Clan_Name", ShortName(clan->clanInfo->name));
    SetLabelText(RequireChild(Object(), "Text_Members"), "Text_Value", fmt::format("{} / {}", clan->clanData.members, clan->clanData.memberSlots));
    SetLabelNumber(RequireChild(Object(), "Text_Banking"), "Text_Value", clan->clanData.chips);
    Object().GetInChildren<ClanView>()->Init(clan->clanInfo);
}

} // namespace pino
