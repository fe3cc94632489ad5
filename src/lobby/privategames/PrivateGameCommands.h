/*
 * Takes requests for the user's private table from the server into the GamelistModel and announces
 * them; an answer takes its request out of the model again and goes to the server.
 */
#pragma once
#include "connection/server/IServer.h"
#include "lobby/tables/GamelistModel.h"
#include "wiring/Command.h"

namespace pino {

class PrivateGameRequestCommand : public Command {
    void Execute() override {
        const auto& message = Data<TypedArray>();
        PrivateGameRequest request{message.Get<Int>(0), nullptr};
        if (message.Has(1) && !message.At(1)->IsNull())
            request.playerInfo = PlayerInfo::Read(message.Get<TypedArray>(1));
        // The model comes first: the notification reacts to the event by reading the model's
        // requests anew, and would miss this one if it were stored later.
        model->AddRequest(request);
        dispatcher->Dispatch(GamelistEvent::PRIVATE_REQUEST, std::move(request));
    }
    Inject<GamelistModel> model{this};
};

class SendPrivateGameResponseCommand : public Command {
    void Execute() override {
        const auto& [playerId, isAccepted] = Data<PrivateGameResponse>();
        model->RemoveRequest(playerId);
        server->Send(ServerCommandTypes::PRIVATE_GAME_RESPONSE, TypedArray{Int(playerId), isAccepted});
    }
    Inject<GamelistModel> model{this};
    Inject<IServer> server{this};
};

} // namespace pino
