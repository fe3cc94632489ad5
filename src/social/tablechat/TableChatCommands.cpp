/*
 * Carries table chat between the player and the server. Outgoing commands send the request and
 * then report it to analytics; incoming ones drop what the chat setting or the ignore list forbids
 * and hand the rest to the views as events. A written message names its sender, while a phrase
 * gives his index among the players, so the two find the ignored person in different ways. The
 * notice of the service passes neither filter.
 */
#include "social/tablechat/TableChatCommands.h"

#include "base/Encoding.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/text/MessageCode.h"
#include "events/ChatEvent.h"
#include "events/ProfileEvent.h"
#include "game/table/BubbleChatData.h"
#include "game/table/GameModel.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "people/chat/ChatModel.h"
#include "profile/Settings.h"
#include "protocol/TableRecords.h"
#include "runtime/text/Localisation.h"
#include "social/chat/Unread.h"
#include "social/tablechat/QuickChat.h"

namespace pino {

void SendPublicMessageCommand::Execute() {
    const auto& text = Data<std::string>();
    // Without a verified account the text is neither sent nor counted; the request to verify takes
    // its place.
    if (!loginData->verified) return dispatcher->Dispatch(ProfileEvent::VERIFY, true);
    server->Send(PublicMessageRequest{text});
    analytics->Track(AnalyticsEventType::UI_INGAME_TEXTCHAT, {{TrackingGenericParameter::COUNT, std::to_string(CountCharacters(text))}});
}

bool ReceiveTableChatCommand::IsIgnored(const PlayerInfo& sender) const { return std::ranges::count(user->ignored, sender.uid); }

// Some clients mark what was written, so that no tag in it counts.
static std::string WordsOf(std::string_view message) {
    constexpr std::string_view begin = "<noparse>", end = "</noparse>";
    // Both marks must be there, or the text stays as it is. They cannot overlap, so the length
    // does not fall below zero: "<noparse>Hi</noparse>" has 21 characters, and 21 - 9 - 10 leaves
    // 2.
    if (message.starts_with(begin) && message.ends_with(end)) message = message.substr(begin.size(), message.size() - begin.size() - end.size());
    return WithoutBreaks(std::string(message));
}

void ReceivePublicMessageCommand::Execute() {
    // Written text needs the full setting. Phrases are stopped by OFF alone, so any setting
    // between the two lets them through.
    if (settings->Chat() != ChatSetting::ON) return;
    const auto& data = Data<SocketEventData>();
    // The message brings a name but the ignore list holds uids, so the way leads over the players
    // at the table. A name that nobody there bears matches no one and is let through.
    const auto isUnwanted = [&](const CardPlayerPtr& player) { return player->info->name == data.user.name && IsIgnored(*player->info); };
    if (std::ranges::any_of(table->serverPlayers, isUnwanted)) return;
    const bool isMine = table->IsMyName(data.user.name);
    dispatcher->Dispatch(ChatEvent::RECEIVED_PUBLIC_MESSAGE,
                         ChatData{.senderName = data.user.name,
                                  .message = WordsOf(data.message),
                                  .type = isMine ? ChatMessageType::CHAT_MESSAGE_ME : ChatMessageType::CHAT_MESSAGE_OTHER});
}

void AdminMessageCommand::Execute() {
    const std::string& message = Data<SocketEventData>().message;
    const MessageCode code = FindMessageCode(message);
    // A known code is shown by its translated term. Any other text starts with an empty term and
    // is put in as it came at the end.
    auto& popup = ShowNotice(*world, code == MessageCode::NONE ? "" : MessageTerm(code));
    popup.SetHeadlineTerm("lang/generic/info");
    popup.priority = PopupPriority::SERVICE;
    popup.isUrgent = true;
    if (code == MessageCode::NONE) popup.SetMessage(message);
}

// --- Phrases

void SendClickChatCommand::Execute() {
    const auto phrase = Data<ClickChatMessage>();
    // The enum value itself travels and is cast back on arrival, so renumbering the phrases would
    // make others read a different one.
    server->Send(ServerCommandTypes::COMMON_C_QUICK_CHAT, WriteRecord(QuickChatActionDTO{int(phrase)}));
    analytics->Track(AnalyticsEventType::UI_INGAME_QUICKCHAT, {{TrackingGenericParameter::ITEM_NAME, EnumValue(phrase).Member()}});
}

void ReceivedQuickChatCommand::Execute() {
    if (settings->Chat() == ChatSetting::OFF) return;
    const auto notice = ReadRecord<QuickChatNotificationDTO>(Data<Record>());
    const std::string text = Phrase(ClickChatMessage(notice.actionIndex), world->System<Localisation>());
    const auto& players = table->serverPlayers;
    // Both numbers come from outside and are checked before the list is indexed. With three
    // players the indices 0 to 2 pass; an unknown phrase has already become an empty text.
    if (text.empty() || notice.playerIndex < 0 || notice.playerIndex >= int(players.size())) return;
    const CardPlayerPtr& sender = players[std::size_t(notice.playerIndex)];
    if (IsIgnored(*sender->info)) return;
    dispatcher->Dispatch(ChatEvent::BUBBLE_MESSAGE, BubbleChatData{sender, text, BubbleType::USER});
}

} // namespace pino
