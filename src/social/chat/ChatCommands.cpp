/*
 * Decides whether a chat may be opened, opens it, and moves messages between the user, the chat
 * model and the server. The commands for opening read the same partner from the event, and the
 * checks call Fail to stop the sequence they are bound in. An outgoing message is followed by a
 * question to the server, whose answer marks the end of the time in which a refusal can still
 * come. Incoming messages are unpacked by type and then take one common path that stamps, sounds,
 * stores and counts them.
 */
#include "social/chat/ChatCommands.h"

#include "connection/server/IServer.h"
#include "connection/server/Questions.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "core/assets/Library.h"
#include "core/screens/ScreenModel.h"
#include "core/sound/SoundService.h"
#include "events/AppEvent.h"
#include "events/ChatEvent.h"
#include "events/PremiumTour.h"
#include "events/ProfileEvent.h"
#include "runtime/text/Localisation.h"
#include "social/chat/ChatPopup.h"
#include "social/friends/PlayerStatusText.h"

namespace pino {

// Slot 0 tells whether the player was found. The other two, his info and his status, are read only
// after that.
std::optional<RequestedPlayer> ReadFoundPlayer(const TypedArray& answer) {
    if (!answer.Get<bool>(0)) return std::nullopt;
    return RequestedPlayer{PlayerInfo::Read(answer.Get<TypedArray>(1)), PlayerStatus::Read(answer.Get<TypedArray>(2))};
}

// --- The window

std::optional<ChatPartner> ChatPartnerCommand::ReadPartner() const {
    // The event may carry a finished partner, a player or a clan, and they are tried in that
    // order. With none of them, or a clan that the user is no longer in, the result is empty and
    // the callers stop.
    if (const auto* partner = FindData<ChatPartner>()) return *partner;
    if (const auto* player = FindData<std::shared_ptr<PlayerInfo>>()) {
        RequestedPlayer partner{*player};
        const auto known = chat->GetConversation(partner.Uid());
        // The status is taken over from an existing conversation. Without one it is marked as
        // unknown, so that the default values are not shown as if they had been reported.
        if (known && known->Player()) partner.status = known->Player()->status;
        else partner.status->isKnown = false;
        return partner;
    }
    // He may have left it while he was asked for the terms.
    if (const auto* clan = FindData<ClanMembershipPtr>(); clan && user->GetClan((*clan)->clanInfo->cid)) return ChatPartner(*clan);
    return std::nullopt;
}

void ChatPremiumCheckCommand::Execute() {
    const auto partner = ReadPartner();
    if (!partner) return Fail();
    // Returning without Fail lets the sequence go on. Clans, premium users and chats that already
    // exist pass.
    if (partner->Clan() || user->HasPremium() || chat->HasChat(partner->Id())) return;
    dispatcher->Dispatch(AppEvent::PREMIUM_TOUR, PremiumTourData{PremiumTriggerType::CHAT, PremiumTourType::SOCIAL_AREA});
    Fail();
}

void ChatAccountCheckCommand::Execute() {
    const auto partner = ReadPartner();
    if (!partner) return Fail();
    // An existing chat passes even without a verified account; otherwise the user is sent to
    // verify it and the sequence ends.
    if (loginData->verified || chat->HasChat(partner->Id())) return;
    dispatcher->Dispatch(ProfileEvent::VERIFY, true);
    Fail();
}

void ChatPopupCommand::Execute() {
    const auto partner = ReadPartner();
    if (!partner) return;
    SceneObject* window = world->Find(InfoOf(TemplateId::POPUP_CHAT).name);
    // Choosing the partner whose window is already open changes nothing, so the window is not
    // built anew.
    if (window && chat->CurrentConversation()->chatId == partner->Id()) return;
    chat->ClearUnread(partner->Id());
    if (partner->Player())
        questions->Ask(ServerCommandTypes::REQUEST_USER, {partner->Id()}, {this, &ChatPopupCommand::OnPlayer});
    if (window) window->Destroy(); // he was writing to somebody else, and looked at who asks for a seat
    // OpenChat comes before the new window is made, so that the window finds its conversation
    // already set as the current one.
    chat->OpenChat(*partner);
    Library::Instantiate(TemplateId::POPUP_CHAT, *world);
}

void ChatPopupCommand::OnPlayer(const TypedArray& answer) {
    // This arrives after the window has opened. If the player was not found, the window keeps what
    // it had.
    if (const auto player = ReadFoundPlayer(answer)) chat->UpdatePlayer(*player);
}

void RequestChatPartnerStatusCommand::Execute() {
    std::vector types{PlayerType::CHAT};
    if (screens->Screen() == AppScreen::FRIEND) types.insert(types.end(), {PlayerType::RECENT, PlayerType::FRIENDS});
    // With nobody to ask about, no request is sent. The types are moved only after UidsOf has read
    // them.
    if (!UidsOf(types).empty()) Request(std::move(types));
}

// --- Out

void SendPrivateMessageCommand::Execute() {
    const auto& message = Data<ChatData>();
    // A message without a receiver ends here with an exception, since value() throws on an empty
    // optional.
    const ChatPartner& receiver = message.receiver.value();
    if (const ClanMembershipPtr clan = receiver.Clan()) {
        chat->SendChat(message);
        server->Send(ServerCommandTypes::CLAN_CHAT, {Int(clan->clanInfo->cid), message.message});
    } else {
        server->Send(ServerCommandTypes::PRIVATE_MESSAGE, {message.id, message.message});
        chat->SendChat(message);
        // MapSocial binds this to RequestChatPartnerStatusCommand, so a private message also
        // refreshes what the partners are doing.
        dispatcher->Dispatch(ChatEvent::SEND_PRIVATE_MESSAGE);
    }
    // Nobody confirms a message. But the game server reads in order: once it answers what comes behind, it has got it, or said no.
    dispatcher->AddListener(ProfileEvent::CHAT_FORBIDDEN, this, &SendPrivateMessageCommand::TellWhyNot);
    questions->Ask(ServerCommandTypes::REQUEST_USER, {user->Uid()}, {this, &SendPrivateMessageCommand::End}, {this, &SendPrivateMessageCommand::OnSilence});
}

void SendPrivateMessageCommand::End() { dispatcher->RemoveListener(ProfileEvent::CHAT_FORBIDDEN, this, &SendPrivateMessageCommand::TellWhyNot); }

void SendPrivateMessageCommand::OnSilence() {
    // No answer at all is treated like a refusal, with a reason of its own. End then removes the
    // listener as it does after an answer.
    TellWhyNot("lang/errors/no_answer");
    End();
}

// What was written since did not arrive either. All of it lies in the line again, to be sent once more.
void SendPrivateMessageCommand::TellWhyNot(const std::string& reason) {
    const ChatData& message = Data<ChatData>();
    const ConversationPtr conversation = chat->GetConversation(message.id);
    if (!conversation) return;
    const std::string notice = world->System<Localisation>().Translate(reason);
    // With messages at 90, 100 and 105 and a refusal of the one from 100, the range starts at 100
    // and holds the last two. Both go back into the draft if the user wrote them. When the one
    // from 105 is refused as well, its range already holds the notice, and nothing is put back
    // twice.
    const auto first = std::ranges::find_if(conversation->chats, [&](const ChatData& each) { return each.time >= message.time; });
    const std::ranges::subrange since(first, conversation->chats.end());
    // Once for several. What the server says about the partner names him, and may be about an earlier message.
    const auto isSaid = [](const ChatData& each) { return each.type == ChatMessageType::SYSTEM_MESSAGE && each.senderName.empty(); };
    if (since.empty() || std::ranges::any_of(since, isSaid)) return;
    for (const ChatData& each : since)
        if (each.type == ChatMessageType::CHAT_MESSAGE_ME) conversation->AddToDraft(each.message);
    // senderName is left empty on purpose: that is how isSaid tells this notice from one by the
    // server. The notice is added after the loop because it goes into the conversation that the
    // range points into.
    chat->ReceiveChat({.id = message.id, .message = notice, .time = world->GetClock().Now(), .type = ChatMessageType::SYSTEM_MESSAGE});
}

// --- In

std::string ReceiveChatCommand::NoticeText(int type, const std::string& name, int gameId) const {
    const auto& texts = world->System<Localisation>();
    // The game matters only for type 3. An unknown type gives an empty text, not an error.
    switch (type) {
    case 0: return texts.Translate("lang/chat/user_offline", {name});
    case 1: return texts.Translate("lang/chat/user_ignores", {name});
    case 2: return texts.Translate("lang/chat/user_same_room", {name});
    case 3: return texts.Translate("lang/chat/user_different_game", {name, GameTitle(gameId)});
    case 4: return texts.Translate("lang/chat/clan_mate_same_room", {name});
    default: return {};
    }
}

void ReceiveChatCommand::Receive(ChatData message) {
    const std::string id = message.id;
    message.time = world->GetClock().Now();
    // What has waited for him comes in quick succession, and rings once.
    const auto hasJustCome = [&](const ConversationPtr& each) {
        // The distance is measured to the last entry of each conversation, whoever wrote it.
        // Messages at 0, 200 and 400 ms ring once: each later one is 200 ms behind the one before,
        // though the third is 400 ms behind the first.
        return !each->chats.empty() && std::chrono::abs(message.time - each->chats.back().time) < std::chrono::milliseconds(300);
    };
    // This is asked before ReceiveChat stores the message. Afterwards it would itself be the last
    // entry, 0 ms away, and nothing would ring.
    if (std::ranges::none_of(chat->Conversations(), hasJustCome)) world->System<SoundService>().Play(Sounds::PRIVATE_MESSAGE);
    chat->ReceiveChat(std::move(message));
    const SceneObject* window = world->Find(InfoOf(TemplateId::POPUP_CHAT).name);
    // A message counts as read only if the open window shows this same conversation; a window with
    // another partner does not count.
    if (window && window->Require<ChatPopupView>().ChatId() == id)
        chat->ClearUnread(id);
    else
        chat->AddUnread(id);
}

void ReceivedPrivateMessageCommand::Execute() {
    const auto& data = Data<TypedArray>();
    ChatData message{.id = data.Get<Utf>(0)};
    bool isOnline = true;
    // More than three slots mean a notice by the server, with the game in slot 2 and the type in
    // slot 3. Otherwise slot 1 holds the name and slot 2 the text.
    if (data.Size() > 3) {
        const Utf* game = data.At(2) ? data.At(2)->As<Utf>() : nullptr;
        message.senderName = chat->GetNameById(message.id);
        message.type = ChatMessageType::SYSTEM_MESSAGE;
        // Type 0 alone says that the partner is offline; any other notice, like an ordinary
        // message, counts as a sign that he is online.
        isOnline = data.Get<Short>(3) != 0;
        message.message = NoticeText(data.Get<Short>(3), message.senderName, game ? std::atoi(game->c_str()) : 0);
    } else {
        message.senderName = data.Get<Utf>(1);
        message.message = data.Get<Utf>(2);
    }
    const std::string id = message.id;
    const auto known = chat->GetConversation(id);
    RequestedPlayer* sender = known ? known->Player() : nullptr;
    if (sender) sender->status->SetOnline(isOnline); // first: his place in lists depends on it
    Receive(std::move(message));
    // The message is stored and counted by now, so if nobody is found for this uid,
    // RequestChatPartnerCommand can clear that count again.
    if (!sender) dispatcher->Dispatch(ChatEvent::UNKNOWN_CHAT_PARTNER, id);
    dispatcher->Dispatch(ChatEvent::UNREAD_CHANGED, id);
}

void ClanChatMessageReceivedCommand::Execute() {
    const auto& data = Data<TypedArray>();
    const ClanMembershipPtr clan = user->GetClan(data.Get<Int>(0));
    const std::string sender = data.Get<Utf>(2);
    if (!clan || sender == user->Name() || sender == server->MyName()) return; // his name may have changed since the login
    ChatData message{.id = ChatPartner(clan).Id(), .senderName = sender};
    if (data.Size() > 3) {
        message.type = ChatMessageType::SYSTEM_MESSAGE;
        message.message = NoticeText(data.Get<Short>(3), sender);
    } else {
        message.message = data.Get<Utf>(1);
    }
    const std::string id = message.id;
    // The clan is already known here, unlike the sender of a private message, so it becomes a
    // partner before its message is received.
    chat->AddChatPartner(clan);
    Receive(std::move(message));
    dispatcher->Dispatch(ChatEvent::UNREAD_CHANGED, id);
}

void RequestChatPartnerCommand::Execute() {
    questions->Ask(ServerCommandTypes::REQUEST_USER, {Data<std::string>()}, {this, &RequestChatPartnerCommand::OnPlayer});
}

void RequestChatPartnerCommand::OnPlayer(const TypedArray& answer) {
    const auto& uid = Data<std::string>();
    const auto player = ReadFoundPlayer(answer);
    // The answer has to be about the uid that was asked for. An empty name in the chat model means
    // that he is not yet a partner and has to be added.
    if (!player || player->Uid() != uid)
        chat->ClearUnread(uid); // nobody can open what he wrote
    else if (chat->GetNameById(uid).empty())
        chat->AddChatPartner(*player); // what he does is known with him
    else
        chat->UpdatePlayer(*player); // his window was opened meanwhile, and follows the partner that it has
}

} // namespace pino
