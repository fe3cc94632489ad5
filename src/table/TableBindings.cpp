/*
 * Tells a context what to open when the table asks for something, and which classes serve it. An
 * event leads either straight to a template, through popupBinder, or to a command, through
 * commandBinder; mediationBinder pairs the type of a view with its mediator. RegisterTableTypes
 * gives views the names by which templates can ask for them. A dialog that a template makes up
 * thus has entries in several lists, and these meet only through the TemplateId and the view's
 * type, not through similar names.
 */
#include "table/TableBindings.h"

#include "core/assets/AssetIds.h"
#include "core/backgrounds/BackgroundView.h"
#include "game/commands/ShowEvent.h"
#include "runtime/templates/ComponentTypes.h"
#include "table/Alignment.h"
#include "table/CardsFollowCam.h"
#include "table/GameMediator.h"
#include "table/GameUserInterface.h"
#include "table/Placement.h"
#include "table/cards/CardIconView.h"
#include "table/phases/AnouncePopup.h"
#include "table/phases/CallingPopup.h"
#include "table/phases/LastTrick.h"
#include "table/phases/OptionsPopup.h"
#include "table/phases/PlayerResultView.h"
#include "table/phases/RoundEndPopup.h"
#include "table/phases/ShowCommands.h"
#include "table/phases/SpecialRulePopupCommand.h"
#include "table/phases/TableDialog.h"
#include "table/phases/TableInfoPopup.h"
#include "table/seats/ActiveIndicatorView.h"
#include "table/seats/BetTextView.h"
#include "table/seats/BiddingReachedView.h"
#include "table/seats/BubbleView.h"
#include "table/seats/PlayersView.h"
#include "table/sharing/SharingCommands.h"
#include "table/sharing/SharingViews.h"
#include "wiring/BaseContext.h"

namespace pino {

void MapTableViews(BaseContext& context) {
    context.popupBinder.Bind(ShowEvent::TABLE_INTERFACE).To(TemplateId::GAME_UI);
    context.popupBinder.Bind(ShowEvent::TABLE).To(TemplateId::GAME_VIEW);

    auto& mediators = context.mediationBinder;
    // The background is the one view in this list that RegisterTableTypes does not name itself;
    // the other eight have their entries there. SeatPlayerView is the reverse: it has a name, but
    // no mediator here.
    mediators.Bind<GameBackgroundView>().To<GameBackgroundMediator>();
    mediators.Bind<GameView>().To<GameMediator>();
    mediators.Bind<CardsFollowCamView>().To<CardsFollowCamMediator>();
    mediators.Bind<GameUserInterfaceView>().To<GameUserInterfaceMediator>();
    mediators.Bind<PlayersView>().To<PlayersMediator>();
    mediators.Bind<ActiveIndicatorView>().To<ActiveIndicatorMediator>();
    mediators.Bind<BiddingReachedView>().To<BiddingReachedMediator>();
    mediators.Bind<BubbleView>().To<BubbleMediator>();
    mediators.Bind<BetTextView>().To<BetTextMediator>();
}

// Binds only the mediator. The event COMEBACK, which starts ShowComebackCommand, is bound in
// MapTablePopups, and the view's name is registered in RegisterTableTypes, so a change to this
// popup may touch all three.
void MapComeback(BaseContext& context) {
    context.mediationBinder.Bind<ReconnectingPopupView>().To<ReconnectingPopupMediator>();
}

// Each event stands in just one of the two lists: with popupBinder if a template is enough, with
// commandBinder if code has to run first. Names may differ along the way: LAY_AWAY opens
// POPUP_DABB, and REPLAY_VOTE opens POPUP_RESTART_TABLE.
void MapTablePopups(BaseContext& context) {
    auto& popups = context.popupBinder;
    popups.Bind(ShowEvent::LAY_AWAY).To(TemplateId::POPUP_DABB);
    popups.Bind(ShowEvent::CALL).To(TemplateId::POPUP_CALLING);
    popups.Bind(ShowEvent::TRADE).To(TemplateId::POPUP_TRADING);
    popups.Bind(ShowEvent::ANNOUNCE).To(TemplateId::POPUP_ANOUNCE);
    popups.Bind(ShowEvent::GIVE_UP).To(TemplateId::POPUP_GIVE_UP);
    popups.Bind(ShowEvent::LAST_TRICK).To(TemplateId::POPUP_SHOW_LAST_TRICK);
    popups.Bind(GameEvent::SETTINGS).To(TemplateId::POPUP_OPTIONS);
    popups.Bind(GameEvent::INFO).To(TemplateId::POPUP_TABLE_INFO);
    popups.Bind(ShowEvent::ROUND_RESULT).To(TemplateId::POPUP_ROUND_END);
    popups.Bind(ShowEvent::REPLAY_VOTE).To(TemplateId::POPUP_RESTART_TABLE);
    popups.Bind(ShowEvent::SCORE).To(TemplateId::POPUP_INTERMEDIATE_SCORE);

    auto& commands = context.commandBinder;
    commands.Bind(ShowEvent::BID).To<ShowBidCommand>();
    commands.Bind(ShowEvent::TRADE_OF_OTHERS).To<ShowTradingInfoCommand>();
    commands.Bind(ShowEvent::CHOOSE_MELDS).To<ShowSelectMeldingCommand>();
    commands.Bind(ShowEvent::MELDS).To<ShowMeldsCommand>();
    commands.Bind(ShowEvent::COMEBACK).To<ShowComebackCommand>();
    commands.Bind(ShowEvent::GAME_RESULT).To<ShowGameResultCommand>();
    // One command template serves both hints and takes the view as its argument. Another hint
    // needs a line like this and a mediator below. Neither of these two views has a name in
    // RegisterTableTypes.
    commands.Bind(ShowEvent::YOUR_TURN).To<ShowHintCommand<YourTurnHintView>>();
    commands.Bind(ShowEvent::GIVE_BACK).To<ShowHintCommand<CallingTradeBackHintView>>();
    commands.Bind(GameEvent::SHARE_GAME_RESULT).To<SharingGameResultCommand>();
    commands.Bind(GameEvent::SHARE_ROUND_RESULT).To<SharingRoundResultCommand>();
    commands.Bind(GameEvent::HELP_SPECIAL_RULE).To<SpecialRulePopupCommand>();

    // A mediator is chosen by the view's type, not by the event, so it makes no difference here
    // whether a popup was opened by a template or a command.
    auto& mediators = context.mediationBinder;
    mediators.Bind<BidPopupView>().To<BidPopupMediator>();
    mediators.Bind<DabbPopupView>().To<DabbPopupMediator>();
    mediators.Bind<CallingPopupView>().To<CallingPopupMediator>();
    mediators.Bind<TradingPopupView>().To<TradingPopupMediator>();
    mediators.Bind<TradingInfoPopupView>().To<TradingInfoPopupMediator>();
    mediators.Bind<AnouncePopupView>().To<AnouncePopupMediator>();
    mediators.Bind<GiveUpPopupView>().To<GiveUpPopupMediator>();
    mediators.Bind<SelectMeldingPopupView>().To<SelectMeldingPopupMediator>();
    mediators.Bind<ShowMeldPopupView>().To<ShowMeldPopupMediator>();
    mediators.Bind<RoundEndPopupView>().To<RoundEndPopupMediator>();
    mediators.Bind<IntermediateResultPopupView>().To<IntermediateResultPopupMediator>();
    mediators.Bind<GameEndPopupView>().To<GameEndPopupMediator>();
    mediators.Bind<RestartTablePopupView>().To<RestartTablePopupMediator>();
    mediators.Bind<OptionsPopupView>().To<OptionsPopupMediator>();
    mediators.Bind<TableInfoPopupView>().To<TableInfoPopupMediator>();
    mediators.Bind<ShowLastTrickButtonView>().To<ShowLastTrickButtonMediator>();
    mediators.Bind<ShowLastTrickPopupView>().To<ShowLastTrickPopupMediator>();
    mediators.Bind<YourTurnHintView>().To<YourTurnHintMediator>();
    mediators.Bind<CallingTradeBackHintView>().To<CallingTradeBackHintMediator>();
}

// The words by which templates name a game type. A specialization must be declared before the
// first use that would instantiate enumNames for this type, so it stays above the registrations. A
// game type without an entry has no word here.
template <>
inline constexpr EnumName<PinoGameType> enumNames<PinoGameType>[] = {
    {"diamonds", PinoGameType::DIAMONDS}, {"hearts", PinoGameType::HEARTS}, {"spades", PinoGameType::SPADES},
    {"clubs", PinoGameType::CLUBS},       {"durch", PinoGameType::DURCH},   {"bettel", PinoGameType::BETTEL}};

// The strings are what templates write, so a class can be renamed freely, while a changed string
// has to be changed in the templates too. Attribute ties a further word to a member through its
// pointer.
void RegisterTableTypes(ComponentTypes& types) {
    // These groups are registered beside their own code. For cards it could not be done here:
    // CardFaceRenderer lies in an unnamed namespace of CardViews.cpp and is out of reach.
    RegisterAlignmentTypes(types);
    RegisterPlacementTypes(types);
    RegisterCardTypes(types);
    RegisterStackModeTypes(types);
    RegisterStackTypes(types);
    types.Register<GameView>("GameView");
    types.Register<CardsFollowCamView>("CardsFollowCamView");
    types.Register<GameUserInterfaceView>("GameUserInterfaceView");
    types.Register<PlayersView>("PlayersView");
    types.Register<SeatPlayerView>("SeatPlayerView");
    types.Register<ActiveIndicatorView>("ActiveIndicatorView")
        .Attribute("hurryTint", &ActiveIndicatorView::hurryTint)
        .Attribute("pausedTint", &ActiveIndicatorView::pausedTint);
    types.Register<BiddingReachedView>("BiddingReachedView");
    types.Register<BubbleView>("BubbleView");
    types.Register<BetTextView>("BetTextView");

    // Dialogs and results
    RegisterDialogTypes(types);
    // With suit "hearts" and value "ace" it shows the card, with the suit alone its sign. Without
    // a suit it is hidden, even if a value is given. There is no word for a blank value: leave the
    // attribute out.
    types.Register<CardIconView>("CardIconView")
        .Attribute("suit", &CardIconView::suit)
        .Attribute("value", &CardIconView::value)
        .Attribute("small", &CardIconView::isSmall);
    // The word in the template need not be the member's name: "suit" fills cardSuit here, "value"
    // fills cardValue and "game" fills gameType in the lines below.
    types.Register<SuitSelectToggleView>("SuitSelectToggleView").Attribute("suit", &SuitSelectToggleView::cardSuit);
    types.Register<ValueSelectToggleView>("ValueSelectToggleView").Attribute("value", &ValueSelectToggleView::cardValue);
    types.Register<AnounceToggleView>("AnounceToggleView").Attribute("game", &AnounceToggleView::gameType);
    types.Register<MeldingView>("MeldingView");
    types.Register<MeldingToggleView>("MeldingToggleView");
    types.Register<CallingPopupView>("CallingPopupView");
    types.Register<TradingPopupView>("TradingPopupView");
    types.Register<TradingInfoPopupView>("TradingInfoPopupView");
    types.Register<ReconnectingPopupView>("ReconnectingPopupView");
    types.Register<RestartTablePopupView>("RestartTablePopupView");
    types.Register<OptionsPopupView>("OptionsPopupView");
    types.Register<TableInfoPopupView>("TableInfoPopupView");
    types.Register<ShowLastTrickButtonView>("ShowLastTrickButtonView");
    types.Register<ShowLastTrickPopupView>("ShowLastTrickPopupView");
    types.Register<BidPopupView>("BidPopupView");
    types.Register<DabbPopupView>("DabbPopupView");
    types.Register<AnouncePopupView>("AnouncePopupView");
    types.Register<GiveUpPopupView>("GiveUpPopupView");
    types.Register<SelectMeldingPopupView>("SelectMeldingPopupView");
    types.Register<ShowMeldPopupView>("ShowMeldPopupView");
    types.Register<RoundEndPopupView>("RoundEndPopupView");
    // Parts like these two get a name but no mediator in this file, so whoever works on them
    // should look for the code that fills them elsewhere.
    types.Register<PlayerRoundDataView>("PlayerRoundDataView");
    types.Register<PlayerResultView>("PlayerResultView");
    types.Register<IntermediateResultPopupView>("IntermediateResultPopupView");
    types.Register<GameEndPopupView>("GameEndPopupView");
    types.Register<SharingGameResultView>("SharingGameResultView");
    types.Register<SharingRoundResultView>("SharingRoundResultView");
}

} // namespace pino
