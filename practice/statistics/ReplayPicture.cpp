/*
 * Draws a recorded round as a PNG page. DrawReplay sets up a world of its own, puts the page
 * template on a canvas and has Painter fill it with hands, piles and tricks. One frame lays the
 * page out so that its height can be measured, and a second one draws it at that size. Painter
 * goes through the seats in one fixed order everywhere, so that the names stand in the same order
 * as the cards of each trick.
 */
#include "practice/statistics/ReplayPicture.h"

#include "core/text/Numbers.h"
#include "game/cards/CardAtlas.h"
#include "game/cards/CardNames.h"
#include "game/rules/Tricks.h"
#include "practice/table/RoundRecord.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Picture.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/templates/Templates.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"
#include "ui/Types.h"

namespace pino::practice {

namespace {

// The width is in layout units; at 2 pixels each the picture is 720 pixels wide.
constexpr float width = 360, pixelsPerUnit = 2;

// Fills the page with what the client's own templates, cards and words make of it.
class Painter {
public:
    // Keeps references, so world, replay and page must outlive the painter. The seats are worked
    // out from round, which therefore has to stay declared before them.
    Painter(World& aWorld, const Replay& aReplay, SceneObject& aPage)
        : world(aWorld), replay(aReplay), round(aReplay.round.Open()), page(aPage), texts(world.System<Localisation>()),
          seats(round.form.SeatsFrom(round.forehand)) {}

    void Paint() {
        SetLabelTerm(page, "Text_Headline", "lang/replay/headline", {replay.roundId});
        SetLabelText(page, "Text_Date", texts.GetCulture().Date(replay.date, DateFormat::DATE));
        // A round that was given up gets another sentence, but the same three values are passed to
        // both.
        const bool isGivenUp = rules::IsGiveUp(round.contract.game);
        SetLabelTerm(page, "Text_Bid", isGivenUp ? "lang/replay/given_up" : "lang/replay/bid",
                     {replay.players[std::size_t(round.declarer)], round.contract.bid, Term{GameTerm()}});
        for (const int seat : seats) {
            AddHand(seat);
            SetLabelText(Add("Replay_Player", "Players"), replay.players[std::size_t(seat)]);
        }
        AddPile("lang/replay/dabb", round.dabb);
        AddPile("lang/replay/laid_away", replay.round.LaidAway());
        AddPile("game/popups/round_end/to_declarer", Exchanged(false));
        AddPile("game/popups/round_end/from_declarer", Exchanged(true));
        const auto players = std::size_t(round.form.players);
        // Takes full tricks only, as AddTrick needs a card from each seat. With 3 players and 10
        // cards played, first is 0, 3 and 6, which gives tricks 1 to 3; the tenth card is left
        // out.
        for (std::size_t first = 0; first + players <= round.played.size(); first += players)
            AddTrick(int(first / players + 1), std::span(round.played).subspan(first, players));
        // Headings and legend change places with the remark that there are no tricks.
        for (const char* name : {"Players", "Tricks", "Text_Legend"}) RequireChild(page, name).SetActive(!round.played.empty());
        RequireChild(page, "Text_No_Tricks").SetActive(round.played.empty());
    }

private:
    SceneObject& Add(const std::string& name, std::string_view place) { return Add(name, RequireChild(page, place)); }
    SceneObject& Add(const std::string& name, SceneObject& place) {
        return *world.System<Templates>().Instantiate("Service/" + name, &place);
    }

    std::string GameTerm() const {
        // These two are called by their own names, all other games by their trump suit.
        if (round.contract.game == PinoGameType::DURCH) return "game/popups/anounce/game_types/durch_header";
        if (round.contract.game == PinoGameType::BETTEL) return "game/popups/anounce/game_types/bettel_header";
        return SuitTerm(rules::TrumpOf(round.contract.game));
    }

    // The cards come as a copy, so sorting them leaves the record as it was.
    void AddCards(SceneObject& hand, std::vector<CardFace> cards) {
        // Black and red suits alternate, so that neighbours in the hand are easy to tell apart.
        constexpr rules::SuitOrder suits{CardSuit::CLUBS, CardSuit::HEARTS, CardSuit::SPADES, CardSuit::DIAMONDS};
        const CardSuit trump = rules::TrumpOf(round.contract.game);
        std::ranges::sort(cards, [&](CardFace x, CardFace y) { return rules::CompareInHand(x, y, trump, suits) < 0; });
        for (const CardFace card : cards)
            Add("Replay_Card", hand).GetInChildren<Image>()->SetSprite(world.System<CardAtlas>().GetSmallCard(card));
    }

    void AddHand(int seat) {
        SceneObject& hand = Add("Replay_Hand", "Hands");
        SetLabelText(hand, "Text_Name", replay.players[std::size_t(seat)]);
        std::string melds;
        // The comma goes before each meld but the first, so a single one stands alone and none
        // leaves the text empty, which hides the label below.
        for (const MeldingType type : round.melds[std::size_t(seat)])
            melds += (melds.empty() ? "" : ", ") + texts.Translate(MeldTerm(type), {Term{MeldCardsTerm(type)}});
        SetLabelText(hand, "Text_Melds", melds);
        RequireChild(hand, "Text_Melds").SetActive(!melds.empty());
        // The score belongs to the team, so partners show the same number.
        const int score = replay.round.Score(round.form.Team(seat));
        SceneObject& label = RequireChild(hand, "Text_Score");
        // Zero is written without a sign.
        SetLabelText(label, score ? WriteSigned(texts.GetCulture(), score) : "0");
        label.Require<Text>().SetColor(world.System<Theme>().GetColor(ColorOfSign(score)));
        // The hand as it was dealt, before any cards changed owner; the piles show what moved
        // afterwards.
        AddCards(RequireChild(hand, "Cards"), replay.round.Record().deal.hands[std::size_t(seat)]);
    }

    // What the declarer called or got from the partner, and what he gave for it: others play it than it was dealt to.
    std::vector<CardFace> Exchanged(bool isBack) const {
        std::vector<CardFace> cards;
        // With isBack false this takes what was called and what others than the declarer traded;
        // with true, what was given back and what the declarer traded. A trade is a move of both
        // sides, so the seat tells its direction.
        for (const RoundMove& move : replay.round.Record().moves)
            if (move.step == (isBack ? RoundStep::GIVE_BACK : RoundStep::CALL) ||
                (move.step == RoundStep::TRADE && isBack == (move.seat == round.declarer)))
                for (const int number : move.choice) cards.push_back(CardOf(number));
        return cards;
    }

    void AddPile(const char* term, const std::vector<CardFace>& cards) {
        // No cards, no row: rounds without an exchange show nothing about one.
        if (cards.empty()) return;
        SceneObject& pile = Add("Replay_Hand", "Dabb");
        SetLabelTerm(pile, "Text_Name", term, {replay.players[std::size_t(round.declarer)]});
        // A pile borrows the template of a hand, whose melds and score mean nothing here.
        for (const char* unused : {"Text_Melds", "Text_Score"}) RequireChild(pile, unused).SetActive(false);
        AddCards(RequireChild(pile, "Cards"), cards);
    }

    void AddTrick(int number, std::span<const PlayedCard> trick) {
        SceneObject& row = Add("Replay_Trick", "Tricks");
        std::vector<CardFace> cards;
        for (const PlayedCard& each : trick) cards.push_back(each.card);
        // TrickWinner gives a position in the trick, not a seat. If the cards were played by seats
        // 2, 0 and 1, position 1 means seat 0.
        const int winner = trick[std::size_t(rules::TrickWinner(cards, rules::TrumpOf(round.contract.game)))].seat;
        SetLabelText(row, "Text_Number", std::to_string(number));
        SetLabelText(row, "Text_Points", std::to_string(rules::CardPoints(cards, round.form.rules)));
        for (const int seat : seats) {
            SceneObject& play = Add("Replay_Play", RequireChild(row, "Seats"));
            // Cards lie in the order they were played, columns in the order of seats. With cards
            // from seats 2, 0 and 1 and columns 1, 2, 0, the third, first and second card are
            // shown. The result of find is used unchecked, so each seat must have played in this
            // trick.
            const CardFace card = std::ranges::find(trick, seat, &PlayedCard::seat)->card;
            RequireChild(play, "Card").Require<Image>().SetSprite(world.System<CardAtlas>().GetSmallCard(card));
            RequireChild(play, "Won").SetActive(seat == winner);
            // The columns stay the same from trick to trick, so only this mark shows who began.
            RequireChild(play, "Led").SetActive(seat == trick.front().seat);
        }
    }

    World& world;
    const Replay& replay;
    const OpenRound& round;
    SceneObject& page;
    Localisation& texts;
    const std::vector<int> seats; // in playing order, as tricks are read
};

} // namespace

std::string DrawReplay(const Replay& replay, const std::string& language, CardDeck deck) {
    // A new world for each picture, so language and deck of one replay do not reach the next.
    Clock clock;
    World world(clock);
    // Has to come before the first Instantiate, so that the templates can find the component types
    // they are built from.
    RegisterUiTypes(world.System<Templates>().Types());
    // Language and deck are set before Painter runs, because it translates texts and fetches card
    // sprites at once.
    world.System<Localisation>().SetLanguage(language);
    world.System<CardAtlas>().UseBuiltInDeck(deck);
    world.System<CardAtlas>().NameCards(deck);

    SceneObject& root = world.CreateRoot("Replay");
    auto& canvas = root.AddComponent<Canvas>();
    // The height of 100 is only a start, replaced below once the page has been measured.
    canvas.SetPictureSize({width * pixelsPerUnit, 100});
    auto& scaler = root.AddComponent<CanvasScaler>();
    // With a constant factor a unit stays 2 pixels, also when the picture changes its height.
    scaler.SetMode(ScaleMode::CONSTANT);
    scaler.SetFactor(pixelsPerUnit);
    SceneObject& page = *world.System<Templates>().Instantiate("Service/Replay", &root);
    // The page fills the canvas and so follows its later change of size.
    page.SetRectangle(RectSettings::Stretched());
    Painter(world, replay, page).Paint();
    // The contents must have gone through a frame before their height is asked for.
    world.RunFrame();
    const float height = HeightWishOf(RequireChild(page, "Page"), width).preferred;
    // Rounded up in units before scaling, so nothing is cut off at the bottom: a wish of 512.3
    // becomes 513 units, or 1026 pixels.
    canvas.SetPictureSize(Vec2{width, std::ceil(height)} * pixelsPerUnit);
    // Lays everything out again at the final size; a capture without it would show the state of
    // the first frame.
    world.RunFrame();
    return EncodePng(world.System<Drawing>().Capture(canvas));
}

} // namespace pino::practice
