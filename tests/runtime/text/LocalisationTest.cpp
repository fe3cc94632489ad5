/*
 * Follows texts from the term files to the screen: reading terms and their faults, choosing a
 * language, filling in values, and keeping labels up to date. A label pairs a LocalizedText, which
 * knows the term, with a Text on the same object, which holds the result. A new language reaches
 * active labels with the next frame, so those tests run one before they look. Numbers, dates and
 * sorting are checked through Culture alone, which needs no world.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/AssetFiles.h"
#include "runtime/templates/ComponentTypes.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/LocalizedText.h"
#include "runtime/text/Text.h"
#include "support/TimeZone.h"

namespace pino {
namespace {

using testing::ElementsAre;

// Covers the format in one go: only the first equals sign separates, a bar is a line break, an
// indented line continues the text after a space, and the carriage return is dropped.
TEST(TermsTest, NamesBadLines) {
    const Terms terms = Terms::Read(
        "# remark\n"
        "lang/a/b = one|two = 2\r\n"
        "   three\n"
        "\n"
        "lang/a/b = again\n"
        "  lost\n"
        "no equals sign\n"
        "other/c = d\n"
        "game/e =",
        "xx.txt");
    EXPECT_EQ(terms.texts.at("lang/a/b"), "one\ntwo = 2 three");
    // A term with nothing after the equals sign is valid and empty.
    EXPECT_EQ(terms.texts.at("game/e"), "");
    EXPECT_THAT(terms.faults,
                ElementsAre("xx.txt:5: \"lang/a/b\" was there before", "xx.txt:6: nothing to continue here",
                            "xx.txt:7: expected: term = text",
                            "xx.txt:8: \"other/c\" is no term: they begin with lang/ or game/"));
}

// German and English are complete, and all languages fill in the same values.
TEST(TermsTest, TheFilesOfAllLanguagesAgree) {
    std::map<std::string, Terms> languages;
    for (const auto& file : std::filesystem::directory_iterator(AssetPath("texts"))) {
        const std::string name = file.path().filename().string();
        languages[name] = Terms::Read(ReadFile(file.path()).value(), name);
        EXPECT_THAT(languages[name].faults, ElementsAre());
    }
    const auto& english = languages.at("en.txt").texts;
    // German must have each English term. Other languages may lack some, but the check below lets
    // none of them have a term that English does not know.
    for (const auto& [term, text] : english) EXPECT_TRUE(languages.at("de.txt").texts.contains(term)) << term;
    for (const auto& [name, terms] : languages) {
        for (const auto& [term, text] : terms.texts) {
            const auto original = english.find(term);
            // Has to end the test, since the next line looks into the entry that was found.
            ASSERT_NE(original, english.end()) << name << " has a term that English lacks: " << term;
            EXPECT_EQ(ParametersOf(text), ParametersOf(original->second)) << name << ": " << term;
        }
    }
}

struct LocalisationTest : testing::Test {
    void Frame() {
        clock.Step(0.01);
        world.RunFrame();
    }
    LocalizedText& Add(const char* term) {
        SceneObject& object = world.CreateRoot("label");
        object.AddComponent<Text>();
        LocalizedText& text = object.AddComponent<LocalizedText>();
        text.SetTerm(term);
        return text;
    }
    static std::string Shown(LocalizedText& text) { return text.Object().Require<Text>().GetText(); }

    Clock clock;
    World world{clock};
    // Comes from the world and therefore has to be declared after it.
    Localisation& localisation = world.System<Localisation>();
};

TEST_F(LocalisationTest, FindsLanguages) {
    // Case and region do not matter, and the region may follow a hyphen or an underscore. An
    // unknown code finds nothing.
    const std::pair<const char*, const char*> cases[] = {{"de", "de"},    {"de-AT", "de"}, {"DE_ch", "de"},
                                                         {"en-GB", "en"}, {"xx", ""},      {"", ""}};
    for (const auto& [code, found] : cases) EXPECT_EQ(localisation.FindLanguage(code), found) << code;
    localisation.SetLanguage("de-AT");
    EXPECT_EQ(localisation.Translate("lang/generic/yes"), "Ja");
    // An unknown language falls back to English.
    localisation.SetLanguage("xx");
    EXPECT_EQ(localisation.Translate("lang/generic/yes"), "Yes");
    EXPECT_FALSE(localisation.Has("lang/generic/nothing"));
    EXPECT_EQ(localisation.Translate("lang/generic/nothing"), "");
}

TEST_F(LocalisationTest, FillsInValuesOnceAndLiterally) {
    const auto translate = [&](const TextValues& values) {
        return localisation.Translate("lang/time/days", values);
    };
    EXPECT_EQ(translate({1234567}), "1,234,567 days");
    // Values go in as they are: the braces within one are not filled in a second time, and its
    // tags stay visible text.
    EXPECT_EQ(translate({"{0} <b>{x}"}), "{0} <b>{x} days");
    // Only a value marked as markup has its tags understood, and they do not appear in the plain
    // result.
    EXPECT_EQ(translate({Markup("<b>7</b>")}), "7 days");
    EXPECT_EQ(translate({Term{"game/title"}}), "Pinochle days");
    // A place without a value stays visible as it was written.
    EXPECT_EQ(translate({}), "{0} days");
    // A value set here serves all texts, but one passed with the call goes before it, as the 2
    // below does.
    localisation.SetValue("0", "all");
    EXPECT_EQ(translate({}), "all days");
    EXPECT_EQ(translate(TextValues().Set("0", 2)), "2 days");
    // The number also chooses the wording: 1 takes the singular.
    EXPECT_EQ(translate({1}), "1 day");
    EXPECT_EQ(translate({0}), "0 days") << "only some terms have a text for none";
    EXPECT_EQ(localisation.Translate("lang/tournaments/enroll", {0}), "Taking part is free. Do you want to enroll?");
}

TEST_F(LocalisationTest, TextsFollowLanguageAndValues) {
    LocalizedText& text = Add("lang/time/hours");
    LocalizedText& hidden = Add("lang/generic/yes");
    EXPECT_EQ(Shown(text), "{0} hours");
    // Shows at once, without a frame.
    text.SetValue(1000);
    EXPECT_EQ(Shown(text), "1,000 hours");
    hidden.Object().SetActive(false);
    int changes = 0;
    // The address of the counter serves as the listener's identity.
    localisation.onLanguageChanged.AddListener(&changes, [&] { ++changes; });
    localisation.SetLanguage("de");
    // Setting the same language again is no change and must not be announced.
    localisation.SetLanguage("de");
    EXPECT_EQ(changes, 1);
    Frame();
    EXPECT_EQ(Shown(text), "1.000 Stunden");
    // An inactive label is left out of the frame's update and catches up the moment it is
    // activated.
    EXPECT_EQ(Shown(hidden), "Yes");
    hidden.Object().SetActive(true);
    EXPECT_EQ(Shown(hidden), "Ja");
    hidden.SetUpperCase(true);
    hidden.SetTerm("lang/generic/close");
    EXPECT_EQ(Shown(hidden), "SCHLIESSEN");
    // What is no known term is shown as it stands, its tags as plain characters, and upper case
    // applies to it too.
    hidden.SetTerm("No <b>term");
    EXPECT_EQ(Shown(hidden), "NO <B>TERM");
    // Without a term the component leaves the Text alone, so what code writes there survives the
    // change of language.
    hidden.SetTerm("");
    hidden.Object().Require<Text>().SetText("mine");
    localisation.SetLanguage("en");
    Frame();
    EXPECT_EQ(Shown(hidden), "mine");
}

TEST_F(LocalisationTest, TemplatesNameTheComponents) {
    ComponentTypes types;
    RegisterTextTypes(types);
    const auto set = [&](SceneObject& object, const char* name, const char* attribute, const char* value) {
        const auto* type = types.Find(name);
        // The first call turns the written value into a setter, the second applies that to the
        // component.
        type->attributes.at(attribute)(value, world)(type->add(object));
    };
    SceneObject& label = world.Build(nullptr, "label", [&](SceneObject& object) {
        set(object, "LocalizedText", "term", "lang/generic/yes"); // the text comes later
        set(object, "Text", "weight", "semibold");
        // Wrong values throw while the object is being built, and the settings made before still
        // hold afterwards.
        EXPECT_THROW(set(object, "LocalizedText", "term", "lang/generic/jes"), std::invalid_argument);
        EXPECT_THROW(set(object, "Text", "align", "centre"), std::invalid_argument);
    });
    EXPECT_EQ(label.Require<Text>().GetText(), "Yes");
    EXPECT_EQ(label.Require<Text>().Weight(), TextWeight::SEMIBOLD);
}

TEST(CultureTest, WritesNumbersAndDates) {
    const auto time = Clock::WallTime(std::chrono::seconds(1704476700)); // 2024-01-05 17:45 UTC
    const struct {
        const char* language;
        std::string number, price, negative, date, hour, both;
    } cases[] = {
        {"de", "1.234.567", "4,99", "-5", "05.01.2024", "17:45", "05.01.2024 17:45"},
        {"en", "1,234,567", "4.99", "-5", "1/5/2024", "5:45 PM", "1/5/2024 5:45 PM"},
    };
    for (const auto& c : cases) {
        const Culture culture(c.language);
        EXPECT_EQ(culture.Number(1234567), c.number);
        EXPECT_EQ(culture.Number(499 / 100.0f, 2), c.price);
        // Halves go away from zero: -4.5 becomes -5, where rounding to even would give -4.
        EXPECT_EQ(culture.Number(-4.5), c.negative);
        // Rounds to zero and must then lose its minus sign.
        EXPECT_EQ(culture.Number(-0.1), "0");
        // With true the hour is the one of UTC, so the result does not depend on the machine's
        // time zone.
        EXPECT_EQ(culture.Date(time, DateFormat::DATE, true), c.date);
        EXPECT_EQ(culture.Date(time, DateFormat::TIME, true), c.hour);
        EXPECT_EQ(culture.Date(time, DateFormat::DATE_TIME, true), c.both);
        EXPECT_EQ(culture.Date(Clock::WallTime::min(), DateFormat::DATE), "") << "a date that could not be read";
        // Reading has to undo writing, with the separators of the same language.
        EXPECT_EQ(culture.ReadNumber(c.number), 1234567);
    }
}

TEST(CultureTest, FollowsTheMachineIntoAnotherTimeZone) {
    const auto time = Clock::WallTime(std::chrono::seconds(1704476700)); // 2024-01-05 17:45 UTC
    for (const auto& [place, hour] : {std::pair("Europe/Berlin", "18:45"), {"Asia/Tokyo", "02:45"}}) {
        // Changes the zone for as long as it lives. In January Berlin is one hour ahead of UTC and
        // Tokyo nine, which leads past midnight.
        const TimeZone there(place);
        EXPECT_EQ(Culture("de").Date(time, DateFormat::TIME), hour);
    }
}

TEST(CultureTest, ReadsNumbers) {
    const Culture german("de");
    // Spaces around and decimals of zero are accepted, a real fraction is not. What does not fit
    // into an int gives nothing, while the smallest int still does.
    const std::pair<const char*, std::optional<int>> cases[] = {
        {" -12 ", -12},      {"1.234,00", 1234},        {"1,5", {}}, {"", {}}, {"x1", {}},
        {"99999999999", {}}, {"-2147483648", INT32_MIN}};
    for (const auto& [text, number] : cases) EXPECT_EQ(german.ReadNumber(text), number) << text;
    // By bytes the umlaut would come after B, but German sorts it with A.
    EXPECT_LT(german.Compare("Äpfel", "Birnen"), 0);
}

} // namespace
} // namespace pino
