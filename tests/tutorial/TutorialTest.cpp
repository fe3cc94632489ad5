/*
 * Plays the tutorial through a driven client, finding objects by name and letting time run until
 * they show. The fixture gets past the profile popup and opens the tutorial scene, so its tests
 * start inside it; they then play the hand, leave, or try a forbidden card, and look at hints,
 * piles and popups. One test needs no client and only measures the length of the texts.
 */
#include <gtest/gtest.h>

#include "core/screens/ScreenModel.h"
#include "events/AppEvent.h"
#include "events/ProductCategory.h"
#include "events/ShopEvent.h"
#include "game/cards/CardStack.h"
#include "profile/Settings.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"
#include "table/GameView.h"
#include "table/cards/CardViews.h"

namespace pino {
namespace {

// testing::Test has a Run of its own, so the using declaration is needed to make Run(0.6) mean the
// driver's.
struct TutorialTest : testing::Test, ClientDriver {
    using ClientDriver::Run;
    TutorialTest() : ClientDriver({.language = "en"}) {
        Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 15);
        WaitFor("Button_Quickjoin", 30);
        Begin();
    }
    void Begin() {
        Dispatch(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE);
        WaitFor("TutorialRoot");
    }
    void PlayToTheEnd();
    // Gives an empty text while no hint is shown, so it can be polled at any time.
    std::string Hint() const {
        const SceneObject* hint = FindShown("TUTORIAL_HINT/Text_Message");
        return hint ? hint->Require<Text>().GetText() : "";
    }
    // The pile must be on screen when this is called.
    std::size_t Cards(const std::string& pile) const { return FindShown(pile)->Require<CardStackView>().Stack()->Size(); }
    // Taps a card of the own hand.
    void Tap(CardFace face) {
        // Stops at the first match. If there is none, the failure is recorded but the caller goes
        // on.
        for (ICardView* view : WaitFor("Hand_0").Require<CardStackView>().GetCardViews())
            if (view->GetCard()->Face() == face) return Click(view->Object());
        ADD_FAILURE() << "no such card";
    }
    // The overloads here hide the driver's Click, so it is called by its full name; without that
    // this would call itself.
    void Click(const std::string& name, double seconds = 5) { ClientDriver::Click(name, seconds); }
    void Click(const SceneObject& object) { ClickAt(FindPlace(object).value()); }
};

void TutorialTest::PlayToTheEnd() {
    using enum CardSuit;
    // The order matters, as suits must be followed: the ace of diamonds is fifth here, but is
    // refused on the first turn, when clubs are still in hand.
    constexpr CardFace wanted[]{{CLUBS, CardValue::JACK},   {CLUBS, CardValue::KING},  {HEARTS, CardValue::JACK}, {HEARTS, CardValue::KING},
                                {DIAMONDS, CardValue::ACE}, {SPADES, CardValue::KING}, {HEARTS, CardValue::QUEEN}, {SPADES, CardValue::JACK}};
    const auto isMyTurn = [&] { return FindShown("Turn_Light") != nullptr; };
    for (const CardFace face : wanted) {
        ASSERT_TRUE(RunUntil(isMyTurn, 100));
        Run(0.6);
        Tap(face);
        // A refused card leaves the turn light on, so this fails within two seconds and names the
        // card. The assertion leaves only this function, not the test that called it.
        ASSERT_TRUE(RunUntil([&] { return !isMyTurn(); }, 2)) << int(face.suit) << " " << int(face.value);
    }
    ASSERT_TRUE(RunUntil([&] { return FindShown("POPUP_MESSAGE") != nullptr; }, 100));
}

TEST_F(TutorialTest, LeadsThroughAHandAndBack) {
    PlayToTheEnd();
    // The piles are counted before the popup is answered, because the answer closes the scene they
    // are in.
    EXPECT_EQ(Cards("Won_1"), 21u);
    EXPECT_EQ(Cards("Won_0"), 6u);
    EXPECT_EQ(Cards("Won_3"), 3u);
    Click("POPUP_MESSAGE/Button_NO");
    WaitFor("Text_Chips", 10);
    EXPECT_FALSE(FindShown("TutorialRoot"));
    EXPECT_TRUE(Shared<Settings>().HidesTutorialQuestion()) << "offered again at each start";

    Dispatch(AppEvent::PREMIUM_TOUR); // what he reads as a message leads him here
    Begin();
    EXPECT_FALSE(FindShown("POPUP_PREMIUM_TOUR"));
    PlayToTheEnd();
    Run(0.3);
    Press(Key::ESCAPE);
    WaitFor("Text_Chips", 10);
    // Gives a popup that comes late the time to appear before its absence is checked.
    Run(1);
    EXPECT_FALSE(FindShown("TutorialRoot"));
    EXPECT_FALSE(FindShown("POPUP_MESSAGE")) << "its question has gone with it";
}

TEST_F(TutorialTest, SaysNothingBehindAPopup) {
    ASSERT_TRUE(RunUntil([&] { return !Hint().empty(); }, 10));
    const std::string said = Hint();
    Click("Button_Close");
    // Twenty seconds is twice what the next hint may take once the popup is closed, so an
    // unchanged hint means the tutorial has waited.
    Run(20);
    EXPECT_EQ(Hint(), said);
    Click("POPUP_MESSAGE_LEAVE_TUTORIAL/Button_NO");
    // An empty hint also differs from the old one, so it is ruled out first; only a new text
    // counts.
    EXPECT_TRUE(RunUntil([&] { return !Hint().empty() && Hint() != said; }, 10));
}

// Whoever reads 16 letters a second gets to the end of what is said in passing.
TEST(TutorialTexts, CanBeReadInTheirTime) {
    Clock clock;
    World world{clock};
    auto& texts = world.System<Localisation>();
    // The number is the seconds a text stays: 4 allow 64 letters, 5 allow 80.
    const std::pair<int, std::vector<const char*>> shown[]{
        {4, {"step17/text1", "step17/text2", "step17/text3", "step22/text1", "step22/text2", "step22/text3", "step22/text4"}},
        {5, {"step1/text1", "step1/text2", "step3/text1", "step5/text1", "step9/text1", "step9/text2", "step12/text1",
             "step14/text1", "step14/text2", "step14/text3", "step15/text1", "step16/text1", "step21/text1", "step21/text2"}}};
    for (const char* language : {"de", "en"}) {
        texts.SetLanguage(language);
        for (const auto& [seconds, terms] : shown)
            for (const char* term : terms) {
                const std::string text = texts.Translate(std::string("game/tutorial/") + term);
                // Counts letters, not bytes: UTF-8 continuation bytes have the form 10xxxxxx and
                // are left out, so "ü" with its two bytes counts once.
                EXPECT_LE(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }), seconds * 16) << language << ": " << text;
            }
    }
}

TEST_F(TutorialTest, ExplainsWhatIsNotAllowed) {
    ASSERT_TRUE(RunUntil([&] { return FindShown("Turn_Light") != nullptr; }, 100));
    Run(0.6);
    Tap({CardSuit::DIAMONDS, CardValue::ACE});
    Run(0.5);
    EXPECT_EQ(Hint(), "You have Clubs in your hand, so you must play one of them.");
    // Still eight cards, so the ace was not played.
    EXPECT_EQ(Cards("Hand_0"), 8u);

    // Leaving asks first, but for the shop.
    Click("Button_Close");
    // More requests to leave must not pile up further questions, as a single NO has to clear the
    // screen.
    for (int i = 0; i < 3; ++i) Press(Key::ESCAPE), Run(0.2);
    Click("POPUP_MESSAGE_LEAVE_TUTORIAL/Button_NO");
    Run(1);
    EXPECT_FALSE(FindShown("POPUP_MESSAGE_LEAVE_TUTORIAL")) << "one question is enough";
    EXPECT_TRUE(FindShown("TutorialRoot"));
    Click("Button_Close");
    WaitFor("POPUP_MESSAGE_LEAVE_TUTORIAL");
    // The question is still open here, so the jump to the shop has to remove it along with the
    // tutorial.
    Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::DECK);
    WaitFor("SHOP_DECKS_ITEM", 10);
    EXPECT_FALSE(FindShown("TutorialRoot"));
    EXPECT_FALSE(FindShown("POPUP_MESSAGE_LEAVE_TUTORIAL"));
}

} // namespace
} // namespace pino
