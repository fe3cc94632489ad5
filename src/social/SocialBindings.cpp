#include "social/SocialBindings.h"

#include "connection/user/KavrinUser.h"
#include "core/popups/PopupAction.h"
#include "events/ClanEvent.h"
#include "events/PlayerEvent.h"
#include "wiring/BaseContext.h"
#include "wiring/TellCommand.h"

namespace pino {

namespace {

class ShowApplicationsCommand : public Command {
    void Execute() override { dispatcher->Dispatch(ClanEvent::APPLICATIONS, user->MyClan()); }
    Inject<KavrinUser> user{this};
};

} // namespace

void MapSocial(BaseContext& context) {
    auto& commands = context.commandBinder;
    commands.Bind(PopupAction::INVITE).To<TellCommand<PlayerEvent::INVITE_FRIENDS>>();
    commands.Bind(PopupAction::SHOW_CLAN_INVITATIONS).To<TellCommand<ClanEvent::INBOX>>();
    commands.Bind(PopupAction::SHOW_CLAN_APPLICATIONS).To<ShowApplicationsCommand>().To<TellCommand<ClanEvent::INBOX>>();
}

} // namespace pino
