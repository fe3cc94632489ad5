/*
 * Checks which of several open popups is seen, in what order they take turns, and how hasty or
 * stray presses are kept from answering the wrong one. PopupModelTest runs the whole client and
 * names its popups by letters, so that Shown can tell in one string which of them are running. Two
 * tests use a bare PopupModel instead, where Add and Remove follow each other without a frame in
 * between. The last one only turns actions into deep links.
 */
#include "core/popups/PopupFixture.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/TableEvents.h"
#include "runtime/draw/Shape.h"
#include "runtime/input/InputField.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Templates.h"

namespace pino {
namespace {

struct PopupModelTest : PopupTest {
    void Open(char name, int priority = 1) {
        auto& popup = OpenMessage();
        // Set before the next frame, so that no frame runs with the popup's default priority.
        popup.priority = priority;
        driver.Run(0);
        popups[name] = &popup;
    }
    void Close(char name) {
        popups.at(name)->Object().Destroy();
        // The object is gone, and Shown would otherwise follow a dangling pointer.
        popups.erase(name);
        driver.Run(0);
    }
    std::string Shown() {
        std::string names;
        // Hidden popups stay in the map but do not run. The map is sorted, so the letters come in
        // alphabetical order and not in that of opening.
        for (const auto& [name, popup] : popups)
            if (popup->Object().IsRunning()) names += name;
        return names;
    }
    std::map<char, MessagePopupView*> popups;
};

TEST_F(PopupModelTest, OneIsSeenAtATime) {
    Open('a');
    Open('b');
    Open('c');
    EXPECT_EQ(Shown(), "c");
    Close('c');
    EXPECT_EQ(Shown(), "b");
    // 200 outranks the usual 1, so d has to wait although it opens later. Among equals the newest
    // is in front, which is why d and not b follows x.
    Open('x', 200);
    Open('d');
    EXPECT_EQ(Shown(), "x") << "less important ones wait";
    Close('x');
    EXPECT_EQ(Shown(), "d");
    // Closing a popup that is hidden changes nothing about the one in front.
    Close('a');
    Close('d');
    EXPECT_EQ(Shown(), "b");
    EXPECT_TRUE(Model().FindActiveBlocker());
    Close('b');
    EXPECT_FALSE(Model().FindActiveBlocker());
}

TEST_F(PopupModelTest, WhatTheServiceSaysIsReadInItsOrder) {
    // At this priority the first to come stays in front and the others queue behind it, the
    // reverse of ordinary popups.
    for (const char name : {'a', 'b', 'c'}) Open(name, PopupPriority::SERVICE);
    for (const char name : {'a', 'b', 'c'}) {
        EXPECT_EQ(Shown(), std::string(1, name));
        Close(name);
    }
}

TEST_F(PopupModelTest, WhatOneHidWhoseTurnIsOverIsSeenAgain) {
    Open('a', 100);
    Open('b', 200);
    // b has hidden a and now falls to 1. When c opens, all three have to be ranked anew: a leads
    // with 100, although it was neither in front nor the last to open.
    Model().Top()->priority = 1; // as the ban's notice does behind the letter about it
    Open('c');
    EXPECT_EQ(Shown(), "a");
}

TEST_F(PopupModelTest, AnAnimationThatEndsBehindAPopupDoesNotLetPressesThrough) {
    const auto stopsPresses = [&] { return World().Find("Blocker")->Require<Shape>().TakesPointer(); };
    // Two things block presses here, the animation and the popup. The end of one must not lift the
    // block of the other.
    driver.Dispatch(AppEvent::INTERACTION_BLOCKED, true);
    Open('a');
    driver.Dispatch(AppEvent::INTERACTION_BLOCKED, false);
    EXPECT_TRUE(stopsPresses());
    Close('a');
    EXPECT_FALSE(stopsPresses());
}

TEST_F(PopupModelTest, DialogsDimAPageOfAPhone) {
    World().System<Screen>().SetMobile(true);
    driver.Dispatch(GameEvent::HELP);
    driver.Run(0);
    const auto seesHelp = [&] { return driver.FindShown("POPUP_HELP") != nullptr; };
    Open('a', 5);
    Open('b', 5);
    // Of two dialogs only the newer is seen, but the page beneath them stays visible.
    EXPECT_EQ(Shown(), "b");
    EXPECT_TRUE(seesHelp());
    Close('b');
    EXPECT_EQ(Shown(), "a");
    EXPECT_TRUE(seesHelp());
}

TEST(PopupModel, APageThatTheTableHasHiddenStaysHiddenBehindItsQuestion) {
    Clock clock;
    World world{clock};
    // The least a popup needs: an object under a root that bears the container's name, so that the
    // model can tell a page from a dialog.
    struct Popup : IPopup {
        Popup(World& aWorld, PopupContainer place) : object(aWorld.CreateRoot(std::string(NameOf(place))).AddChild("popup")) {}
        SceneObject& Go() const override { return object; }
        void Close() override {}
        SceneObject& object;
    };
    Popup page(world, PopupContainer::APP_PAGE), question(world, PopupContainer::GAME);
    Popup player(world, PopupContainer::APP), report(world, PopupContainer::APP);
    PopupModel model;
    for (Popup* popup : {&page, &question, &player, &report}) model.Add(*popup);
    // Both popups on top are removed, the newest first. The page must stay inactive, because the
    // table's question, opened after it, is still there.
    for (Popup* popup : {&report, &player}) {
        model.Remove(popup);
        EXPECT_FALSE(page.object.IsActive());
    }
    model.Remove(&question);
    EXPECT_TRUE(page.object.IsActive());
}

// Or the screen behind them would flash.
TEST(PopupModel, WhatFollowsInTheFrameThatClosesOneTakesItsPlace) {
    Clock clock;
    World world{clock};
    struct Popup : IPopup {
        explicit Popup(World& world) : object(world.CreateRoot("popup")) {}
        SceneObject& Go() const override { return object; }
        void Close() override {}
        SceneObject& object;
    };
    Popup answered(world), next(world), later(world);
    PopupModel model;
    model.Add(answered);
    model.Remove(&answered);
    model.Add(next);
    EXPECT_TRUE(next.hasReplaced);
    model.Remove(&next);
    // Time has to pass here, as the model recognises a replacement by both happening at the same
    // moment.
    clock.Step(0.1);
    model.Add(later);
    EXPECT_FALSE(later.hasReplaced);
}

// Some people need half a second for a double click.
TEST_F(PopupModelTest, TheSecondHalfOfADoubleClickIsNotMeantForWhatTheFirstHasOpened) {
    const auto open = [&] { OpenMessage().SetMode(MessagePopupMode::OKAY_X); };
    for (const auto& [isPhone, name] : std::vector<std::pair<bool, std::string>>{
             {true, "Button_Close"}, {true, "Button_OK"}, {true, "beside it"}, {false, "Button_OK"}, {false, "Return"}}) {
        World().System<Screen>().SetMobile(isPhone);
        open();
        driver.Run(0);
        const SceneObject* button = driver.FindShown("POPUP_MESSAGE/" + name);
        // "beside it" and "Return" are no objects, so nothing is found for them and the place is a
        // corner of the screen. The first popup is opened only to learn where its button lies.
        const Vec2 place = button ? World().System<Input>().PlaceOnScreen(*button) : Vec2(5, 5);
        const auto press = [&] { name == "Return" ? driver.Press(Key::RETURN) : driver.ClickAt(place); };
        driver.FindShown("POPUP_MESSAGE")->Destroy();
        // The first click, after which the popup opens. The presses that follow hit the same
        // place.
        press();
        open();
        // A mouse or finger presses again after 0.28 and 0.56 seconds, the key after 0.2, and none
        // of it may close the popup. A press 0.4 seconds after the last one does.
        for (const double pause : name == "Return" ? std::vector{0.2} : std::vector{0.28, 0.28}) { // or of a triple one
            driver.Run(pause);
            press();
            EXPECT_TRUE(driver.FindShown("POPUP_MESSAGE")) << name;
        }
        driver.Run(0.4);
        press();
        driver.Run(0);
        EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE")) << name;
    }
}

// But messages want to be read.
TEST_F(PopupModelTest, OneGoesBackThroughSeveralPagesFasterThanThat) {
    World().System<Screen>().SetMobile(true);
    // The message has to come second, because its last tap is ignored and leaves it open.
    for (const char* name : {"POPUP_HELP", "POPUP_MESSAGE"}) {
        const bool isPage = name == std::string("POPUP_HELP");
        Vec2 place;
        // After 0.6 seconds a tap closes either one. After 0.35 it closes the page but not the
        // message. The place is measured in the first round and used again in the second.
        for (const double pause : {0.6, 0.35}) { // the second one comes as the first closes, as a chat's list does
            isPage ? driver.Dispatch(GameEvent::HELP) : OpenMessage().SetMode(MessagePopupMode::OKAY_X);
            driver.Run(pause);
            if (pause == 0.6) place = World().System<Input>().PlaceOnScreen(driver.WaitFor(std::string(name) + "/Button_Close"));
            driver.ClickAt(place);
            EXPECT_EQ(driver.FindShown(name) != nullptr, !isPage && pause < 0.5) << name;
        }
    }
}

TEST_F(PopupModelTest, ATapBesideAFormPutsTheKeyboardAwayAndKeepsTheText) {
    World().System<Screen>().SetMobile(true);
    OpenMessage().SetMode(MessagePopupMode::OKAY_X);
    driver.Run(0.8);
    SceneObject* popup = driver.FindShown("POPUP_MESSAGE");
    InputField* field = World().System<Templates>().Instantiate("test/proof_form", popup)->GetInChildren<InputField>();
    // The order matters: with text in the field the tap leaves the popup open, with an empty field
    // it closes it.
    for (const char* text : {"Ada", ""}) {
        field->SetText(text);
        driver.ClickAt({5, 5});
        driver.Run(0);
        EXPECT_EQ(driver.FindShown("POPUP_MESSAGE") != nullptr, *text != 0);
    }
}

TEST_F(PopupModelTest, WhoeverWroteGoesOnThereAfterAMessage) {
    Open('a');
    for (SceneObject* place : {popups['a']->Object().Parent(), &popups['a']->Object()}) { // one dims the form, one hides it
        SceneObject* form = World().System<Templates>().Instantiate("test/proof_form", place);
        ASSERT_TRUE(form);
        driver.Run(0);
        const auto fields = form->GetAllInChildren<InputField>(true);
        ASSERT_GE(fields.size(), 2u);
        // The second field, so that a return to the first one would be noticed.
        fields[1]->Select();
        driver.Type("1");
        Open('b');
        driver.Type("2");
        // Opened before b closes, so the field has to be remembered through both messages. The 2
        // typed meanwhile goes nowhere, and the 3 lands behind the 1.
        Open('c'); // what the first message has led to
        Close('b');
        Close('c');
        driver.Run(0.1);
        driver.Type("3");
        EXPECT_EQ(fields[1]->GetText(), "13");
        form->Destroy();
        driver.Run(0);
    }
    Close('a');
}

TEST_F(PopupModelTest, TemplatesSayWhereTheyHangAndHowUrgentTheyAre) {
    // No parent is given, so the container checked below can only come from the template.
    SceneObject* popup = World().System<Templates>().Instantiate("test/proof_popup", nullptr);
    ASSERT_TRUE(popup);
    popup->SetName("plain");
    Open('a');
    driver.Run(0.3);
    EXPECT_EQ(popup->Parent()->Name(), "AppPopupContainer");
    EXPECT_EQ(Shown(), "") << "it is more urgent";
    driver.Press(Key::ESCAPE);
    driver.WaitUntilGone("plain");
    EXPECT_EQ(Shown(), "a");
    Close('a');
}

TEST(PopupAction, DeepLinks) {
    const std::pair<PopupAction, const char*> links[] = {
        {PopupAction::GROUP, ""},
        {PopupAction::MINISLOTS, "dl://?action=goto&scene=SLOTMACHINE"},
        {PopupAction::PREMIUM, "dl://?action=goto&scene=SHOP&category=PREMIUM"},
        {PopupAction::LINK, "dl://?action=link&url=https%3A%2F%2Fexample.org%2Fa%2520b%3Fx%3D1%26y%3D2"}};
    // Only LINK uses the address. Its space becomes %20 first, and encoding the whole as a
    // parameter turns that percent sign into %25, hence %2520. The ampersand is encoded once, to
    // %26.
    for (const auto& [action, link] : links) EXPECT_EQ(ToDeeplink(action, "https://example.org/a b?x=1&y=2"), link);
}

} // namespace
} // namespace pino
