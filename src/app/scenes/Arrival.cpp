#include "app/AppBindings.h"

#include "clans/bank/ClanDonations.h"
#include "clans/inbox/ClanInbox.h"
#include "events/AppEvent.h"
#include "events/ScreenEvent.h"
#include "game/commands/ComebackCommands.h"
#include "lobby/entry/EntryCommands.h"
#include "lobby/start/StartPopups.h"
#include "lobby/start/WelcomePopup.h"
#include "login/Claiming.h"
#include "login/LobbyEntry.h"
#include "marketing/ads/AdCommands.h"
#include "marketing/links/LinkCommands.h"
#include "marketing/messages/ContentCards.h"
#include "profile/items/ItemCommands.h"
#include "profile/levels/LevelUp.h"
#include "shop/rewards/DailyReward.h"
#include "wiring/BaseContext.h"

namespace pino {

// What the player finds in the lobby, one after the other, whoever has brought it. A step that fails, such as a picture that
// cannot be asked for, leaves it and the rest to his next visit.
void MapArrival(BaseContext& context) {
    context.commandBinder.Bind(AppEvent::ENTERED_LOBBY) // from the login, and back from each table
        .To<AwaitComebackCommand>()
        .To<BeginClanRemindersCommand>() // first: he may be invited while he reads of a new level
        .To<LoadItemAtlasCommand>() // pictures of what new levels unlock
        .To<LevelUpCommand>()
        .To<ShowAdAfterGameCommand>()
        .To<ClanDonationRequestedCommand>()
        .To<CreateContentCardPopupCommand>()
        .To<AwaitFreeLobbyCommand>()
        .To<CreateStartPopupCommand>()
        .To<FirstLoginSuccessCommand>()
        .To<AwaitFreeLobbyCommand>() // or the question would lie over the inbox that the next message leads to
        .To<ClanInvitationsNewCommand>()
        .To<StartDeeplinkServiceCommand>()
        .InSequence();
    context.commandBinder.Bind(AppEvent::ENTERED_LOBBY).To<AwaitComebackCommand>().To<CatchUpCommand>().InSequence();
    context.commandBinder.Bind(ScreenEvent::SCREEN_READY) // once after each login
        .To<CheckPostboxCommand>()
        .To<CheckGiftsCommand>()
        .To<DailyRewardPopupCommand>()
        .To<CheckClaimSuggestionCommand>()
        .To<WelcomePopupCommand>()
        .InSequence();
}

} // namespace pino
