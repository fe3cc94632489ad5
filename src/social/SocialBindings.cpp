#include "social/SocialBindings.h"

#include "connection/user/KavrinUser.h"
#include "core/popups/PopupAction.h"
#include "events/ChatEvent.h"
#include "events/ClanEvent.h"
#include "events/PlayerEvent.h"
#include "people/chat/ChatModel.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/templates/ComponentTypes.h"
#include "social/chat/ChatCommands.h"
#include "social/chat/ChatPopup.h"
#include "social/chat/MessageList.h"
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

    // Chat
    context.BindCrossContextSingleton<ChatModel>();
    commands.Bind(ChatEvent::CHAT).To<ChatPopupCommand>();
    commands.Bind(ChatEvent::CHAT_MESSAGE_SEND).To<SendPrivateMessageCommand>();
    commands.Bind(ChatEvent::UNKNOWN_CHAT_PARTNER).To<RequestChatPartnerCommand>();
    commands.Bind(ServerCommandTypes::PRIVATE_MESSAGE).To<ReceivedPrivateMessageCommand>();
    commands.Bind(ServerCommandTypes::CLAN_CHAT).To<ClanChatMessageReceivedCommand>();
    context.mediationBinder.Bind<ChatPopupView>().To<ChatPopupMediator>();
}

void RegisterSocialTypes(ComponentTypes& types) {
    types.Register<ChatPopupView>("ChatPopupView");
    types.Register<MessageList>("MessageList");
}

} // namespace pino
