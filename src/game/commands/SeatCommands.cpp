/*
 * Handles what happens around the seats: pauses, players who leave or join late, time warnings and
 * the user's own timeout. Pause requests only go to the server; the table and the clock change
 * when its answer arrives. A pause stops the clock and puts up a named notice, and the continue
 * message undoes both. Changes of a seat are written to the player and announced through
 * PlayerChanged.
 */
#include "game/commands/SeatCommands.h"

#include "connection/server/IServer.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/TimeShown.h"
#include "core/scenes/RoomModel.h"
#include "core/sound/SoundService.h"
#include "core/text/PlayerNames.h"
#include "game/table/PlayerTime.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "wiring/BaseContext.h"

namespace pino {

void PauseGameCommand::Execute() { server->Send(ServerCommandTypes::COMMON_C_PAUSE); }
void ContinueGameCommand::Execute() { server->Send(ServerCommandTypes::COMMON_C_CONTINUE); }

static constexpr const char* popupName = "POPUP_MESSAGE_PAUSE";

void GamePausedCommand::RemoveNotice(World& world) {
    // The notice is found by its name alone, so the same name has to be set when it is made.
    // Without a notice this does nothing.
    if (SceneObject* notice = world.Find(popupName)) notice->Destroy();
}

// The server may send a list or a record.
void GamePausedCommand::Execute() {
    PauseDTO pause;
    if (const auto* record = FindData<Record>())
        pause = ReadRecord<PauseDTO>(*record);
    else
        pause = {Message().Get<Short>(0), Message().Get<Short>(1)};
    // In both forms the message has the seat of the player who pauses and the number of pauses he
    // has left.
    const CardPlayerPtr player = table->PlayerAt(pause.playerIndex);
    table->paused = true;
    table->pausesLeft = pause.pausesLeft;
    playerTime->Stop();

    // Only one, or the end of the pause would leave the other standing.
    RemoveNotice(Context().GetWorld());
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, Context().GetWorld());
    popup.Object().SetName(popupName);
    popup.priority = PopupPriority::NOTICE;
    popup.isGamePopup = true;
    // The user cannot close it himself: it goes when the game continues or when the game's result
    // arrives.
    popup.isClosable = false;
    popup.endsAt = {ServerCommandTypes::GAME_RESULT}; // the game was called off
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetIcon(IconType::HOURGLASS);
    popup.SetHeadlineTerm("lang/game/pause_popup/header");
    popup.SetMessageTerm("lang/game/pause_popup/content_others", {DisplayName(*player->info, Context().GetWorld().System<AppConfig>()), pause.pausesLeft});
}

void GameContinuedCommand::Execute() {
    // Seat 0 stands if the message is neither a record nor a list; the pause still ends then.
    int seat = 0;
    if (const auto* record = FindData<Record>())
        seat = ReadRecord<PlayerIndexDTO>(*record).playerIndex;
    else if (const auto* array = FindData<TypedArray>())
        seat = array->Get<Short>(0);
    const CardPlayerPtr player = table->PlayerAt(seat);
    table->paused = false;
    playerTime->Start();
    GamePausedCommand::RemoveNotice(Context().GetWorld());
    Say(player, Translate("lang/chat/messages/pause_ended"));
}

// --- Who sits there

void PlayerLeftGameCommand::Execute() {
    const auto& data = Data<SocketEventData>();
    // The event also comes for other rooms, which do not matter here. After the end of the game
    // the names stay, so that the result can still show them.
    if (ToRoomType(data.room.name) != RoomType::GAME || table->gameEnd) return;
    for (const CardPlayerPtr& player : table->serverPlayers) {
        // The event has no seat, so the player is found by his name. The user's own seat is never
        // freed here.
        if (player->isMe || player->info->name != data.user.name) continue;
        // Only the info is replaced; the player object stays in its seat and keeps its points.
        player->info = PlayerInfo::FreeSeat();
        return table->PlayerChanged(player);
    }
}

static void Alert(World& world) {
    auto& sounds = world.System<SoundService>();
    sounds.Vibrate();
    sounds.Play(Sounds::MESSAGE);
}

void WarningCommand::Execute() {
    Alert(Context().GetWorld());
    // The event's key decides: the ten seconds warning sets 10, any other event bound to this
    // command sets 5.
    playerTime->SetRemaining(TriggeringEvent().Key() == ServerCommandTypes::TEN_SECONDS_WARNING ? 10 : 5);
}

void PlayerJoinedLatelyCommand::Execute() {
    // All three values are read before anything changes, so a message that fails to read leaves
    // the seat as it was and makes no sound.
    const CardPlayerPtr player = table->PlayerAt(Message().Get<Short>(0));
    const auto info = PlayerInfo::Read(Message().Get<TypedArray>(1));
    const int points = Message().Get<Int>(2);
    Alert(Context().GetWorld());
    info->isReportable = true;
    player->info = info;
    // The points come from the message and replace those of the seat; they are not added.
    player->points = points;
    table->PlayerChanged(player);
}

void PlayerTimeExpiredCommand::Execute() {
    // The time of another player may have run out; only the user's own has consequences here.
    if (!table->IsMyName(Message().Get<Utf>(0))) return;
    if (IsGameRoom(rooms->currentRoom)) Leave("PlayerTimeExpiredCommand"); // else the server has taken him to the lobby
    // Set after Leave, so that false is what remains whatever leaving does to the flag.
    rooms->hasLeftTable = false; // not by his own wish: if a new login brings him back, he stays
    rooms->isPutOut = true;
    // The text depends on the stake: with an input of 100 it is the one about the stake, with 0
    // the one about reconnecting.
    auto& popup = ShowMessagePopup(Context().GetWorld(), MessagePopupMode::YES_NO, IconType::NEGATIVE,
                                   "lang/message/misc/time_expired_headline",
                                   table->input > 0 ? "lang/message/misc/time_expired_stake" : "lang/message/misc/time_expired_reconnect");
    popup.Object().SetName(question);
    popup.priority = PopupPriority::SEAT; // the seat does not wait for the help that he reads, nor for what greets him in the lobby
    TimeShown::GiveTimeToRead(popup.Object()); // its answers may lie where he is playing his card just now
    // Both answers dispatch RECONNECT, with true for yes and false for no, so whoever handles it
    // also learns of a refusal.
    popup.onConfirm.AddListener(this, &PlayerTimeExpiredCommand::OnYes);
    popup.onDismiss.AddListener(this, &PlayerTimeExpiredCommand::OnNo);
    table->leaveTime = clock->RealTime();
    analytics->Track(AnalyticsEventType::GAME_TABLE_LEAVE, {{TrackingGenericParameter::REASON, "by_timeout"}});
}

void ReceivedCheckLastTrickCommand::Execute() {
    Say(table->PlayerAt(Message().Get<Short>(0)), Translate("lang/chat/messages/last_trick"));
}

} // namespace pino
