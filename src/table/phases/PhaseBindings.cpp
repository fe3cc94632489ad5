/*
 * Ties the dialogs of a game to the events that open them, to the mediators that serve them and to
 * the names that templates use. An event runs its command, the command makes the view from a
 * template, and the mediator bound to that view's type then connects it with the models. Popups
 * that need data at birth have a command of their own here, while the others share
 * ShowTemplateCommand and are filled later, as the options are in OnRegister. MapPhasePopups and
 * RegisterPhaseTypes cover different halves, so a new dialog usually needs an entry in both.
 */
#include "table/phases/PhaseBindings.h"

#include "profile/levels/Leveling.h"
#include "runtime/templates/ComponentTypes.h"
#include "table/phases/AnouncePopup.h"
#include "table/ShowTemplateCommand.h"
#include "table/cards/CardIconView.h"
#include "table/phases/BidPopup.h"
#include "table/phases/CallingPopup.h"
#include "table/phases/GameEndPopup.h"
#include "table/phases/GameHints.h"
#include "table/phases/LastTrick.h"
#include "table/phases/MeldingPopups.h"
#include "table/phases/OptionsPopup.h"
#include "table/phases/PickCardsPopups.h"
#include "table/phases/PlayerResultView.h"
#include "table/phases/RoundEndPopup.h"
#include "table/phases/TableDialog.h"
#include "table/phases/TableInfoPopup.h"
#include "wiring/BaseContext.h"

namespace pino {

namespace {

class ShowBidCommand : public Command {
    void Execute() override {
        const auto& data = Data<BidData>();
        // One that still shows an own bid would come back when the new one is gone.
        if (SceneObject* old = world->Find("POPUP_BID")) old->Destroy();
        // Made only after the old one was looked up: both go by the same name, and a later search
        // could find the new one instead.
        Library::Make<BidPopupView>(TemplateId::POPUP_BID, *world).Call(data);
    }
    Inject<World> world{this};
};

class ShowSelectMeldingCommand : public Command {
    void Execute() override {
        // The matches are worked out when the command runs, so the popup offers what can be melded
        // at that moment.
        Library::Make<SelectMeldingPopupView>(TemplateId::POPUP_SELECT_MELDING, *world).Init(melding->FindMatches());
    }
    Inject<Melding> melding{this};
    Inject<World> world{this};
};

class ShowMeldsCommand : public Command {
    void Execute() override {
        // The number of players goes along because the view has no model to ask, and it counts how
        // many of them have seen the melds.
        Library::Make<ShowMeldPopupView>(TemplateId::POPUP_SHOW_MELDS, *world).Init(Data<ShownMelds>(), table->playerNum);
    }
    Inject<GameModel> table{this};
    Inject<World> world{this};
};

class ShowTradingInfoCommand : public Command {
    void Execute() override {
        // The event carries only a flag: true names the opponents as those who are choosing, false
        // the partner.
        Library::Make<TradingInfoPopupView>(TemplateId::POPUP_TRADING_INFO, *world).Init(Data<bool>());
    }
    Inject<World> world{this};
};

// The first result stays: while its popup is there, a later one changes nothing, even if its
// numbers differ.
class ShowGameResultCommand : public Command {
    void Execute() override {
        // The result may come twice.
        if (world->Find("POPUP_GAME_END")) return;
        Library::Make<GameEndPopupView>(TemplateId::POPUP_GAME_END, *world).Init(Data<GameResult>(), *leveling);
    }
    Inject<Leveling> leveling{this};
    Inject<World> world{this};
};

} // namespace

// The events come first, then the mediators, then the hints. A view that is made here but has no
// mediator below would show up with nobody listening to its buttons.
void MapPhasePopups(BaseContext& context) {
    auto& commands = context.commandBinder;
    commands.Bind(ShowEvent::BID).To<ShowBidCommand>();
    commands.Bind(ShowEvent::LAY_AWAY).To<ShowTemplateCommand<TemplateId::POPUP_DABB>>();
    commands.Bind(ShowEvent::CALL).To<ShowTemplateCommand<TemplateId::POPUP_CALLING>>();
    commands.Bind(ShowEvent::TRADE).To<ShowTemplateCommand<TemplateId::POPUP_TRADING>>();
    // Whoever picks cards gets the popup of TRADE. The others get this notice, which needs the
    // flag and therefore its own command.
    commands.Bind(ShowEvent::TRADE_OF_OTHERS).To<ShowTradingInfoCommand>();
    commands.Bind(ShowEvent::ANNOUNCE).To<ShowTemplateCommand<TemplateId::POPUP_ANOUNCE>>();
    commands.Bind(ShowEvent::CHOOSE_MELDS).To<ShowSelectMeldingCommand>();
    commands.Bind(ShowEvent::MELDS).To<ShowMeldsCommand>();
    commands.Bind(ShowEvent::LAST_TRICK).To<ShowTemplateCommand<TemplateId::POPUP_SHOW_LAST_TRICK>>();
    // This opens the menu itself. The settings button inside it sends LobbyButtonEvent::SETTINGS,
    // a different event, so the menu does not open itself again.
    commands.Bind(GameEvent::SETTINGS).To<ShowTemplateCommand<TemplateId::POPUP_OPTIONS>>();
    // Sent by the menu's info button, after the menu has ended.
    commands.Bind(GameEvent::INFO).To<ShowTemplateCommand<TemplateId::POPUP_TABLE_INFO>>();
    commands.Bind(ShowEvent::ROUND_RESULT).To<ShowTemplateCommand<TemplateId::POPUP_ROUND_END>>();
    commands.Bind(ShowEvent::SCORE).To<ShowTemplateCommand<TemplateId::POPUP_INTERMEDIATE_SCORE>>();
    commands.Bind(ShowEvent::GAME_RESULT).To<ShowGameResultCommand>();

    auto& mediators = context.mediationBinder;
    mediators.Bind<BidPopupView>().To<BidPopupMediator>();
    mediators.Bind<DabbPopupView>().To<DabbPopupMediator>();
    mediators.Bind<CallingPopupView>().To<CallingPopupMediator>();
    // TradingPopupView is also a DabbPopupView, but it needs this mediator of its own: it reads
    // the Trading model and confirms with TRADING_SEND, where the other uses Dabb and
    // DABB_SEND_RETURN.
    mediators.Bind<TradingPopupView>().To<TradingPopupMediator>();
    mediators.Bind<TradingInfoPopupView>().To<TradingInfoPopupMediator>();
    mediators.Bind<AnouncePopupView>().To<AnouncePopupMediator>();
    mediators.Bind<SelectMeldingPopupView>().To<SelectMeldingPopupMediator>();
    mediators.Bind<ShowMeldPopupView>().To<ShowMeldPopupMediator>();
    mediators.Bind<RoundEndPopupView>().To<RoundEndPopupMediator>();
    mediators.Bind<IntermediateResultPopupView>().To<IntermediateResultPopupMediator>();
    mediators.Bind<GameEndPopupView>().To<GameEndPopupMediator>();
    mediators.Bind<OptionsPopupView>().To<OptionsPopupMediator>();
    mediators.Bind<TableInfoPopupView>().To<TableInfoPopupMediator>();
    mediators.Bind<ShowLastTrickButtonView>().To<ShowLastTrickButtonMediator>();
    mediators.Bind<ShowLastTrickPopupView>().To<ShowLastTrickPopupMediator>();

    MapGameHints(context);
}

// Pairs each game with its lower-case text, so "durch" stands for DURCH. A specialization must be
// declared before anything that instantiates it, so keep it above the registrations.
template <>
inline constexpr EnumName<PinoGameType> enumNames<PinoGameType>[] = {
    {"diamonds", PinoGameType::DIAMONDS}, {"hearts", PinoGameType::HEARTS}, {"spades", PinoGameType::SPADES},
    {"clubs", PinoGameType::CLUBS},       {"durch", PinoGameType::DURCH},   {"bettel", PinoGameType::BETTEL}};

// The strings are the names under which the types are known, apart from the classes: whoever
// renames a class has to decide about its string separately. Mediators do not appear here, since
// they are bound by view type above.
void RegisterPhaseTypes(ComponentTypes& types) {
    RegisterDialogTypes(types);
    types.Register<CardIconView>("CardIconView")
        .Attribute("suit", &CardIconView::suit)
        .Attribute("value", &CardIconView::value);
    // The attribute is called "suit" although the field is cardSuit. The same holds for "value"
    // and "game" below, so a renamed field need not touch the attribute.
    types.Register<SuitSelectToggleView>("SuitSelectToggleView").Attribute("suit", &SuitSelectToggleView::cardSuit);
    types.Register<ValueSelectToggleView>("ValueSelectToggleView").Attribute("value", &ValueSelectToggleView::cardValue);
    types.Register<AnounceToggleView>("AnounceToggleView").Attribute("game", &AnounceToggleView::gameType);
    types.Register<MeldingView>("MeldingView");
    types.Register<MeldingToggleView>("MeldingToggleView");
    types.Register<CallingPopupView>("CallingPopupView");
    types.Register<TradingPopupView>("TradingPopupView");
    types.Register<TradingInfoPopupView>("TradingInfoPopupView");
    types.Register<OptionsPopupView>("OptionsPopupView");
    types.Register<TableInfoPopupView>("TableInfoPopupView");
    types.Register<ShowLastTrickButtonView>("ShowLastTrickButtonView");
    types.Register<ShowLastTrickPopupView>("ShowLastTrickPopupView");
    types.Register<BidPopupView>("BidPopupView");
    types.Register<DabbPopupView>("DabbPopupView");
    types.Register<AnouncePopupView>("AnouncePopupView");
    types.Register<SelectMeldingPopupView>("SelectMeldingPopupView");
    types.Register<ShowMeldPopupView>("ShowMeldPopupView");
    types.Register<RoundEndPopupView>("RoundEndPopupView");
    types.Register<PlayerRoundDataView>("PlayerRoundDataView");
    // A row inside a popup, without a mediator: its owner hands it the player through Init.
    types.Register<PlayerResultView>("PlayerResultView");
    types.Register<IntermediateResultPopupView>("IntermediateResultPopupView");
    types.Register<GameEndPopupView>("GameEndPopupView");
}

} // namespace pino
