#include "table/phases/PhaseBindings.h"

#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "runtime/templates/ComponentTypes.h"
#include "table/phases/AnouncePopup.h"
#include "table/phases/BidPopup.h"
#include "table/phases/DabbPopup.h"
#include "table/phases/MeldingPopups.h"
#include "table/phases/ResultPopups.h"
#include "wiring/BaseContext.h"
#include "wiring/Command.h"

namespace pino {

namespace {

template <TemplateId id>
class ShowCommand : public Command {
    void Execute() override { Library::Instantiate(id, *world); }
    Inject<World> world{this};
};

class ShowBidCommand : public Command {
    void Execute() override {
        Library::Make<BidPopupView>(TemplateId::POPUP_BID, *world).Init(Data<BidData>().value);
    }
    Inject<World> world{this};
};

class ShowMeldsCommand : public Command {
    void Execute() override {
        Library::Make<ShowMeldsPopupView>(TemplateId::POPUP_SHOW_MELDS, *world).Init(Data<ShownMelds>());
    }
    Inject<World> world{this};
};

class ShowGameResultCommand : public Command {
    void Execute() override {
        Library::Make<GameEndPopupView>(TemplateId::POPUP_GAME_END, *world).result = Data<GameResult>();
    }
    Inject<World> world{this};
};

} // namespace

void MapPhasePopups(BaseContext& context) {
    auto& commands = context.commandBinder;
    commands.Bind(ShowEvent::BID).To<ShowBidCommand>();
    commands.Bind(ShowEvent::LAY_AWAY).To<ShowCommand<TemplateId::POPUP_DABB>>();
    commands.Bind(ShowEvent::ANNOUNCE).To<ShowCommand<TemplateId::POPUP_ANOUNCE>>();
    commands.Bind(ShowEvent::CHOOSE_MELDS).To<ShowCommand<TemplateId::POPUP_SELECT_MELDING>>();
    commands.Bind(ShowEvent::MELDS).To<ShowMeldsCommand>();
    commands.Bind(ShowEvent::ROUND_RESULT).To<ShowCommand<TemplateId::POPUP_ROUND_END>>();
    commands.Bind(ShowEvent::GAME_RESULT).To<ShowGameResultCommand>();

    auto& mediators = context.mediationBinder;
    mediators.Bind<BidPopupView>().To<BidPopupMediator>();
    mediators.Bind<DabbPopupView>().To<DabbPopupMediator>();
    mediators.Bind<AnouncePopupView>().To<AnouncePopupMediator>();
    mediators.Bind<SelectMeldingPopupView>().To<SelectMeldingPopupMediator>();
    mediators.Bind<ShowMeldsPopupView>().To<ShowMeldsPopupMediator>();
    mediators.Bind<RoundEndPopupView>().To<RoundEndPopupMediator>();
    mediators.Bind<GameEndPopupView>().To<GameEndPopupMediator>();
}

void RegisterPhaseTypes(ComponentTypes& types) {
    types.Register<BidPopupView>("BidPopupView");
    types.Register<DabbPopupView>("DabbPopupView");
    types.Register<AnouncePopupView>("AnouncePopupView");
    types.Register<SelectMeldingPopupView>("SelectMeldingPopupView");
    types.Register<ShowMeldsPopupView>("ShowMeldsPopupView");
    types.Register<RoundEndPopupView>("RoundEndPopupView");
    types.Register<GameEndPopupView>("GameEndPopupView");
}

} // namespace pino
