/*
 * Carries the server's messages about the tables into the GamelistModel, and the wish to see the
 * list or not to the server. The commands for messages read their arguments by position and type,
 * then change the model or the one entry found by its id. An id that is not found is passed over,
 * as the table may be gone by then. Only the refusal of a host goes on after its command, as a
 * routine with two waits.
 */
#pragma once
#include "connection/server/IServer.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupModel.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/ServerEvent.h"
#include "lobby/tables/GamelistModel.h"
#include "lobby/tables/GamelistView.h"
#include "lobby/tables/JoinCommands.h"
#include "lobby/tables/PrerequisitesPopup.h"
#include "wiring/Command.h"

namespace pino {

// --- The server's messages about the list. What does not fit ends the message and changes nothing.

class TableListCommand : public Command {
protected:
    const TypedArray& Arguments() const { return Data<TypedArray>(); }
    Inject<GamelistModel> model{this};
};

class GamelistReceivedCommand : public TableListCommand {
    void Execute() override {
        // Built aside and handed over whole: if a row does not fit, SetGamelist is not reached and
        // the old list stays.
        std::vector<GamelistEntryPtr> list;
        for (std::size_t i = 0; i < Arguments().Size(); ++i)
            list.push_back(model->Read(Arguments().Get<TypedArray>(i)));
        model->SetGamelist(std::move(list));
    }
};

class GamelistAddCommand : public TableListCommand {
    void Execute() override { model->AddEntry(model->Read(Arguments().Get<TypedArray>(0))); }
};

class GamelistUpdateCommand : public TableListCommand {
    void Execute() override {
        const auto entry = model->Find(Arguments().Get<Int>(0));
        const Short count = Arguments().Get<Short>(1);
        if (!entry) return;
        // Only -1 removes the row. Any other count, 0 as well as 3, empties its players; the
        // number itself is not taken over.
        if (count == -1) model->RemoveEntry(entry);
        else entry->ResetPlayers();
    }
};

class PlayerJoinedCommand : public TableListCommand {
    void Execute() override {
        model->PlayerJoined(Arguments().Get<Int>(0), PlayerInfo::Read(Arguments().Get<TypedArray>(1)));
    }
};

class PlayerLeftCommand : public TableListCommand {
    void Execute() override { model->PlayerLeft(Arguments().Get<Int>(0), Arguments().Get<Utf>(1)); }
};

class PlayerChangedCommand : public TableListCommand {
    // The message names no table, only the player, so it is left to the model to find where he
    // sits.
    void Execute() override { model->PlayerChanged(*PlayerInfo::Read(Arguments().Get<TypedArray>(0))); }
};

class UpdateRulesCommand : public TableListCommand {
    void Execute() override {
        // The second argument tells whether the rules in the third are added or taken away.
        if (const auto entry = model->Find(Arguments().Get<Int>(0)))
            entry->UpdateRules(Arguments().Get<bool>(1), Arguments().Get<Utf>(2));
    }
};

class UpdateRoundsCommand : public TableListCommand {
    void Execute() override {
        if (const auto entry = model->Find(Arguments().Get<Int>(0))) entry->UpdateRounds(Arguments().Get<Short>(1));
    }
};

// What the host has said. His no stands in the row for a while; who looks elsewhere by then reads it there.
class PrivateGameResponseCommand : public TableListCommand {
    void Execute() override {
        const auto entry = model->Find(Arguments().Get<Int>(0));
        if (!entry) return;
        // isJoining must be read before SetJoining clears it, or no refusal would ever show. Only
        // 0 is a no, and it counts only while the player waits. Whether the row is in sight is
        // noted now, since that may change during the wait.
        if (entry->isJoining && Arguments().Get<Short>(1) == 0) StartRoutine(ShowRefusal(entry, entry->visible));
        entry->SetJoining(false);
    }
    // The list itself on top, or no popup at all, covers nothing.
    bool IsListCovered() const { // by a chat with the host, perhaps
        const IPopup* top = popups->Top();
        return top && top->PopupName() != TemplateId::POPUP_GAMELIST;
    }
    // The entry is taken by value, so that the routine has its own pointer across the waits; a
    // reference could dangle by then.
    Routine ShowRefusal(GamelistEntryPtr entry, bool isSeen) {
        entry->SetRefused(true);
        // Kept to recognise a newer attempt: if the number has moved on after 0.5 + 3.5 seconds,
        // the mark in the row is no longer this routine's to clear.
        const int attempt = entry->attempt;
        co_await Seconds(0.5); // servers number their answers as they like: whoever was let in sits there by now
        // The mark in the row is enough only if the row was in sight at the answer, still is, and
        // no other popup lies on it. If one of these fails, a message tells him, unless he sits at
        // the table after all.
        if ((!isSeen || !entry->visible || IsListCovered()) && !entry->IsPlayersGame() && !Context().IsDestroyed())
            TellPlayer(*world, IconType::NEGATIVE, "lang/generic/attention", "lang/lobby/table/refused_message");
        co_await Seconds(3.5);
        if (entry->attempt == attempt) entry->SetRefused(false);
    }
    Inject<PopupModel> popups{this};
    Inject<World> world{this};
};

class VisibilityChangedCommand : public TableListCommand {
    // Replaces the former rows as a whole; nothing is merged.
    void Execute() override { model->visibleRows = Data<VisibleRows>(); }
};

// --- Who wants to see the list

class GamelistSubscribeCommand : public Command {
    void Execute() override { server->Send(ServerCommandTypes::GAMELIST); }
    Inject<IServer> server{this};
};

class GamelistUnsubscribeCommand : public Command {
    void Execute() override { server->Send(ServerCommandTypes::GAMELIST_UNSUBSCRIBE); }
    Inject<IServer> server{this};
};

} // namespace pino
