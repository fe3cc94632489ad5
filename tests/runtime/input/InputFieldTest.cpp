/*
 * Text fields are filled the way a player does it, with clicks, drags, keys and typed text sent
 * through the driver, and the tests look at the text, the clipboard, the caret's place and the
 * device's state. Every field reports its events to one shared log as the object's name and what
 * happened, so the order of events across several fields can be compared. Taking the log also
 * empties it, so each check sees only what came since the last one.
 */
#include "runtime/input/InputField.h"
#include "runtime/input/PointerArea.h"
#include "runtime/layout/ScrollArea.h"
#include "runtime/text/Text.h"
#include "support/CanvasTest.h"

namespace pino {
namespace {

using Log = std::vector<std::string>;

struct InputFieldTest : CanvasTest {
    // The children with their text components are made before the input field is added. The lower
    // left corner is at the given place, and the field is 100 wide and 30 high, which the pixel
    // checks below count on.
    InputField& Field(std::string name, Vec2 place) {
        SceneObject& made = world.Build(&canvas, std::move(name), [&](SceneObject& object) {
            object.SetRectangle({{0, 0}, {0, 0}, {0, 0}, place, {100, 30}});
            for (const char* part : {"Text", "Placeholder"}) {
                SceneObject& child = object.AddChild(part);
                child.SetRectangle(RectSettings::Stretched());
                child.AddComponent<Text>().SetAlign(TextAlign::LEFT);
            }
            object.AddComponent<InputField>();
        });
        auto& field = made.Require<InputField>();
        // Makes a listener for one event. It captures the object itself, not the local name for
        // it, so it stays usable after this method has returned, as long as the object lives.
        const auto note = [this, &made](const char* what) {
            return [this, &made, what] { log.push_back(made.Name() + what); };
        };
        field.onChanged.AddListener(this, note(" changed"));
        field.onEdited.AddListener(this, note(" edited"));
        field.onSelected.AddListener(this, note(" selected"));
        field.onEndEdit.AddListener(this, note(" left"));
        field.onSubmit.AddListener(this, note(" submitted"));
        return field;
    }

    const KeyModifiers shift{.shift = true}, command{.command = true};
};

TEST_F(InputFieldTest, APlayerFillsAForm) {
    InputField& mail = Field("mail", {0, 100});
    InputField& password = Field("password", {0, 50});
    InputField& hidden = Field("hidden", {0, 0});
    hidden.Object().SetActive(false);
    password.SetPassword(true);
    mail.SetText("x");
    EXPECT_EQ(Take(), Log{"mail changed"}); // the program did it: not edited

    driver.Click("mail");
    EXPECT_EQ(input.Device().ShownCursor(), Cursor::TEXT);
    EXPECT_TRUE(input.Device().IsTextInput());
    input.Device().StopTextInput(); // as who puts a phone's keyboard away
    // A click on a field that is already selected brings the keyboard back but is no second
    // selection, as the log below shows.
    driver.Click("mail");
    EXPECT_TRUE(input.Device().IsTextInput());
    driver.Press(Key::BACKSPACE);
    driver.Type("jörg@");
    // A typed string counts as one edit, however many letters it has, and a change by the player
    // is reported as changed first and edited second.
    EXPECT_EQ(Take(), (Log{"mail selected", "mail changed", "mail edited", "mail changed", "mail edited"}));
    EXPECT_FALSE(mail.Object().FindDeepChild("Placeholder")->IsActive());

    driver.Press(Key::TAB);
    driver.Type("géheim");
    // Six dots for six letters, although the é takes two bytes: the count goes by characters.
    EXPECT_EQ(password.Object().FindDeepChild("Text")->Require<Text>().GetText(), "••••••");
    driver.Press(Key::A, command);
    driver.Press(Key::C, command);
    // A password can be selected but does not get to the clipboard.
    EXPECT_EQ(input.Device().Clipboard(), "");
    Take();
    driver.Press(Key::RETURN);
    EXPECT_EQ(Take(), (Log{"password left", "password submitted"}));
    EXPECT_FALSE(input.Device().IsTextInput());
    EXPECT_EQ(password.GetText(), "géheim");

    mail.Select();
    driver.Press(Key::TAB);
    // Two steps lead back to the start, because the inactive third field is left out.
    driver.Press(Key::TAB); // round
    EXPECT_TRUE(mail.IsSelected());
    canvas.Destroy();
    // The selected field has gone with its canvas, and text input must not stay on without it.
    driver.Run(0);
    EXPECT_FALSE(input.Device().IsTextInput());
}

TEST_F(InputFieldTest, CopiesCutsAndPastes) {
    InputField& field = Field("field", {0, 0});
    field.Select();
    driver.Type("Guten Morgen 👍");
    driver.Press(Key::HOME);
    // Selects to the beginning of the next word, so the space behind the first one is cut as well.
    driver.Press(Key::RIGHT, {.shift = true, .command = true});
    driver.Press(Key::X, command);
    EXPECT_EQ(input.Device().Clipboard(), "Guten ");
    driver.Press(Key::END);
    driver.Press(Key::V, command);
    driver.Press(Key::V, command);
    EXPECT_EQ(field.GetText(), "Morgen 👍Guten Guten ");
    driver.Press(Key::A); // a letter is text, not a shortcut, and nobody else hears of it
    input.PressKey(Key::SPACE);
    driver.Run(0);
    EXPECT_FALSE(input.WentDown(Key::SPACE));
    EXPECT_EQ(field.GetText(), "Morgen 👍Guten Guten ");
}

TEST_F(InputFieldTest, ALongTextFollowsTheCaretAndTheMouseSelects) {
    InputField& field = Field("field", {0, 0});
    SceneObject& text = *field.Object().FindDeepChild("Text");
    auto& label = text.Require<Text>();
    // The label itself slides inside the field, so the caret's place has to be brought from the
    // label's space to the screen before it can be compared with the field's edges at 0 and 100.
    const auto caretOnScreen = [&](std::size_t index) {
        return text.ToWorld().Point(label.CaretPosition(index).place).x;
    };
    field.Select();
    driver.Type("Donaudampfschifffahrtsgesellschaft");
    EXPECT_LT(caretOnScreen(0), -50);
    // The word has 34 letters. The caret at its end sits at the right edge, which pushes the
    // beginning out on the left.
    EXPECT_NEAR(caretOnScreen(34), 99, 1);
    // Without the selection the field shows its text from the start again.
    input.Select(nullptr);
    EXPECT_NEAR(caretOnScreen(0), 0, 0.1);
    driver.ClickAt({caretOnScreen(3), 15});
    driver.Type("|");
    EXPECT_TRUE(field.GetText().starts_with("Don|au")) << field.GetText();
    input.Select(nullptr);
    driver.Run(1);
    field.SetText("Donau");
    EXPECT_NEAR(caretOnScreen(0), 0, 0.1);

    // Between carets 1 and 4 of Donau lie the letters ona. The extra pixel keeps the start clearly
    // behind the first letter.
    driver.Drag({caretOnScreen(1) + 1, 15}, {caretOnScreen(4), 15});
    driver.Press(Key::C, command);
    EXPECT_EQ(input.Device().Clipboard(), "ona");
    driver.isFinger = true; // takes the caret along
    driver.Drag({caretOnScreen(5), 15}, {caretOnScreen(2), 15});
    // Had the finger selected something, the typed sign would have replaced it.
    driver.Type("|");
    EXPECT_EQ(field.GetText(), "Do|nau");
    driver.isFinger = false;
    driver.ClickAt({20, 15});
    driver.ClickAt({20, 15}); // the whole word
    driver.Type("Rhein");
    EXPECT_EQ(field.GetText(), "Rhein");
}

TEST_F(InputFieldTest, SeveralLines) {
    InputField& field = Field("field", {0, 0});
    field.SetMultiLine(true);
    field.Select();
    driver.Type("eins");
    driver.Press(Key::RETURN);
    driver.Type("zwei drei vier fünf sechs sieben");
    driver.Press(Key::HOME);
    driver.Press(Key::RIGHT);
    // The caret stands behind the first letter of its line and goes up into eins at the same
    // place.
    driver.Press(Key::UP);
    driver.Type("|");
    EXPECT_EQ(field.GetText().substr(0, 6), "e|ins\n");
    for (int i = 0; i < 9; ++i) driver.Press(Key::DOWN); // past the last line: to the end
    driver.Type("|");
    EXPECT_TRUE(field.GetText().ends_with("sieben|"));
    // The last line is in the window, the first is above it.
    SceneObject& text = *field.Object().FindDeepChild("Text");
    // An index past the end of the text, such as 99 below, stands for its end.
    const auto heightOf = [&](std::size_t index) {
        return text.ToWorld().Point(text.Require<Text>().CaretPosition(index).place).y;
    };
    EXPECT_NEAR(heightOf(99), 0, 1);
    EXPECT_GT(heightOf(0), 30);
    // The wheel and a finger show what is above. Whoever goes on writing sees his words.
    const auto turnWheel = [&] {
        driver.MoveTo({20, 15});
        input.TurnWheel({0, 99});
        driver.Run(0);
    };
    const auto drag = [&] {
        driver.isFinger = true;
        // The finger pulls the text down by 28 pixels, which brings the lines above into the
        // window.
        driver.Drag({20, 29}, {20, 1});
    };
    // The two lambdas have different types and need the common function type to be in one list.
    for (const std::function<void()>& scroll : std::initializer_list<std::function<void()>>{turnWheel, drag}) {
        scroll();
        EXPECT_LT(heightOf(0), 30);
        driver.Type("|");
        EXPECT_NEAR(heightOf(99), 0, 1);
    }
}

TEST_F(InputFieldTest, TheWheelOverAFieldMovesTheListBesideIt) {
    Field("search", {0, 100});
    SceneObject& object = canvas.AddChild("list");
    object.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, {100, 100}});
    object.AddComponent<PointerArea>();
    object.AddChild("Content").SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, {100, 300}});
    auto& list = object.AddComponent<ScrollArea>();
    // Height 115 is inside the field, which reaches from 100 to 130, and above the list, which
    // ends at 100. The list has 200 pixels to scroll.
    driver.MoveTo({50, 115});
    input.TurnWheel({0, -1});
    driver.Run(0);
    EXPECT_GT(list.Scrolled().y, 0);
}

TEST_F(InputFieldTest, ArrowKeysGoToTheirSideInHebrew) {
    InputField& field = Field("field", {0, 0});
    field.SetMultiLine(true);
    field.SetText("אב\nגד");
    field.Select();
    // Each step goes on from the text and caret of the one before, and its backspace takes away
    // the mark typed there. Hebrew runs from right to left, so the right key goes back: three
    // times from the end passes two letters and the line break.
    const struct {
        std::vector<Key> keys;
        const char* text;
    } steps[] = {{{Key::RIGHT, Key::RIGHT, Key::RIGHT}, "אב1\nגד"}, // up to the line before
                 {{Key::BACKSPACE, Key::LEFT}, "אב\n1גד"},
                 {{Key::BACKSPACE, Key::LEFT, Key::LEFT, Key::LEFT}, "אב\nגד1"}}; // there is no more
    for (const auto& [keys, text] : steps) {
        for (const Key key : keys) driver.Press(key);
        driver.Type("1");
        EXPECT_EQ(field.GetText(), text);
    }
    field.SetText("אב");
    // In Hebrew the left side of the selection is its end and the right side its beginning, so 1
    // comes last and 2 first.
    for (const auto& [key, text] : {std::pair{Key::LEFT, "אב1"}, {Key::RIGHT, "2אב1"}}) {
        driver.Press(Key::A, command);
        driver.Press(key); // the selection ends at this side
        driver.Type(key == Key::LEFT ? "1" : "2");
        EXPECT_EQ(field.GetText(), text);
    }
    field.SetText("🇩🇪א😀");
    for (int i = 0; i < 4; ++i) driver.Press(Key::LEFT); // past the flag, which has two codes
    driver.Type("1");
    EXPECT_EQ(field.GetText(), "1🇩🇪א😀");
}

} // namespace
} // namespace pino
