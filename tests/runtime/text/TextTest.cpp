/*
 * Checks how text is parsed, laid out, drawn and pointed at, from markup strings down to single
 * glyph vertices. The fixture owns a world and puts Text components into it; a test then changes a
 * text and reads back its preferred size, mesh, carets or links. Two counters of the shared Glyphs
 * system, for shaped texts and for drawn glyphs, show whether a change caused new work or used
 * what was there. Some tests hand Glyphs another set of fonts, built from a temporary folder that
 * they remove at the end.
 */
#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

#include "base/AssetFiles.h"
#include "base/Encoding.h"
#include "base/Log.h"
#include "runtime/World.h"
#include "runtime/draw/Drawing.h"
#include "runtime/text/Glyphs.h"
#include "runtime/text/Icon.h"
#include "runtime/text/Text.h"

namespace pino {
namespace {

struct TextTest : testing::Test {
    // The box is the last part of the rectangle, so without one the text has no room of its own
    // and suits tests that only ask for sizes. Top alignment and font size 10 fix where the first
    // line stands. The world keeps the object; the reference is good as long as the fixture.
    Text& Add(Vec2 box = {}) {
        SceneObject& object = world.CreateRoot("text");
        object.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {0, 0}, box});
        Text& text = object.AddComponent<Text>();
        text.SetFontSize(10);
        text.SetVerticalAlign(VerticalAlign::TOP);
        return text;
    }
    // A glyph is a quad of four vertices. Spaces have none, so "one two" counts as 6.
    std::size_t Drawn(Text& text) { return text.GetMesh().Vertices().size() / 4; }

    Clock clock;
    // Members are built in this order: the world needs the clock, and the glyphs are taken out of
    // the finished world.
    World world{clock};
    Glyphs& glyphs = world.System<Glyphs>();
};

// What is added to a Markup as a plain string stays literal, even if it looks like a tag, while an
// added Markup is read. So a player called "<u>" cannot style the text around him. The control
// character \x01 drops out on the way. Unknown tags and a lone "<" are kept as they were typed.
TEST(MarkupTest, TagsAndLiteralText) {
    const struct {
        Markup markup;
        const char* plain;
    } cases[] = {
        {Markup("<b>a</b><I>b</i><size=20>c</size><br>d<page>"), "abc\nd"},
        {Markup("<sprite name=\"chip\">5 < 6 > 2 <unknown> <b or not> <color=red>"),
         "5 < 6 > 2 <unknown> <b or not> <color=red>"},
        {Markup("<noparse><b>x</noparse></b>y"), "<b>xy"},
        {Markup("<b>") + "</noparse><size=900>Eve\x01<u>" + Markup("</b>"), "</noparse><size=900>Eve<u>"},
        {Markup("a <"), "a <"},
    };
    for (const auto& [markup, plain] : cases) EXPECT_EQ(markup.Plain(), plain) << markup.Code();
    // Map changes the text but not the tags: x becomes X while the link target stays "a/b". The
    // literal "<i>" becomes "<I>", which would be a tag if it were read again, and yet it must
    // still be shown.
    const Markup shouted = (Markup("<link=\"a/b\">x</link> ") + "<i>").Map([](std::string s) {
        std::ranges::transform(s, s.begin(), ::toupper);
        return s;
    });
    EXPECT_EQ(shouted.Plain(), "X <I>");
    EXPECT_EQ(RichText::FromMarkup(shouted).links, std::vector<std::string>{"a/b"});
}

TEST(MarkupTest, OverlappingTagsEndOnTheirOwn) {
    const RichText text = RichText::FromMarkup(Markup("<color=#ff0000><u>a</color>b</u>c<#00ff0080>d"));
    // styleOf gives for each character the index of its style in styles, so characters can share
    // one.
    const auto style = [&](int i) { return text.styles[text.styleOf[i]]; };
    EXPECT_EQ(style(0).color, (Color{1, 0, 0, 1}));
    // The colour began before the underline and ends before it too. Closing it must take away the
    // colour alone, so b is still underlined; a strict stack of tags would get this wrong.
    EXPECT_TRUE(style(1).isUnderlined && !style(1).color);
    EXPECT_EQ(style(2), CharacterStyle());
    // Eight digits carry the alpha in the last two: 0x80 is 128 of 255.
    EXPECT_FLOAT_EQ(style(3).color->a, 128 / 255.0f);
}

// The soft hyphen in "Bundesliga" is a place to break that shows a hyphen only when a line ends
// there. The expected heights are multiples of one line, measured from the unwrapped text.
TEST_F(TextTest, BreaksLinesWhereWordsEnd) {
    Text& text = Add();
    text.SetText("Bundes\u00ADliga und mehr");
    const Vec2 whole = text.PreferredSize();
    // A text given exactly the width it asked for must not wrap; a rounding error in the
    // comparison would show here.
    EXPECT_EQ(text.PreferredSize(whole.x), whole);
    const float line = whole.y;
    EXPECT_FLOAT_EQ(text.PreferredSize(whole.x - 1).y, 2 * line);
    EXPECT_FLOAT_EQ(text.PreferredSize(40).y, 3 * line); // Bundes- / liga und / mehr
    text.SetWrap(false);
    EXPECT_EQ(text.PreferredSize(40), whole);
    text.SetWrap(true);
    text.SetText("E-Mail");
    const float word = text.PreferredSize().x;
    text.SetText("an E-Mail");
    // One unit less than the whole forces a second line. "an" goes alone on the first, so the
    // widest line is the unbroken "E-Mail".
    EXPECT_FLOAT_EQ(text.PreferredSize(text.PreferredSize().x - 1).x, word); // no line ends in "E-"
    text.SetText("a\n\nb\n");
    // The lines are "a", an empty one, "b" and the empty one after the last break.
    EXPECT_FLOAT_EQ(text.PreferredSize().y, 4 * line);
    text.SetText("");
    // An empty text still takes up the height of one line.
    EXPECT_EQ(text.PreferredSize(), (Vec2{0, line}));
}

TEST_F(TextTest, BalancedLinesLeaveNoWordAlone) {
    Text& text = Add({200, 100});
    text.SetAlign(TextAlign::CENTER);
    text.SetText("one two three four five six seven eight nine ten");
    const float width = text.PreferredSize().x - 1; // "ten" finds no room
    // Filling each line as far as it goes leaves "ten" alone on the second, so the first is nearly
    // as wide as the whole text.
    const Vec2 loose = text.PreferredSize(width);
    text.SetBalanced(true);
    const Vec2 balanced = text.PreferredSize(width);
    EXPECT_EQ(balanced.y, loose.y);
    // Two equal lines would need about half the width; 0.65 leaves room for words that cannot be
    // divided evenly. The number of lines must stay the same.
    EXPECT_LT(balanced.x, loose.x * 0.65f);

    text.Object().SetSize({width, 100});
    const float middle = text.Object().LocalRect().x + width / 2;
    // The first line need not be the widest one, so its start may be off by a tenth of the
    // balanced width.
    EXPECT_NEAR(text.CaretPosition(0).place.x, middle - balanced.x / 2, balanced.x * 0.1f);
}

TEST_F(TextTest, ShortensWhatDoesNotFit) {
    Text& text = Add({60, 25});
    text.SetText("one two three four five six seven eight");
    EXPECT_TRUE(text.IsCut());
    // The text has 32 letters without its spaces. The bounds say that some are missing but more
    // than a few words remain.
    EXPECT_LT(Drawn(text), 28u);
    EXPECT_GT(Drawn(text), 14u);
    // Once it may shrink from 10 down to 4, all 32 letters fit and nothing is cut.
    text.SetLeastFontSize(4);
    EXPECT_FALSE(text.IsCut());
    EXPECT_EQ(Drawn(text), 32u);
    text.SetLeastFontSize(0);
    text.SetOverflow(TextOverflow::VISIBLE);
    EXPECT_EQ(Drawn(text), 32u);
    text.SetLineLimit(1);
    // The limit of lines cuts even a text that may run out of its box.
    EXPECT_TRUE(text.IsCut());

    Text& name = Add({60, 60});
    name.SetText("[TAG] Wolfgangmaximilian");
    // "[TAG]" has 5 glyphs and the name 18. Exactly 23 means that nothing is lost and no hyphen is
    // put in where the name breaks.
    EXPECT_EQ(Drawn(name), 23u); // it goes on below
    name.SetLeastFontSize(name.FontSize() - 1);
    EXPECT_EQ(Drawn(name), 23u);
    name.SetLineLimit(2);
    EXPECT_EQ(Drawn(name), 23u); // it begins beside the tag
    name.SetLineLimit(3);
    name.SetText("The friendliest Wolfgangmaximilian");
    EXPECT_TRUE(name.IsCut()) << "a word is broken only if no line has room for it";
    name.SetLineLimit(2);
    name.SetText("[TAG] Wolfgangmaximilian the very first of his name");
    EXPECT_TRUE(name.IsCut());
    name.SetText("Wolfgangmaximilianfriedrichtheodor");
    EXPECT_GT(Drawn(name), 16u) << "he could use both lines";
}

// The bar in each entry marks where the second line should begin and is taken out before the text
// is set. For "Schafkopf|Michl" the bar is at 9, so caret 9 must be the first one on a lower line.
// An entry that ends in a bar has to stay on one line, for then the search runs to the end of the
// name.
TEST_F(TextTest, LongNamesGoOnBelowWhereTheyWerePutTogether) {
    Text& text = Add({64, 36});
    text.SetFontSize(11);
    text.SetLeastFontSize(7);
    text.SetLineLimit(2);
    text.SetWeight(TextWeight::SEMIBOLD);
    for (const std::string above : {"Kartenhexe|1964", "Schafkopf|Michl", "Herzdame_|Gabi", "Waldemar.|Huber", "Sonnenblume|_72", "Christopher |Waltham", "Eichelkoenig|", "Sonnenkoenig7|", "100.000.000.000|",
                                    "Donaudampf|schifffahrt", "PINOCHLE|QUEENS", "Unbesieg|barerkönig", "Bergschmet|terlinge", "mwmwmwmwmw|mwmwmwmwmw"}) {
        std::string name = above;
        std::erase(name, '|');
        text.SetText(name);
        // Caret 0 is the one compared with, so the search begins at 1. Carets count code points
        // while size and find count bytes; they agree here because no letter before a bar takes
        // more than one byte.
        std::size_t end = 1;
        while (end < name.size() && text.CaretPosition(end).place.y == text.CaretPosition(0).place.y) ++end;
        EXPECT_EQ(end, above.find('|')) << above;
    }
}

TEST_F(TextTest, TheShorterTextStandsWhereTheWholeOneWouldBeTiny) {
    Text& text = Add();
    text.SetWrap(false);
    text.SetLeastFontSize(2);
    text.SetText(Markup("<b>[CLAN]</b> Katharina"), "Katharina");
    const float whole = text.PreferredSize().x;
    // The whole text has 15 glyphs, 6 for "[CLAN]" and 9 for the name. At 0.85 of its width it is
    // shrunk and kept. At 0.7 the shorter one stands in, although the least size of 2 would let
    // the whole one shrink further. The last round returns to full width, so the choice must be
    // made anew and not stick.
    for (const auto& [share, drawn] : {std::pair{1.0f, 15u}, {0.85f, 15u}, {0.7f, 9u}, {0.3f, 9u}, {1.0f, 15u}}) {
        text.Object().SetSize({whole * share, 20});
        EXPECT_EQ(Drawn(text), drawn) << share;
        EXPECT_EQ(text.PreferredSize().x, whole); // it goes on asking for all
    }
    text.SetWrap(true);
    // A height of 14 holds one line of size 10 but not two, so wrapping is no way out and the
    // shorter text is taken again.
    text.Object().SetSize({whole * 0.7f, 14});
    EXPECT_EQ(Drawn(text), 9u) << "a second line has no room";
}

TEST_F(TextTest, EveryScriptIsReadable) {
    const std::shared_ptr<Fonts>& fonts = Fonts::Default();
    // The loop runs over the array of the literal, which includes its closing zero.
    for (char32_t c : U"\u05E9\u0645\u0928\u0E2A\u0561\u10D0\u0995\u0B95") {
        if (c == 0) break;
        // FontFor takes the character by reference and may replace it, so the original is kept to
        // compare with.
        const char32_t before = c;
        EXPECT_GE(fonts->FontFor(c, FontId::REGULAR), FontId::OTHERS) << std::uint32_t(before);
        EXPECT_EQ(c, before);
    }
    // A flag is a pair of regional indicators. FontFor turns the first into a plain D, which the
    // regular font has, so a flag can be read as letters.
    char32_t flag = U"🇩🇪"[0];
    EXPECT_EQ(fonts->FontFor(flag, FontId::REGULAR), FontId::REGULAR);
    EXPECT_EQ(flag, U'D');
}

// Hebrew and Arabic are read leftwards, numbers in them are not.
TEST_F(TextTest, CaretsStandBeforeTheirLetters) {
    Text& text = Add({333.3f, 20});
    struct Case {
        const char* text;
        // There is one caret more than there are letters, as one also stands behind the last.
        std::vector<std::size_t> carets, letters; // from left to right
    };
    // In the fourth case the Hebrew word holds letters 2 and 3. Letter 3 stands left of 2, so
    // caret 2 is at the right end of the word and caret 4, behind its last letter, at the left
    // end: 0, 1, 4, 3, 2, 5, 6. Digits keep their own order, letters 2 and 3 in the fifth case,
    // yet the carets around them still go down from left to right.
    const Case cases[] = {{"ab", {0, 1, 2}, {0, 1}},
                          {"\u05E9\u05DC\u05DD", {3, 2, 1, 0}, {2, 1, 0}},
                          {"\u0645\u0631 \u062D", {4, 3, 2, 1, 0}, {3, 2, 1, 0}},
                          {"a \u05E9\u05DC b", {0, 1, 4, 3, 2, 5, 6}, {0, 1, 3, 2, 4, 5}},
                          {"\u05E9 25 \u05DD", {6, 5, 4, 3, 2, 1, 0}, {5, 4, 2, 3, 1, 0}},
                          {"\u05E9""25 b", {3, 2, 1, 0, 4, 5}, {1, 2, 0, 3, 4}}};
    for (const auto& [content, carets, letters] : cases) {
        SCOPED_TRACE(content);
        text.SetText(content);
        for (std::size_t i = 0; i < carets.size(); ++i) {
            const auto caret = text.CaretPosition(carets[i]);
            // A point just right of the caret and half way up must lead back to the same index.
            EXPECT_EQ(text.IndexAt(caret.place + Vec2{0.1f, caret.height / 2}), carets[i]);
            if (i > 0) EXPECT_GT(caret.place.x, text.CaretPosition(carets[i - 1]).place.x);
            // Asked with false, IndexBeside steps to the left as seen on the screen, whatever the
            // direction of reading. Where it has no neighbour to give, the check is passed over.
            if (i > 0 && text.IndexBeside(carets[i], false)) EXPECT_EQ(text.IndexBeside(carets[i], false), carets[i - 1]);
        }
        // Neighbours must touch: the right edge of one letter is the left edge of the next, with
        // neither gap nor overlap.
        for (std::size_t i = 1; i < letters.size(); ++i)
            EXPECT_NEAR(text.AreasOf(letters[i - 1], letters[i - 1] + 1).at(0).Right(), text.AreasOf(letters[i], letters[i] + 1).at(0).x, 0.01f);
    }
}

TEST_F(TextTest, FontsMayComeLater) {
    namespace fs = std::filesystem;
    // The process id keeps test runs that go on side by side out of each other's folder.
    const auto folder = fs::path(testing::TempDir()) / ("later-fonts-" + std::to_string(getpid()));
    // The folder for other scripts exists but stays empty, so the Hebrew letter finds no font at
    // first.
    fs::create_directories(folder / "others");
    for (const auto& file : fs::directory_iterator(AssetPath("fonts")))
        if (file.is_regular_file()) fs::create_symlink(file, folder / file.path().filename());
    const auto fonts = std::make_shared<Fonts>(folder);
    glyphs.SetFonts(fonts);
    Text& text = Add({400, 20});
    text.SetText("ab \u05E9");
    Icon& icon = world.CreateRoot("icon").AddComponent<Icon>();
    icon.Object().SetSize({20, 20});
    icon.SetIcon("times");
    // Draws the icon once, so that the counts below tell whether it is drawn again.
    icon.GetMesh();
    // Measured while a box stands for the missing letter, and before TakeMissing asks which
    // letters were not found.
    const float boxed = text.PreferredSize().x;
    EXPECT_EQ(fonts->TakeMissing(), std::set<char32_t>{0x5E9});
    fs::create_symlink(AssetPath("fonts/others/NotoSansHebrew-Regular.ttf"), folder / "others/Hebrew.ttf");
    fonts->FindOthers();
    // The same Fonts object with one more font in it: the text must be measured anew, but glyphs
    // already drawn stay valid, so the icon costs nothing.
    glyphs.SetFonts(fonts);
    EXPECT_NE(text.PreferredSize().x, boxed);
    EXPECT_TRUE(fonts->TakeMissing().empty());
    const auto drawn = glyphs.drawnGlyphs;
    icon.GetMesh();
    EXPECT_EQ(glyphs.drawnGlyphs, drawn);
    // Another Fonts object, even for the same folder, makes the old glyphs void.
    glyphs.SetFonts(std::make_shared<Fonts>(folder));
    icon.GetMesh(); // its place on the page may be another's now
    EXPECT_EQ(glyphs.drawnGlyphs, drawn + 1);
    fs::remove_all(folder);
}

TEST_F(TextTest, CaretsAndPointsAgree) {
    Text& text = Add({50, 60});
    const std::string content = "AVÄ\u0301 Bundes\u00ADliga\nend\n";
    text.SetText(content);
    const std::size_t count = ToCodePoints(content).size();
    float line = text.CaretPosition(0).place.y;
    int lines = 1;
    // Goes one past the last character, to the caret at the very end.
    for (std::size_t i = 0; i <= count; ++i) {
        const auto caret = text.CaretPosition(i);
        // The y axis points up, so a smaller y means a lower line.
        if (caret.place.y < line) ++lines, line = caret.place.y;
        if (i != 3) { // an accent shares the place of its letter
            EXPECT_EQ(text.IndexAt(caret.place + Vec2{0.1f, caret.height / 2}), i);
        }
    }
    // These are "AVÄ" with its accent, "Bundes-", "liga", "end" and the empty line after the last
    // break.
    EXPECT_EQ(lines, 5);
    EXPECT_EQ(text.IndexAt({1000, -1000}), count);
}

TEST_F(TextTest, FindsAndColorsLinks) {
    Text& text = Add({200, 20});
    text.SetText(Markup("go <link=\"http://a\">here</link> or <link=\"http://b\">there</link>"));
    // Points a little into the letter behind the caret. In "go here or there" index 4 lies in the
    // first link and 12 in the second; -1 means no link.
    const auto at = [&](std::size_t i) { return text.LinkAt(text.CaretPosition(i).place + Vec2{1, 5}); };
    EXPECT_EQ(at(0), -1);
    EXPECT_EQ(at(4), 0);
    EXPECT_EQ(at(12), 1);
    EXPECT_EQ(text.LinkTarget(1), "http://b");
    text.SetLinkColor(1, Color{0, 0, 1, 1});
    const auto blue = [&] {
        return std::ranges::count(text.GetMesh().Vertices(), Color{0, 0, 1, 1}, &Vertex::color) / 4;
    };
    // The five letters of "there"; the first link keeps its colour.
    EXPECT_EQ(blue(), 5);
    text.SetLinkColor(1, std::nullopt);
    EXPECT_EQ(blue(), 0);
    // Colouring a link changes the mesh but does not shape the text again.
    EXPECT_EQ(glyphs.shapedTexts, 1u);
}

TEST_F(TextTest, GlyphsAreMadeForThePixelsOfTheScreen) {
    Text& text = Add({100, 20});
    text.SetText("g");
    const auto pixels = [&](float scale) {
        const auto& corners = text.GetMesh(scale).Vertices();
        // The width of the glyph in the texture and on the screen, both in pixels. Where they
        // agree, it is drawn one to one and therefore sharp.
        return std::pair(corners[1].uv.x - corners[0].uv.x,
                         (corners[1].position.x - corners[0].position.x) * scale);
    };
    for (const float scale : {1.0f, 2.0f, 3.0f}) {
        pixels(scale), pixels(scale); // perhaps it is still growing
        const auto [texture, screen] = pixels(scale);
        EXPECT_NEAR(texture, screen, 0.01f);
    }
    EXPECT_GT(pixels(3.1f).second, pixels(3.0f).first); // stretched for now
    const auto drawn = glyphs.drawnGlyphs;
    // A text whose mesh nobody asks for is neither shaped nor drawn, and the glyphs for scale 3
    // are still there to be used.
    world.CreateRoot("another").AddComponent<Text>().SetText("unseen");
    pixels(3);
    EXPECT_EQ(glyphs.drawnGlyphs, drawn);
    EXPECT_EQ(glyphs.shapedTexts, 1u);
}

TEST_F(TextTest, IsSharpAgainOnceItRests) {
    SceneObject& canvas = world.CreateRoot("canvas");
    canvas.AddComponent<Canvas>();
    canvas.AddChild("label").AddComponent<Text>().SetText("g");
    Drawing& drawing = world.System<Drawing>();
    drawing.Picture();
    canvas.SetScale({1.2f, 1.2f, 1});
    // A scale that may still be moving is not worth new glyphs. Only the third picture at the same
    // scale draws the letter anew.
    drawing.Picture(), drawing.Picture(); // stretched
    EXPECT_EQ(glyphs.drawnGlyphs, 1u);
    drawing.Picture();
    EXPECT_EQ(glyphs.drawnGlyphs, 2u);
    const auto changes = world.Changes();
    drawing.Picture();
    // Once the letter is sharp, another picture must not change the world, or it would never come
    // to rest.
    EXPECT_EQ(world.Changes(), changes);
}

TEST_F(TextTest, ADamagedFontLeavesFramesAndOneLine) {
    const auto folder = std::filesystem::path(testing::TempDir()) / ("fonts-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    // The temporary stream is closed at the end of this statement, so the file is complete before
    // Fonts reads it.
    std::ofstream(folder / "Inter-Regular.otf") << "this is no font";
    int errors = 0;
    log::SetListener(
        [&](LogLevel, std::string_view line) { errors += line.find("Inter-Regular") != line.npos; });
    glyphs.SetFonts(std::make_shared<Fonts>(folder));
    Text& text = Add();
    text.SetText("abc");
    EXPECT_EQ(Drawn(text), 3u);
    // The listener holds a reference to errors and must be gone before that variable is.
    log::SetListener({});
    EXPECT_EQ(errors, 1);
    std::filesystem::remove_all(folder);
}

TEST_F(TextTest, IconsHaveNames) {
    Icon& icon = world.CreateRoot("icon").AddComponent<Icon>();
    icon.Object().SetSize({20, 20});
    icon.SetIcon("times");
    EXPECT_EQ(icon.GetMesh().Vertices().size(), 4u);
    Text& text = Add();
    // The two icons and the added U+FFFC make three glyphs. The plain U+FFFC comes back as U+FFFD,
    // so a typed one cannot pass for an icon, and the icons themselves leave nothing in the text.
    text.SetText(Markup("<sprite name=\"cog\"><sprite name=\"icn_chip_64x64\">") + "\uFFFC");
    EXPECT_EQ(Drawn(text), 3u);
    EXPECT_EQ(text.GetText(), "\uFFFD");
    EXPECT_THROW(icon.SetIcon("tims"), std::invalid_argument);
}

} // namespace
} // namespace pino
