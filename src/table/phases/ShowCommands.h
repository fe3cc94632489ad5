#pragma once
#include "core/assets/Library.h"
#include "game/commands/ShowEvent.h"
#include "profile/levels/Leveling.h"
#include "table/phases/BidPopup.h"
#include "table/phases/ComebackPopups.h"
#include "table/phases/GameEndPopup.h"
#include "table/phases/GameHints.h"
#include "table/phases/MeldingPopups.h"
#include "table/phases/PickCardsPopups.h"
#include "wiring/BaseContext.h"
#include "wiring/Command.h"

namespace pino {

// Open what a ShowEvent asks for, where the template needs to be told more. The others are bound to their templates.

class ShowBidCommand : public Command {
    void Execute() override {
        const auto& data = Data<BidData>();
        // One that still shows an own bid would come back when the new one is gone.
        SceneObject* old = world->Find("POPUP_BID");
        const bool takesPlace = old && old->IsRunning();
        if (old) old->Destroy();
        auto& popup = Library::Make<BidPopupView>(TemplateId::POPUP_BID, *world);
        popup.takesPlace = takesPlace;
        popup.Call(data);
        // The table's rules make room for it: their "OK" lay where he would bid now.
        if (world->Find("POPUP_TABLE_INFO")) TimeShown::GiveTimeToRead(popup.Object());
    }
    Inject<World> world{this};
};

class ShowSelectMeldingCommand : public Command {
    void Execute() override {
        Library::Make<SelectMeldingPopupView>(TemplateId::POPUP_SELECT_MELDING, *world).Init(melding->FindMatches());
    }
    Inject<Melding> melding{this};
    Inject<World> world{this};
};

class ShowMeldsCommand : public Command {
    void Execute() override {
        // The one in sight goes on with the next player's melds. Behind a page it would stay there: a new one comes in front.
        SceneObject* last = world->Find("POPUP_SHOW_MELDS");
        const bool isSeen = last && last->IsRunning();
        if (last && !isSeen) last->Destroy();
        auto& popup = isSeen ? last->Require<ShowMeldPopupView>() : Library::Make<ShowMeldPopupView>(TemplateId::POPUP_SHOW_MELDS, *world);
        popup.Init(Data<ShownMelds>(), table->playerNum);
    }
    Inject<GameModel> table{this};
    Inject<World> world{this};
};

class ShowTradingInfoCommand : public Command {
    void Execute() override {
        Library::Make<TradingInfoPopupView>(TemplateId::POPUP_TRADING_INFO, *world).Init(Data<bool>());
    }
    Inject<World> world{this};
};

class ShowComebackCommand : public Command {
    void Execute() override {
        Library::Make<ReconnectingPopupView>(TemplateId::POPUP_RECONNECTING, *world).Init(Data<int>());
    }
    Inject<World> world{this};
};

class ShowGameResultCommand : public Command {
    void Execute() override {
        // The result may come twice.
        if (world->Find("POPUP_GAME_END")) return;
        Library::Make<GameEndPopupView>(TemplateId::POPUP_GAME_END, *world).Init(Data<GameResult>(), *leveling);
    }
    Inject<Leveling> leveling{this};
    Inject<World> world{this};
};

// --- Hints

template <class View>
class ShowHintCommand : public Command {
protected:
    void Execute() override {
        if (SceneObject* hint = Library::Instantiate(TemplateId::GAME_HINT, *world)) hint->AddComponent<View>();
    }

private:
    Inject<World> world{this};
};

} // namespace pino
