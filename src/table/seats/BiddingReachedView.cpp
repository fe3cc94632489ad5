/*
 * Chooses the text at a seat from the phase: the role in the bidding at first, later the team's
 * score against its bid. UpdateText works everything out anew from the models, so each event can
 * simply call it, in whatever order they arrive. Show and ShowTerm write to the same label, one
 * with finished text and the other with a term to translate.
 */
#include "table/seats/BiddingReachedView.h"

#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/TeamScore.h"
#include "game/table/GameModel.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/text/LocalizedText.h"
#include "runtime/text/Text.h"

namespace pino {

void BiddingReachedView::Init(const GameModel& aModel, const Bidding& aBidding, const Anouncing& someAnouncing,
                              const TeamScore& aScore) {
    // Only pointers are kept, so the models must outlive the view.
    model = &aModel;
    bidding = &aBidding;
    anouncing = &someAnouncing;
    score = &aScore;
    UpdateText();
}

void BiddingReachedView::UpdateText() {
    // Init and SetPlayer both end up here and may come in either order, so one half can still be
    // missing.
    if (!model || !player || player->handType == HandType::NONE) return Show("");
    switch (model->Phase()) {
        using enum GamePhase;
        case TRADING:
            // Leaves the label as the phase before has set it.
            return;
        case PLAYING:
        case END: {
            const bool isPlayedForPoints = !rules::IsSpecialGame(anouncing->GameType()) && !anouncing->IsGiveUp();
            // Both players of the bidding team show the same score; their opponents show nothing.
            // With a score of 90 and a bid of 250 it reads "90/250".
            const bool hasScore = bidding->IsInWinnerTeam(player) && isPlayedForPoints;
            const Culture& culture = GetWorld().System<Localisation>().GetCulture();
            return Show(hasScore ? culture.Number(score->GetValue()) + "/" + culture.Number(bidding->Value()) : "");
        }
        default:
            return model->IsAmericanActive() ? Show("") : ShowTerm(HandTypeTerm(player->handType));
    }
}

void BiddingReachedView::Show(const std::string& text) {
    // The term is replaced before the text is set, so that the text is what is written last.
    Object().Require<LocalizedText>().SetTerm("");
    Object().Require<Text>().SetText(text);
    Object().SetActive(!text.empty()); // the plate shrinks
}

void BiddingReachedView::ShowTerm(const std::string& term) {
    Object().Require<LocalizedText>().SetTerm(term);
    // Show may have switched the object off before.
    Object().SetActive(true);
}

void BiddingReachedMediator::UpdateListeners(bool toAdd) {
    for (const EnumValue event :
         {EnumValue(ServerCommandTypes::END_ROUND), EnumValue(ServerCommandTypes::ROUND_START),
          EnumValue(PinoEvent::PHASE_CHANGED), EnumValue(PinoEvent::ANOUNCE_RECEIVE),
          EnumValue(PinoEvent::TEAMSCORE_CHANGED), EnumValue(PinoEvent::ASSIGNED_HAND_TYPES), EnumValue(GameEvent::ACTIVE_PLAYER)})
        dispatcher->UpdateListener(toAdd, event, view, &BiddingReachedView::UpdateText);
}

} // namespace pino
