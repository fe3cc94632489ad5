/*
 * Connects the list of tables with the server and with the views. Messages from the server become
 * small commands that read their arguments by position and pass them to the one GamelistModel,
 * which the mediators and join commands share. In the other direction, the list's becoming visible
 * or invisible subscribes or unsubscribes at the server, and taps become join or popup commands.
 * MapGamelist holds all these connections and has to run before any of the events can have an
 * effect.
 */
#include "connection/server/IServer.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/ServerEvent.h"
#include "lobby/LobbyContext.h"
#include "lobby/tables/GamelistModel.h"
#include "lobby/tables/GamelistView.h"
#include "lobby/tables/JoinCommands.h"
#include "lobby/tables/PrerequisitesPopup.h"
#include "wiring/Command.h"

namespace pino {

namespace {

// --- The server's messages about the list. What does not fit ends the message and changes nothing.

class TableListCommand : public Command {
protected:
    // For commands whose payload is a server message. VisibilityChangedCommand has another payload
    // and reads it by its own type.
    const TypedArray& Arguments() const { return Data<TypedArray>(); }
    Inject<GamelistModel> model{this};
};

class GamelistReceivedCommand : public TableListCommand {
    void Execute() override {
        // The new list is built completely before the model gets it, so an entry that can't be
        // read leaves the old list in place.
        std::vector<GamelistEntryPtr> list;
        for (std::size_t i = 0; i < Arguments().Size(); ++i)
            list.push_back(model->Read(Arguments().Get<TypedArray>(i)));
        model->SetGamelist(std::move(list));
    }
};

class GamelistAddCommand : public TableListCommand {
    // The model reads the entry and then takes it in, so the format of a table is known in one
    // place for single entries and whole lists.
    void Execute() override { model->AddEntry(model->Read(Arguments().Get<TypedArray>(0))); }
};

class GamelistUpdateCommand : public TableListCommand {
    void Execute() override {
        const auto entry = model->Find(Arguments().Get<Int>(0));
        // Both arguments are read before the entry is checked, so a message that is too short ends
        // here for unknown tables as well. A count of -1 means that the table is gone; with any
        // other number the entry is told to reset its players, and the number itself is not passed
        // on.
        const Short count = Arguments().Get<Short>(1);
        if (!entry) return;
        if (count == -1) model->RemoveEntry(entry);
        else entry->ResetPlayers();
    }
};

class PlayerJoinedCommand : public TableListCommand {
    void Execute() override {
        // Unlike the commands that look up the entry themselves, this one hands the id to the
        // model, which also has to deal with a table it doesn't know.
        model->PlayerJoined(Arguments().Get<Int>(0), PlayerInfo::Read(Arguments().Get<TypedArray>(1)));
    }
};

class PlayerLeftCommand : public TableListCommand {
    void Execute() override { model->PlayerLeft(Arguments().Get<Int>(0), Arguments().Get<Utf>(1)); }
};

class UpdateRulesCommand : public TableListCommand {
    void Execute() override {
        // A message about a table that is not in the list is dropped without a word.
        if (const auto entry = model->Find(Arguments().Get<Int>(0)))
            entry->UpdateRules(Arguments().Get<bool>(1), Arguments().Get<Utf>(2));
    }
};

class UpdateRoundsCommand : public TableListCommand {
    void Execute() override {
        if (const auto entry = model->Find(Arguments().Get<Int>(0))) entry->UpdateRounds(Arguments().Get<Short>(1));
    }
};

class PrivateGameResponseCommand : public TableListCommand {
    void Execute() override {
        // Ends the waiting whatever the answer was; the rest of the message is not looked at.
        if (const auto entry = model->Find(Arguments().Get<Int>(0))) entry->SetWaitingForPrivateJoin(false);
    }
};

class VisibilityChangedCommand : public TableListCommand {
    // Keeps in the model which rows are in sight, as last told by the view through its mediator.
    void Execute() override { model->visibleRows = Data<VisibleRows>(); }
};

// --- Who wants to see the list

class GamelistSubscribeCommand : public Command {
    // The question and its answer have the same command type: what comes back under GAMELIST goes
    // to GamelistReceivedCommand.
    void Execute() override { server->Send(ServerCommandTypes::GAMELIST); }
    Inject<IServer> server{this};
};

class GamelistUnsubscribeCommand : public Command {
    void Execute() override { server->Send(ServerCommandTypes::GAMELIST_UNSUBSCRIBE); }
    Inject<IServer> server{this};
};

} // namespace

void LobbyContext::MapGamelist() {
    // It must be a singleton. Each command and mediator injects the model for itself, and with
    // separate ones the view would show a list that no message reaches.
    Bind<GamelistModel>().ToSingleton();
    // Each view gets its mediator by this binding, which is how its signals come to the
    // dispatcher.
    mediationBinder.Bind<GamelistView>().To<GamelistMediator>();
    mediationBinder.Bind<GamelistEntryView>().To<GamelistEntryMediator>();

    // The server is asked for the list when it comes into sight and told to stop when it goes.
    commandBinder.Bind(LobbyEvent::GAMELIST_VISIBLE).To<GamelistSubscribeCommand>();
    commandBinder.Bind(LobbyEvent::GAMELIST_INVISIBLE).To<GamelistUnsubscribeCommand>();
    commandBinder.Bind(ServerCommandTypes::GAMELIST).To<GamelistReceivedCommand>();
    commandBinder.Bind(ServerCommandTypes::GAME_LIST_ADD).To<GamelistAddCommand>().Pooled();
    commandBinder.Bind(ServerCommandTypes::GAME_LIST_UPDATE).To<GamelistUpdateCommand>().Pooled();
    commandBinder.Bind(ServerCommandTypes::PLAYER_JOINED).To<PlayerJoinedCommand>().Pooled();
    commandBinder.Bind(ServerCommandTypes::PLAYER_LEFT).To<PlayerLeftCommand>();
    commandBinder.Bind(ServerCommandTypes::RULES_UPDATE).To<UpdateRulesCommand>().Pooled();
    commandBinder.Bind(ServerCommandTypes::UPDATE_ROUNDS).To<UpdateRoundsCommand>().Pooled();
    commandBinder.Bind(ServerCommandTypes::PRIVATE_GAME_RESPONSE).To<PrivateGameResponseCommand>().Pooled();
    commandBinder.Bind(GamelistEvent::VISIBILITY_CHANGED).To<VisibilityChangedCommand>();

    // Comes from a row and from the button of the popup alike, so both ways pass the same checks.
    commandBinder.Bind(GamelistEntryViewEvent::JOIN_REQUEST).To<JoinRequestCommand>();
    commandBinder.Bind(GamelistEntryViewEvent::ON_PREREQUESITES_CLICKED).To<PrerequesitesPopupCommand>().Pooled();
    mediationBinder.Bind<PrerequisitesesPopupView>().To<PrerequisitesPopupMediator>();
    commandBinder.Bind(LobbyButtonEvent::TABLE_LEAVE).To<LeaveWaitingTableCommand>();
    commandBinder.Bind(ServerCommandTypes::ERROR).To<CancelPrivateJoinCommand>();
    commandBinder.Bind(ServerCommandTypes::NOT_ENOUGH_CHIPS).To<RefusedCommand>();
    commandBinder.Bind(ServerCommandTypes::NOT_ENOUGH_EXPERIENCE).To<RefusedCommand>();
    commandBinder.Bind(ServerCommandTypes::NOT_ENOUGH_TRUST).To<RefusedCommand>();
    commandBinder.Bind(ServerCommandTypes::BANNED_FROM_NEW_GAME).To<BannedFromNewGameCommand>();
}

} // namespace pino
