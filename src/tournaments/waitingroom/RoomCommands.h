/*
 * Runs the waiting room's commands: putting its screens on two canvases, handing server messages
 * to the TournamentLobby model, asking the server for fresh standings, and going back to the
 * lobby. A sync request marks the model as out of date, and TournamentLobby::Sync marks it as
 * current again.
 */
#pragma once
#include "connection/server/IServer.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "events/ServerEvent.h"
#include "tournaments/waitingroom/TournamentLobby.h"
#include "wiring/BaseContext.h"
#include "wiring/Command.h"

namespace pino {

// Makes the waiting room's screens.
class TournamentInitLobbyCommand : public Command {
    void Execute() override {
        Add("Canvas_Frame", config->ForFlow(TemplateId::TOURNAMENT_MOBILE_FRAME, TemplateId::TOURNAMENT_DESKTOP_FRAME));
        Add("Canvas_Main", config->ForFlow(TemplateId::TOURNAMENT_LOBBY, TemplateId::TOURNAMENT_LOBBY_DESKTOP));
    }
    void Add(const char* canvas, TemplateId id) { Library::Instantiate(id, *Context().Root()->FindDeepChild(canvas)); }
    Inject<AppConfig> config{this};
};

// What the game server tells of the room goes into its model.
template <void (TournamentLobby::*apply)(const TypedArray&)>
class ApplyToLobbyCommand : public Command {
    // The handler is a template argument, so each handler of the model yields a command type of
    // its own. The event's data must be a TypedArray.
    void Execute() override { ((*lobby).*apply)(Data<TypedArray>()); }
    Inject<TournamentLobby> lobby{this};
};

class TournamentRequestLobbySyncCommand : public Command {
    void Execute() override {
        // Cleared before sending, so that an answer can only set it afterwards.
        lobby->isUpToDate = false;
        server->Send(ServerCommandTypes::TOURNAMENT_LOBBY_SYNC);
    }
    Inject<IServer> server{this};
    Inject<TournamentLobby> lobby{this};
};

class TournamentLeaveCommand : public Command {
    void Execute() override { dispatcher->Dispatch(ServerEvent::ENTER_LOBBY, EnterLobbyEventData{"TournamentLeaveCommand"}); }
};

} // namespace pino
