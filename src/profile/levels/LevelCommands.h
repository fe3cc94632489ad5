#pragma once
#include "connection/user/WelcomeData.h"
#include "game/table/RestartTableModel.h"
#include "profile/levels/Leveling.h"
#include "wiring/Command.h"

namespace pino {

// What the services tell of levels goes into the model.

class ReadSelectedItemsCommand : public Command {
    Inject<Leveling> leveling{this};

public:
    void Execute() override { leveling->Read(Data<WelcomeAnswer>().At("userSettings")); }
};

class ReadLevelCommand : public Command {
    Inject<Leveling> leveling{this};

public:
    void Execute() override { leveling->ReadLogin(Data<TypedObject>()); }
};

// A table is over: behind the players' chips its result tells the experience it has brought.
class AddProgressCommand : public Command {
    Inject<Leveling> leveling{this};

public:
    void Execute() override {
        const auto& result = Data<TypedArray>();
        leveling->AddProgress(LevelProgress::Read(result.Get<TypedArray>(result.Size() / 2 * 2 - 1)));
    }
};

// The same table plays on: what the last game has brought counts already.
class ApplyProgressCommand : public Command {
    Inject<Leveling> leveling{this};
    Inject<RestartTableModel> votes{this};

public:
    void Execute() override {
        if (votes->voteResultType == VoteResultType::AGREE) leveling->ApplyProgress();
    }
};

class ResetLevelCommand : public Command {
    Inject<Leveling> leveling{this};

public:
    void Execute() override { leveling->Reset(); }
};

} // namespace pino
