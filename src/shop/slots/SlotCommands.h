#pragma once
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/WelcomeData.h"
#include "core/screens/ScreenModel.h"
#include "core/sound/SoundService.h"
#include "events/ScreenEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "runtime/World.h"
#include "runtime/text/Localisation.h"
#include "shop/slots/SlotMachineModel.h"
#include "wiring/Command.h"

namespace pino {

// --- Talking with the service

// Loads the machine, each time its screen opens.
class InitSlotmachineCommand : public Command {
public:
    void Execute() override;

private:
    void OnAnswer(const TypedArray& answer);
    void OnUnavailable() { StopListening(); }
    void StopListening();
    Routine GiveUp();
    void LeadBack();

    bool isWaiting = true;
    int lastSpin = 0; // of his last visit
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<ScreenModel> screens{this};
    Inject<SlotMachineModel> model{this};
    Inject<WelcomeData> welcome{this};
};

// One spin. The stake is gone at once; what was won is seen when the reels stand.
class PlaySlotmachineCommand : public Command {
public:
    static constexpr double timeout = 30;
    void Execute() override;

private:
    void OnAnswer(const TypedArray& answer);
    void OnRefused();
    void OnBalance();
    void GiveUp();
    void StopListening();
    Routine WaitForAnswer();

    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<SlotMachineModel> model{this};
    Inject<IAnalyticsService> analytics{this};
    Inject<World> world{this};
    bool IsWaiting() const { return model->running && model->spins == number; }
    SlotMachineBetData bet;
    int number = 0, balance = 0; // without the stake
};

// The connection is gone: nobody will answer the last spin, and the next machine may be another player's.
class AbandonMachineCommand : public Command {
    void Execute() override {
        model->AbandonSpin();
        model->initialized = false;
    }
    Inject<SlotMachineModel> model{this};
};

// The service has told the user's account anew.
class UpdateFreespinsCommand : public Command {
public:
    void Execute() override;

private:
    Inject<SlotMachineModel> model{this};
};

// --- What the player chooses

class SlotmachineAutoClickedCommand : public Command {
    void Execute() override { model->SetAutoPlay(Data<bool>()); }
    Inject<SlotMachineModel> model{this};
};
class StopAutoPlayCommand : public Command {
    void Execute() override { model->SetAutoPlay(false); }
    Inject<SlotMachineModel> model{this};
};
class SlotmachineBetChangedCommand : public Command {
    void Execute() override { model->ChangeBet(Data<int>()); }
    Inject<SlotMachineModel> model{this};
};

// --- The players at the machine

class SlotmachinePlayerJoinedCommand : public Command {
    void Execute() override { model->AddPlayer(PlayerInfo::Read(Data<TypedArray>().Get<TypedArray>(0))); }
    Inject<SlotMachineModel> model{this};
};
class SlotmachinePlayerScoredCommand : public Command {
    void Execute() override { model->PlayerScored(Data<TypedArray>().Get<Utf>(0), Data<TypedArray>().Get<Int>(1, 0, 1 << 30)); }
    Inject<SlotMachineModel> model{this};
};
class SlotmachineOwnPlayerScoredCommand : public Command {
    void Execute() override { model->PlayerScored(Data<SlotPlayerScoredData>().name, Data<SlotPlayerScoredData>().score); }
    Inject<SlotMachineModel> model{this};
};

// --- Notices

class SlotNoticeCommand : public Command {
protected:
    // Its only way on leads to the menu.
    void SendAway(const std::string& term, const TextValues& values = {});
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};

private:
    void OnOkay() { dispatcher->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::MENU); }
};

// The player has not played enough rounds of Pinochle yet.
class SlotmachineRestrictedCommand : public SlotNoticeCommand {
    void Execute() override;
    Inject<KavrinUser> user{this};
    Inject<SlotMachineModel> model{this};
};
class SlotmachineUnavailablePopupCommand : public SlotNoticeCommand {
    void Execute() override;
    Inject<IServer> server{this};
    Inject<SlotMachineModel> model{this};
};
// The free spins that are left play another stake than before.
class DifferentFreespinsPopupCommand : public Command {
    void Execute() override;
    Inject<SlotMachineModel> model{this};
    Inject<World> world{this};
};

} // namespace pino
