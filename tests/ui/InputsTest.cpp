/*
 * Works the dropdowns and the form of the gallery by pointer, finger and keys, and checks what is
 * selected, what is written and what the menu for copying offers. Show picks the page that has the
 * widgets, and a test that calls it again fetches them anew. The rules for mail addresses are
 * tested apart, by a plain function that needs no world.
 */
#include "runtime/input/InputField.h"
#include "runtime/input/PointerArea.h"
#include "runtime/layout/ScrollArea.h"
#include "ui/GalleryFixture.h"
#include "ui/inputs/KavrinDropDown.h"
#include "ui/inputs/MailField.h"

namespace pino {
namespace {

struct InputsTest : GalleryTest {
    const SceneObject* Selected() { return world.System<Input>().Selected(); }
};

TEST_F(InputsTest, DropdownsOpenByPointerAndByKey) {
    for (const bool isMobile : {false, true}) {
        Show(1, isMobile);
        auto& country = Get<KavrinDropDown>("Dropdown_Country");
        std::vector<int> heard;
        country.onValueChanged.AddListener(&country, [&](int value) { heard.push_back(value); });
        driver.Click("Dropdown_Country");
        ClickText("Canada");
        EXPECT_FALSE(country.IsOpen());
        EXPECT_FALSE(Selected()); // Return is the form's again
        EXPECT_EQ(TextIn("Dropdown_Country"), "Canada");
        // Exactly one call is expected, with 5 for Canada: opening the list must not tell the
        // listener anything.
        EXPECT_EQ(heard, std::vector{5});
    }
}

TEST_F(InputsTest, DropdownsObeyTheKeys) {
    Show(1);
    auto& country = Get<KavrinDropDown>("Dropdown_Country");
    driver.Click("Dropdown_Country");
    driver.Press(Key::ESCAPE);
    EXPECT_FALSE(country.IsOpen());
    country.Open();
    driver.Press(Key::TAB);
    EXPECT_FALSE(country.IsOpen());
    EXPECT_NE(Selected(), &country.Object());
    // Tab has moved the selection on, and the keys below go to whatever is selected.
    world.System<Input>().Select(&country.Object());
    // The cases build on each other: the dropdown has to stay selected after a choice by key, so
    // that the next case can open it. The third moves to the first entry but leaves with Escape,
    // so the text is still that of the second.
    const struct {
        std::vector<Key> keys;
        const char* chosen;
    } cases[] = {{{Key::SPACE, Key::DOWN, Key::DOWN, Key::RETURN}, "Austria"},
                 {{Key::SPACE, Key::END, Key::UP, Key::SPACE}, "Switzerland"},
                 {{Key::RETURN, Key::HOME, Key::ESCAPE}, "Switzerland"}}; // nothing was chosen
    for (const auto& one : cases) {
        for (const Key key : one.keys) driver.Press(key);
        EXPECT_EQ(TextIn("Dropdown_Country"), one.chosen);
        EXPECT_FALSE(country.IsOpen());
    }
    // A press beside the list only closes it; one that is off doesn't open.
    driver.Click("Dropdown_Country");
    // The second click comes right after the one that opened the list and must not close it again.
    driver.ClickAt(world.System<Input>().PlaceOnScreen(country.Object())); // a double click
    EXPECT_TRUE(country.IsOpen());
    driver.ClickAt({5, 5});
    EXPECT_FALSE(country.IsOpen());
    driver.Run(0.1);
    country.SetInteractable(false);
    driver.Click("Dropdown_Country");
    EXPECT_FALSE(country.IsOpen());
}

TEST_F(InputsTest, TabWalksThroughTheForm) {
    for (const bool isMobile : {true, false}) {
        Show(2, isMobile);
        if (isMobile) world.System<Screen>().SetSize({390, 300}); // half of the form is further down
        driver.Run(0.1);
        std::string way;
        // Notes the name after its first underscore, so "Input_Mail" becomes "Mail", and "-" if
        // nothing is selected.
        const auto note = [&] { way += Selected() ? Selected()->Name().substr(Selected()->Name().find('_') + 1) + " " : "- "; };
        note();
        for (int i = 0; i < 5; ++i) {
            driver.Press(Key::TAB);
            note();
            // On the low screen this holds only if the form scrolls to the field that Tab has
            // selected.
            EXPECT_TRUE(!Selected() || world.System<Input>().IsReachable(*Selected())) << way;
        }
        driver.Press(Key::TAB, {.shift = true});
        note();
        // On a desktop Mail is selected from the start, so five Tabs get as far as Header and
        // Shift+Tab goes back to Send. On a phone nothing is selected at first, which costs one
        // Tab: the fifth ends at Send, and the way back leads to Message.
        EXPECT_EQ(way, isMobile ? "- Mail Password Language Message Send Message " : "Mail Password Language Message Send Header Send ");
    }
}

// A phone that lies shows only a part of the form.
TEST_F(InputsTest, WhoeverWritesSeesHisWords) {
    Show(2, true);
    world.System<Screen>().SetSize({844, 390});
    driver.Run(0.1);
    auto& mail = Get<InputField>("Input_Mail");
    auto& form = *mail.Object().GetInParents<ScrollArea>();
    const auto scrollAway = [&] { form.SetScrolled({0, form.Range().y}); }; // the field is half above it
    scrollAway();
    driver.isFinger = true;
    // Aims near a corner instead of the middle, because a part of the field is out of sight.
    driver.ClickAt(world.System<Input>().PlaceOnScreen(mail.Object(), mail.Object().LocalRect().Min() + Vec2{5, 5}));
    EXPECT_LT(form.Scrolled().y, form.Range().y) << "the keyboard would keep the wrong place in sight";
    scrollAway();
    // The field is still selected from the tap, so this time the typing alone has to bring it back
    // into sight.
    driver.Type("x");
    EXPECT_LT(form.Scrolled().y, form.Range().y);
}

TEST_F(InputsTest, TextIsCopiedWithoutAKeyboard) {
    Show(2, true);
    auto& input = world.System<Input>();
    // Keeps a finger on the middle of a field for the given time. The driver runs between press
    // and release, since the length of the hold decides: 0.2 seconds open no menu, 0.7 do.
    const auto hold = [&](const std::string& name, double seconds) {
        input.PressPointer(Middle(name), PointerButton::LEFT, true);
        driver.Run(seconds);
        input.ReleasePointer(Middle(name), PointerButton::LEFT, true);
        driver.Run(0);
    };
    auto& mail = Get<InputField>("Input_Mail");
    mail.SetText("anna@example.com");
    hold("Input_Mail", 0.2);
    EXPECT_FALSE(driver.FindShown("Button_Select_All"));
    hold("Input_Mail", 0.7);
    driver.Click("Button_Select_All");
    driver.Click("Button_Copy");
    // The clicks on the menu must not take the selection away from the field.
    EXPECT_TRUE(mail.IsSelected());
    hold("Input_Message", 0.7);
    driver.Click("Button_Paste");
    EXPECT_EQ(Get<InputField>("Input_Message").GetText(), "anna@example.com");
    EXPECT_FALSE(driver.FindShown("Button_Paste"));
    // A password stays where it is.
    Get<InputField>("Input_Password").SetText("secret");
    hold("Input_Password", 0.7);
    driver.Click("Button_Select_All");
    // Even with everything selected a password is not offered for copying, but pasting into it is
    // allowed.
    EXPECT_FALSE(driver.FindShown("Button_Copy"));
    EXPECT_TRUE(driver.FindShown("Button_Paste"));
    driver.isFinger = true;
    driver.ClickAt({5, 5}); // beside it
    EXPECT_FALSE(driver.FindShown("Button_Paste"));
    hold("Input_Mail", 0.7);
    world.System<Screen>().SetSize({844, 390}); // where the field lies elsewhere
    driver.Run(0);
    EXPECT_FALSE(driver.FindShown("Button_Paste"));
    // A message in front of it hears the key that goes back.
    hold("Input_Mail", 0.7);
    SceneObject& message = gallery->Parent()->AddChild("message");
    message.SetRectangle({{0, 0}, {1, 1}, {0, 0}, {}, {}});
    message.AddComponent<PointerArea>();
    // The order puts the message in front while the menu is still open behind it. Escape has to
    // remain for the message, so WentUp must still report it.
    message.AddComponent<Canvas>().SetOrder(100);
    driver.Press(Key::ESCAPE);
    EXPECT_TRUE(input.WentUp(Key::ESCAPE));
}

TEST(MailFieldTest, Addresses) {
    // The part before the @ may be empty or quoted, and the domain may have letters beyond ASCII.
    for (const char* valid :
         {"a@example.org", "A.b+c@sub.example.co.uk", "\"a b@\\\"\"@example.org", "@example.org", "a@müller.example"})
        EXPECT_TRUE(IsValidMail(valid)) << valid;
    for (const char* invalid :
         {"", "a", "a@b", "a@e.org", "a@example.o", "a..b@example.org", ".a@example.org", "a.@example.org",
          "a b@example.org", "a@example.org.", "a@-example.org", "a@example.c0m"})
        EXPECT_FALSE(IsValidMail(invalid)) << invalid;
    EXPECT_FALSE(IsValidMail(std::string(100'000, 'a'))); // at once
}

} // namespace
} // namespace pino
