/*
 * Answers the game table's questions about the user's tournaments from the shared TournamentModel,
 * and fills that model at login. The commands empty it, note which tournaments are the user's
 * together with the config, and then add the tournaments themselves. TournamentNews keeps no
 * state: each answer is worked out afresh from the model, the rooms and the world's clock.
 */
#pragma once
#include "connection/server/IServer.h"
#include "connection/user/WelcomeData.h"
#include "core/scenes/RoomModel.h"
#include "game/table/ITournamentNews.h"
#include "runtime/World.h"
#include "tournaments/model/TournamentModel.h"
#include "wiring/Command.h"

namespace pino {

class TournamentNews : public ITournamentNews, public Injectable {
public:
    std::optional<double> TimeToMyTournament() const override {
        const auto mine = model->GetMySoonTournament();
        return mine ? std::optional(mine->TimeToStart(world->GetClock().Now())) : std::nullopt;
    }
    bool IsMatch() const override {
        if (!IsGameRoom(rooms->currentRoom)) return false;
        // The name alone decides when it fits; otherwise the enrolled tournament may still prove
        // it below.
        if (!rooms->match.empty() && rooms->match == server->RoomName()) return true;
        // A login has brought him back to his table without saying which. Whose tournament is on sits there.
        const auto mine = rooms->previousRoom == RoomType::NONE ? model->GetMyCurrentPreviewTournament() : nullptr;
        // Zero or less means that the start has passed: -30 is a match begun half a minute ago, 30
        // is still a wait.
        return mine && mine->TimeToStart(world->GetClock().Now()) <= 0;
    }
    void GiveUpMatch() override {
        // Outside a match nothing is given up, so an enrolment for a later tournament stays.
        const auto mine = IsMatch() ? model->GetMyCurrentPreviewTournament() : nullptr;
        if (mine) model->SetRegistered(mine->id, false);
    }

private:
    Inject<IServer> server{this};
    Inject<RoomModel> rooms{this};
    Inject<TournamentModel> model{this};
    Inject<World> world{this};
};

// --- What the login tells: first which of them are the user's, then all

class ClearTournamentModelCommand : public Command {
    void Execute() override { model->Reset(); }
    Inject<TournamentModel> model{this};
};

class ReadMyTournamentsCommand : public Command {
    void Execute() override {
        const auto& answer = Data<WelcomeAnswer>();
        model->AddRegisteredTournaments(answer.At("tournaments"));
        model->AddConfig(answer.Config("tournaments"));
    }
    Inject<TournamentModel> model{this};
};

class ReadTournamentsCommand : public Command {
    void Execute() override {
        // Without the key the model keeps what it has.
        if (const auto* rows = Data<TypedObject>().Find<TypedArray>("tnmnts")) model->AddTournaments(*rows);
    }
    Inject<TournamentModel> model{this};
};

} // namespace pino
