/*
 * Builds each template of the assets in a real world and expects not a single warning, then feeds
 * in broken ones and expects a precise complaint and no objects. What the code logs is the main
 * evidence, so both tests put a listener on the log and take it off before they end. The short
 * notation for rectangles is checked separately, by placing a child in a parent of known size.
 */
#include "runtime/templates/Templates.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

#include "app/PictureTool.h"
#include "base/AssetFiles.h"
#include "base/Log.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/RectAttribute.h"
#include "runtime/text/Localisation.h"

namespace pino {
namespace {

namespace fs = std::filesystem;

// Every file below assets/templates, as code names it.
std::vector<std::string> AllTemplates() {
    // The file a/b.xml comes out as "a/b", with forward slashes on every platform.
    std::vector<std::string> paths;
    const fs::path root = AssetPath("templates");
    for (const auto& entry : fs::recursive_directory_iterator(root))
        if (entry.path().extension() == ".xml")
            paths.push_back(fs::relative(entry.path(), root).replace_extension().generic_string());
    // A directory is listed in no particular order. Sorting makes each run go through the
    // templates alike.
    std::ranges::sort(paths);
    return paths;
}

TEST(Templates, EachOneCanBeShownInBothFlowsAndAllLanguages) {
    // Gathered and compared at the end, so that one run shows the complaints of all templates
    // rather than the first.
    std::vector<std::string> complaints;
    log::SetListener([&](LogLevel level, std::string_view text) {
        if (level >= LogLevel::WARNING) complaints.emplace_back(text);
    });
    for (const bool isMobile : {false, true}) {
        for (const char* language : {"de", "en"}) {
            // A fresh world for each combination, set up before anything is shown, so that no
            // template is built for the wrong flow or language.
            Clock clock;
            World world(clock);
            world.System<Screen>().SetMobile(isMobile);
            world.System<Screen>().SetSize(isMobile ? Vec2{390, 844} : Vec2{1280, 720});
            world.System<Localisation>().SetLanguage(language);
            for (const std::string& path : AllTemplates()) {
                // The template hangs below a parent made for it, which is why the parent is
                // destroyed further down, and at once, before the next template comes.
                SceneObject* shown = ShowTemplate(world, path);
                EXPECT_TRUE(shown) << path;
                // One frame, so that mistakes which show only while the world runs are logged too.
                clock.Step(0.02);
                world.RunFrame();
                if (shown) shown->Parent()->DestroyNow();
            }
        }
    }
    log::SetListener(nullptr);
    EXPECT_EQ(complaints, std::vector<std::string>());
}

TEST(Templates, MistakesNameFileAndLineAndYieldNothing) {
    struct Case {
        const char* content;
        const char* complaint;
    };
    // Not among the templates: another process may be showing them all.
    const fs::path file = AssetPath("broken.xml");
    std::string complaint;
    // Keeps just the latest line, so the complaint has to be the last thing logged.
    log::SetListener([&](LogLevel, std::string_view text) { complaint = text; });
    for (const Case& c : {Case{"<box>\n<txt/></box>", "broken.xml:2: unknown element <txt>"},
                          Case{"<box>\n<text colour=\"text\"/></box>", "broken.xml:2: <text> has no attribute \"colour\""},
                          Case{"<box><Nothing/></box>", "broken.xml:1: unknown component <Nothing>"},
                          Case{"<text style=\"loud\"/>", "broken.xml:1: no style \"text.loud\""},
                          Case{"<text color=\"pink\"/>", "no colour \"pink\""},
                          Case{"<text term=\"lang/nowhere\"/>", "no term \"lang/nowhere\""},
                          Case{"<image sprite=\"icons/nowhere\"/>", "picture \"icons/nowhere\" is missing"},
                          Case{"<box rect=\"left\"/>", "broken.xml:1: rect: \"left\" is no rectangle"},
                          Case{"<box>\n\n</bax>", "broken.xml:3"}}) {
        // The temporary stream closes with this statement, so the content is on disk before it is
        // read.
        std::ofstream(file) << c.content;
        Clock clock;
        World world(clock);
        // Names start from the templates folder and lack the ending, so this one leads up to the
        // file beside that folder.
        EXPECT_FALSE(world.System<Templates>().Instantiate("../broken", nullptr)) << c.content;
        EXPECT_NE(complaint.find(c.complaint), std::string::npos) << complaint;
        // Some cases expect only the reason, yet the file must be named in these as well.
        EXPECT_NE(complaint.find("broken.xml"), std::string::npos) << complaint;
        // What was built before the mistake was found must be gone again.
        EXPECT_TRUE(world.Roots().empty());
    }
    log::SetListener(nullptr);
    fs::remove(file);
}

TEST(Templates, RectanglesAreWrittenInOneLine) {
    struct Case {
        const char* text;
        Rect expected; // in a parent of 200 x 100
    };
    // y points up and margins go left, bottom, right, top. "bottom 40 10 5 20 0" is 40 high,
    // starts at 10, 5 and is 200 - 10 - 20 = 170 wide. "top-left 50 20 5 -5" ends 5 below the top,
    // so its y is 100 - 5 - 20 = 75.
    for (const Case& c : {Case{"fill", {0, 0, 200, 100}}, Case{"fill 10", {10, 10, 180, 80}},
                          Case{"fill 1 2 3 4", {1, 2, 196, 94}}, Case{"top 40", {0, 60, 200, 40}},
                          Case{"bottom 40 10 5 20 0", {10, 5, 170, 40}}, Case{"right 80 0 10 0 20", {120, 10, 80, 70}},
                          Case{"center 50 20", {75, 40, 50, 20}}, Case{"top-left 50 20 5 -5", {5, 75, 50, 20}},
                          Case{"area 0.5 0 1 1 10", {110, 10, 80, 80}}}) {
        Clock clock;
        World world(clock);
        SceneObject& parent = world.CreateRoot("parent");
        parent.SetRectangle({{0, 0}, {0, 0}, {0, 0}, {}, {200, 100}});
        SceneObject& child = parent.AddChild("child");
        child.SetRectangle(ParseRect(c.text));
        const Rect local = child.LocalRect();
        // The local rectangle counts from the child's own position. Adding that gives its lower
        // left corner in the parent, which stands at the origin.
        const Vec2 place = child.WorldPosition().XY() + local.Min();
        EXPECT_EQ((Rect{place.x, place.y, local.width, local.height}), c.expected) << c.text;
    }
    // Unknown words, missing numbers and text in place of a number are refused rather than filled
    // up with zeros.
    for (const char* wrong : {"", "middle", "fill 1 2", "top", "center 50", "fill x"})
        EXPECT_THROW(ParseRect(wrong), std::invalid_argument) << wrong;
}

} // namespace
} // namespace pino
