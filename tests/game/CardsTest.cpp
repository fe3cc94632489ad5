/*
 * Checks the layer between bare card faces and what a player sees: number codes, piles that
 * announce their changes, hand order, text keys, and pictures by deck and language. Expected cards
 * are written as short texts that Faces turns into suits and values. The pile tests share a
 * fixture in which two stacks report to one dispatcher, so the order of events is checked along
 * with the cards. The picture tests each build a World of their own and change its deck and
 * language step by step, so their lines depend on the ones before.
 */
#include <gtest/gtest.h>

#include "game/CardText.h"
#include "game/cards/CardAtlas.h"
#include "game/cards/CardCodes.h"
#include "game/cards/CardDeck.h"
#include "game/cards/CardMove.h"
#include "game/cards/CardNames.h"
#include "runtime/draw/Sprites.h"
#include "runtime/text/Localisation.h"
#include "wiring/EventDispatcher.h"

namespace pino {
namespace {

TEST(Cards, TravelAsNumbers) {
    // Suit and value each travel as one less than their enum number. Clubs is 4 and the ace 1, so
    // AC becomes 3, 0, while TH becomes 1, 9.
    const ByteArray bytes = {3, 0, 1, 9};
    EXPECT_EQ(ReadCards(bytes), Faces("AC TH"));
    EXPECT_EQ(WriteCards(Faces("AC TH")), bytes);
    EXPECT_EQ(WriteCard<Short>(Faces("QS")[0]), (TypedArray{Short(2), Short(11)}));
    EXPECT_EQ(ReadCard<Byte>({true, Byte(2), Byte(11)}, 1), Faces("QS")[0]);
    // In text a card takes three digits, one for the suit and two for the value: 309 is the ten of
    // clubs. An incomplete card at the end is dropped, whereas an odd number of bytes throws.
    EXPECT_EQ(ReadCards("309100"), Faces("TC AH"));
    EXPECT_EQ(ReadCards("3091"), Faces("TC"));
    EXPECT_TRUE(ReadCards(ByteArray{}).empty() && ReadCards("30").empty());

    for (const ByteArray& bad : {ByteArray{3}, ByteArray{4, 0}, ByteArray{0, 14}, ByteArray{255, 255}})
        EXPECT_THROW(ReadCards(bad), ProtocolError);
    EXPECT_THROW(ReadCards("3x9"), ProtocolError);
    // One added to -1 would give 0, the number of the blank suit, so negative codes must be
    // refused. Elements of another type than the one asked for are refused as well.
    EXPECT_THROW(ReadCard<Short>({Short(-1), Short(0)}), ProtocolError);
    EXPECT_THROW(ReadCard<Short>({Byte(1), Byte(0)}), ProtocolError);
    EXPECT_THROW(WriteCards(std::array{CardFace{}}), ProtocolError);
}

struct StackTest : testing::Test {
    StackTest() {
        hand.dispatcher = other.dispatcher = &dispatcher;
        for (int i = 0; i <= static_cast<int>(CardEvent::DRAG_TARGET_CHANGED); ++i)
            dispatcher.AddListener(static_cast<CardEvent>(i), this, &StackTest::Hear);
    }
    // Reads the data of each event as a CardAction, so an event registered in the constructor has
    // to carry one.
    void Hear(const Event& event) {
        told.push_back(event.Key().Name() + " " + std::to_string(event.Data<CardAction>().cards.size()));
    }
    // Hands over the record and leaves it empty, so the next check sees just what happened since.
    std::vector<std::string> Take() { return std::exchange(told, {}); }

    // Declared before the stacks and therefore destroyed after them, as they hold a pointer to it.
    EventDispatcher dispatcher;
    CardStack hand, other;
    std::vector<std::string> told;
};
using Told = std::vector<std::string>;

TEST_F(StackTest, KnowsCardsByObject) {
    hand.Create(MakeCards(Faces("KS AS KS")), false);
    const CardPtr second = hand.GetCards()[2];
    const int firstId = hand.GetCards()[0]->id;
    EXPECT_EQ(second->id, firstId + 2);
    // Two cards look alike here, but only the object asked for goes, and naming it twice removes
    // it once. The event repeats the request, hence REMOVED 2 although one card left.
    hand.Remove({second, second});
    ASSERT_EQ(hand.Size(), 2u);
    EXPECT_EQ(hand.GetCards()[0]->id, firstId);
    // Creating no cards and destroying none must stay silent: neither call has an entry in the
    // expected events.
    hand.CreateFaceDown(0, false);
    hand.Destroy({});
    hand.Destroy(hand.GetCards());
    EXPECT_EQ(Take(), (Told{"CardEvent::CREATED 3", "CardEvent::REMOVED 2", "CardEvent::DESTROYED 2"}));
}

TEST_F(StackTest, MovesLoseNoCard) {
    hand.CreateFaceDown(10, true);
    other.CreateFaceDown(1, true);
    const Cards last = LastCards(hand, 3);
    EXPECT_EQ(last, Cards(hand.GetCards().begin() + 7, hand.GetCards().end()));
    Take();
    // An index beyond the pile appends.
    CardMove{.source = &hand, .target = &other, .cards = last, .insertIndex = 9}.Execute();
    // The target now holds this card, its old one and the three appended, so last[0] stands at
    // index 2. ADDED carries the whole target pile, 4 and then 5, while REMOVED carries just the
    // cards moved.
    CardMove{.source = &hand, .target = &other, .cards = FirstCards(hand, 1), .insertIndex = 0}.Execute();
    EXPECT_EQ(other.Size(), 5u);
    EXPECT_EQ(other.GetCards()[2], last[0]);
    EXPECT_EQ(Take(), (Told{"CardEvent::REMOVED 3", "CardEvent::ADDED 4", "CardEvent::REMOVED 1",
                            "CardEvent::ADDED 5"}));
}

TEST_F(StackTest, SortsHands) {
    const auto deck = "JD AS TH 9C KC QH AH TS AC KD";
    // In the games with a trump its suit leads, and within a suit the ten follows the ace, ahead
    // of king and queen.
    const struct {
        PinoGameType game;
        CardSortMode mode;
        const char* sorted;
    } cases[] = {
        {PinoGameType::HEARTS, CardSortMode::NORMAL, "AH TH QH AC KC 9C AS TS KD JD"},
        {PinoGameType::ABGEHEN_DIAMONDS, CardSortMode::ALTERNATE_COLORS, "KD JD AC KC 9C AH TH QH AS TS"},
        {PinoGameType::DURCH, CardSortMode::NORMAL, "AC KC 9C AS TS AH TH QH KD JD"},
        {PinoGameType::CLUBS, CardSortMode::RANDOM, "AC KC 9C AH TH QH KD JD AS TS"},
    };
    hand.Create(MakeCards(Faces(deck)), false);
    // The hand is not dealt anew, so each order must come out right from whatever the previous one
    // left.
    for (const auto& each : cases) {
        hand.Sort(HandOrder(each.game, each.mode), true);
        EXPECT_EQ(FacesOf(hand.GetCards()), Faces(each.sorted)) << each.sorted;
    }
    // The younger of two copies stands first, wherever it is put.
    const CardPtr copy = std::make_shared<Card>(Faces("AC")[0]);
    // The stack keeps its last sort order, which overrules the index 5 given here.
    hand.Add({copy}, 5);
    EXPECT_EQ(hand.GetCards()[0], copy);
    EXPECT_EQ(ToCardSortMode("3120"), CardSortMode::ALTERNATE_COLORS);
    EXPECT_EQ(ToCardSortMode(""), CardSortMode::NORMAL);
}

TEST(Cards, Names) {
    // Plural keys just add an s, so sixs is meant. A game type or deck value without a text of its
    // own yields an empty key.
    const std::pair<std::string, std::string> cases[] = {
        {PictureName({}), "blank_0"},
        {SmallPictureName(Faces("9D")[0]), "small_diamonds_09"},
        {ValueTerm(CardValue::SIX, 3), "lang/card/values/sixs"},
        {ValueTerm(CardValue::ACE, 1), "lang/card/values/ace"},
        {GameTypeTerm(PinoGameType::HEARTS), "game/popups/anounce/game_types/hearts_header"},
        {GameTypeTerm(PinoGameType::LEFT_GAME), ""},
        {ShortHandTypeTerm(HandType::DEALER), "lang/hands/dealer"},
        {MeldTerm(MeldingType::MARRIAGE_DOUBLE_CLUBS), "game/melds/marriage_double"},
        {MeldTerm(MeldingType::RUN_MARRIAGE_DIAMONDS), "game/melds/run_marriage"},
        {MeldValueTerm(MeldingType::SAME_EIGHT_SEVEN), "lang/card/values_short/seven"},
        {MeldCardsTerm(MeldingType::SAME_FOUR_ACE), "lang/card/values/aces"},
        {DeckSuitTerm(CardDeck::QV_PINOCHLE, CardSuit::CLUBS), "lang/deck_types/type_1/clubs"},
        {DeckShortTerm(CardDeck::QV_GERMAN, CardValue::TEN), ""},
        {DeckShortTerm(CardDeck::AMERICAN_BALANCED, CardValue::JOKER),
         "lang/deck_shorts/american_balanced/joker"},
        {DeckItemId(CardDeck::QV_PINOCHLE), "deck12"},
    };
    for (const auto& [name, expected] : cases) EXPECT_EQ(name, expected);
}

TEST(Cards, Decks) {
    EXPECT_EQ(DeckFromItemId("deck5"), CardDeck::ASS_GERMAN);
    // A missing number, a fraction, a number past the last deck and one too large for an int all
    // fall back to the same deck instead of failing.
    for (const char* other : {"", "deck", "deck1.5", "deck13", "deck99999999999"})
        EXPECT_EQ(DeckFromItemId(other), CardDeck::QV_FRENCH) << other;
    EXPECT_EQ(DeckAtlas(CardDeck::QV_FRENCH, Language::POLISH), Atlases::DECK_QV_FRENCH_EN);
    EXPECT_EQ(DeckAtlas(CardDeck::QV_TOURNAMENT, Language::FRENCH), Atlases::DECK_QV_TOURNAMENT_FR);
    EXPECT_EQ(DeckAtlas(CardDeck::ASS_BAVARIAN, Language::GERMAN), Atlases::DECK_QV_BAVARIAN);
    EXPECT_EQ(DefaultDeck(Language::ENGLISH), CardDeck::AMERICAN_POKER);
}

TEST(Cards, PicturesOfTheDeck) {
    Clock clock;
    World world(clock);
    // Registers a sprite and returns the same object, so the checks below can compare pointers
    // rather than names.
    const auto picture = [&](const char* name, Vec2 size) {
        const auto sprite = std::make_shared<Sprite>();
        sprite->size = size;
        world.System<Sprites>().Add(name, sprite);
        return sprite;
    };
    auto& atlas = world.System<CardAtlas>();
    EXPECT_EQ(atlas.GetCard(Faces("AH")[0])->name, "decks/french/hearts_01");
    int changes = 0;
    atlas.onDeckChanged.AddListener(&changes, [&] { ++changes; });
    const SpritePtr ace = picture("set/ace", {}), own = picture("set/back", {99.5f, 150}), chosen = picture("chosen", {});
    // A deck can also come as a map from card picture to sprite name. What the map lacks stays
    // null, as the clubs icon shows. The card size is that of the deck's back in whole numbers,
    // 99.5 becoming 100.
    atlas.SetDeck(CardDeck::QV_PINOCHLE, {{"hearts_01", "set/ace"}, {"card_back", "set/back"}});
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(atlas.CardSize(), (Vec2{100, 150}));
    EXPECT_EQ(atlas.GetCard(Faces("AH")[0]), ace);
    EXPECT_EQ(atlas.GetIcon(CardSuit::CLUBS), nullptr);
    EXPECT_EQ(atlas.GetBack(), own);
    atlas.SetBack(chosen);
    EXPECT_EQ(atlas.GetBack(), chosen);
    atlas.UseBuiltInDeck(CardDeck::QV_GERMAN);
    EXPECT_EQ(atlas.CardSize(), (Vec2{254, 408})) << "whatever back is chosen";
    world.System<Localisation>().SetLanguage("de");
    atlas.UseBuiltInDeck(CardDeck::QV_FRENCH);
    // The German queen has a picture of her own, while the ace still comes from the common folder.
    EXPECT_EQ(atlas.GetCard(Faces("QH")[0])->name, "decks/french_de/hearts_12");
    EXPECT_EQ(atlas.GetCard(Faces("AH")[0])->name, "decks/french/hearts_01");
}

TEST(Cards, AreCalledByTheLettersOnThem) {
    Clock clock;
    World world(clock);
    auto& texts = world.System<Localisation>();
    auto& atlas = world.System<CardAtlas>();
    for (const char* language : {"de", "en"})
        for (const CardDeck deck : OfferedDecks()) {
            texts.SetLanguage(language);
            atlas.UseBuiltInDeck(deck);
            const std::string queen = atlas.GetCard(Faces("QH")[0])->name;
            // The folder of the queen's picture tells which letter is printed on it.
            // ShortValueTerm is given no deck, so the text has to follow the deck in use as well
            // as the language.
            const char* letter = queen.starts_with("decks/german/") ? "O" : queen.starts_with("decks/french_de/") ? "D" : "Q";
            EXPECT_EQ(texts.Translate(ShortValueTerm(CardValue::QUEEN)), letter) << DeckTerm(deck) << " in " << language;
        }
}

} // namespace
} // namespace pino
