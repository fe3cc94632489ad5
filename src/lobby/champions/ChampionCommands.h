/*
 * Commands that hand the login's champions, the live awards and a change of language on to
 * CyclerSlots, which does the work.
 */
#pragma once
#include "events/LobbyEvent.h"
#include "lobby/champions/CyclerSlots.h"
#include "wiring/Command.h"

namespace pino {

// The champions are a part of the game server's answer to the login.
class ChampionsCommand : public Command {
    void Execute() override {
        // Index 2 is the third parameter; if it is missing, Find gives null and the slots stay as
        // they are.
        if (const auto* data = Data<TypedObject>().Get<TypedArray>("params").Find<TypedArray>(2))
            champions->CreateChampions(*data);
    }
    Inject<CyclerSlots> champions{this};
};

class LiveAwardsCommand : public Command {
    void Execute() override { champions->CreateLiveAwards(Data<TypedArray>()); }
    Inject<CyclerSlots> champions{this};
};

class RefreshCyclerCommand : public Command {
    void Execute() override {
        champions->Refresh();
        // After Refresh, since CyclerMediator reads the rebuilt slots on this event.
        dispatcher->Dispatch(LobbyEvent::CYCLER_REFRESHED);
    }
    Inject<CyclerSlots> champions{this};
};

} // namespace pino
