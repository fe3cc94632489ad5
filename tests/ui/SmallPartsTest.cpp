/*
 * Tries small view components one at a time on a bare object inside the popup container of the
 * app: timers, number labels, rows that move, links in text, pictures from the web and particle
 * effects. Each test adds the component to the object made by the fixture, lets frames run, and
 * reads the result from the scene. Many components act only in a frame, which is why a
 * driver.Run(0) stands before so many checks.
 */
#include <gtest/gtest.h>

#include "core/config/ClientSetup.h"
#include "core/links/WebService.h"
#include "core/popups/PopupFixture.h"
#include "core/views/PopupContainer.h"
#include "runtime/draw/Canvas.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "ui/BesideRow.h"
#include "ui/ImageView.h"
#include "ui/Labels.h"
#include "ui/OpenLinks.h"
#include "ui/ParticleToCanvas.h"
#include "ui/Timers.h"

namespace pino {
namespace {

struct SmallParts : PopupTest {
    SmallParts() {
        SceneObject* place = FindPopupContainer(World(), PopupContainer::APP);
        object = &place->AddChild("Part");
        object->SetRectangle(RectSettings::Stretched());
    }
    SceneObject* object;
};

// The picture fills by whole seconds: after 1.2 of 10 seconds it stands at 0.1, and the tolerance
// of 0.01 rules out 0.12.
TEST_F(SmallParts, ATimerFillsItsPictureInStepsOfASecond) {
    auto& image = object->AddComponent<Image>();
    auto& timer = object->AddComponent<TimerView>();
    timer.totalTime = 10;
    int ends = 0;
    timer.onTimeOver.AddListener(this, [&] { ++ends; });
    timer.StartTimer();
    EXPECT_EQ(image.FillAmount(), 0);
    driver.Run(1.2);
    EXPECT_NEAR(image.FillAmount(), 0.1, 0.01);
    driver.Run(4);
    EXPECT_NEAR(image.FillAmount(), 0.5, 0.03);
    timer.StopTimer();
    // With the 5.2 seconds before, this would pass the end at 10. A stopped timer must neither
    // fill further nor report an end.
    driver.Run(9);
    EXPECT_NEAR(image.FillAmount(), 0.5, 0.03);
    EXPECT_EQ(ends, 0);
    timer.StartTimer();
    driver.Run(12);
    EXPECT_EQ(image.FillAmount(), 1);
    EXPECT_EQ(ends, 1);
}

// The time left follows the clock and not the frames in which the view is active: 65 seconds less
// 5 spent hidden show as one minute when it returns.
TEST_F(SmallParts, ACountDownGoesOnWhileNobodySeesIt) {
    auto& text = object->AddChild("Text").AddComponent<Text>();
    auto& timer = object->AddComponent<CountDownTimerView>();
    driver.Run(0);
    timer.StartCountDown(65, "Too late");
    driver.Run(0);
    EXPECT_EQ(text.GetText(), "00:00:01:05");
    object->SetActive(false);
    driver.Run(5);
    object->SetActive(true);
    driver.Run(0);
    EXPECT_EQ(text.GetText(), "00:00:01:00");
    // Five seconds have passed since the first start, so 10 leaves 5. The 7 seconds run below
    // therefore reach the end text.
    timer.StartCountDown(10, "Too late"); // counts from the first start
    EXPECT_NEAR(timer.GetRemainingTime(), 5, 0.1);
    driver.Run(7);
    EXPECT_EQ(text.GetText(), "Too late");
}

// The label is given its number once. After a change of language the next frame has to write it
// again with the other separator, without a new call to SetLabelNumber.
TEST_F(SmallParts, NumbersFollowTheLanguage) {
    auto& text = object->AddChild("Text_Chips").AddComponent<Text>();
    SetLabelNumber(*object, "Text_Chips", 20000);
    auto& localisation = World().System<Localisation>();
    for (const auto& [language, shown] : {std::pair("de", "20.000"), {"en", "20,000"}}) {
        localisation.SetLanguage(language);
        driver.Run(0);
        EXPECT_EQ(text.GetText(), shown);
    }
}

// On a wide phone screen the row moves into the headline and the line named in hides disappears.
// On a tall one everything has to return to its old place.
TEST_F(SmallParts, ARowJoinsAnotherOnAPhoneThatLies) {
    SceneObject& headline = object->AddChild("Beside_Headline");
    object->AddChild("Above");
    SceneObject& tabs = object->AddChild("Tabs");
    tabs.AddComponent<BesideRow>().hides = "Between";
    SceneObject& line = object->AddChild("Between");
    SceneObject& buttons = object->AddChild("Buttons");
    buttons.AddComponent<BesideRow>();
    object->AddChild("Below");
    auto& screen = World().System<Screen>();
    screen.SetMobile(true);
    // The second turn shows that the way back left nothing behind that would spoil the next move.
    for (int turns = 0; turns < 2; ++turns) {
        screen.SetSize({844, 390});
        driver.Run(0);
        EXPECT_EQ(tabs.Parent(), &headline);
        EXPECT_TRUE(headline.IsActive());
        EXPECT_FALSE(line.IsActive());
        screen.SetSize({390, 844});
        driver.Run(0);
        EXPECT_EQ(tabs.Parent(), object);
        EXPECT_FALSE(headline.IsActive()) << "it takes no room";
        EXPECT_TRUE(line.IsActive());
        // The children are counted from 0 in the order they were added: Tabs is third and Buttons
        // fifth. Buttons is at 4 only if Tabs has come back in front of it.
        EXPECT_EQ(tabs.SiblingIndex(), 2);
        EXPECT_EQ(buttons.SiblingIndex(), 4);
    }
}

TEST_F(SmallParts, LinksLightUpAndOpen) {
    std::vector<std::string> opened;
    World().System<WebService>().onOpen = [&](const std::string& url) { opened.push_back(url); };
    object->SetRectangle({.sizeDelta = {300, 18}});
    auto& text = object->AddComponent<Text>();
    text.SetText(Markup("Read <link=\"https://example.org/a\">aaaa</link> or <link=\"https://example.org/b\">bbbb</link>."));
    auto& links = object->AddComponent<OpenLinks>();
    driver.Run(0.1);
    // Finds the screen point of a character, counted in the text without its tags: 6 lies in
    // "aaaa", 11 in "or" and 14 in "bbbb". The height is a share of the line, so a negative one
    // lies below it.
    const auto at = [&](std::size_t character, float height = 0.5f) {
        const Text::Caret caret = text.CaretPosition(character);
        return object->ToWorld().Point(caret.place + Vec2{2, caret.height * height}).XY();
    };
    for (const bool isMobile : {false, true}) {
        World().System<Screen>().SetMobile(isMobile);
        driver.Run(0.1);
        driver.ClickAt(at(6));
        EXPECT_TRUE(links.IsLinkHighlighted());
        driver.ClickAt(at(14)); // from one straight to the other
        driver.ClickAt(at(11)); // the words between them
        EXPECT_FALSE(links.IsLinkHighlighted());
        EXPECT_EQ(opened, (std::vector<std::string>{"https://example.org/a", "https://example.org/b"}));
        driver.Run(1);
        // Set only for the tap below the text. A finger just beneath the second link still opens
        // it, which makes three, while the mouse misses and leaves two.
        driver.isFinger = isMobile;
        driver.ClickAt(at(14, -0.3f)); // below the text
        EXPECT_EQ(opened.size(), isMobile ? 3u : 2u);
        opened.clear();
    }

    World().System<Screen>().SetMobile(false); // a laptop that can be touched, too
    driver.isFinger = true;
    // A drag that starts on a link is no tap and opens nothing. The plain tap on the same spot
    // then opens exactly one.
    driver.Drag(at(6), at(6) + Vec2{0, 60});
    EXPECT_TRUE(opened.empty());
    driver.ClickAt(at(6));
    EXPECT_EQ(opened.size(), 1u);
}

TEST_F(SmallParts, PicturesFromTheWebTakeTheWantedSize) {
    const std::string web = driver.Shared<ClientSetup>().webAddress;
    const std::string address = web + "avatar_get.php?uid=3&size=128&isNpc=1";
    struct Case {
        Vec2 wanted, screen, size;
    };
    // A wanted size is taken as it is. Without one the picture has its own 128 by 128, but no more
    // than the screen holds: 100 high leaves 128 by 100.
    for (const Case& c : {Case{{300, 200}, {1280, 720}, {300, 200}}, Case{{}, {1280, 720}, {128, 128}},
                          Case{{}, {1280, 100}, {128, 100}}}) {
        World().System<Screen>().SetSize(c.screen);
        SceneObject& shown = object->AddChild("Picture");
        shown.SetRectangle({});
        shown.AddComponent<Image>();
        auto& view = shown.AddComponent<ImageView>();
        bool isThere = false;
        // Added before Init, so that the event cannot be missed however soon the picture comes.
        view.onImageLoaded.AddListener(this, [&] { isThere = true; });
        view.Init(address, true, c.wanted);
        EXPECT_TRUE(driver.RunUntil([&] { return isThere; }));
        EXPECT_EQ(shown.Size(), c.size);
    }

    // A row may show something else by the time its first picture comes.
    SceneObject& row = object->AddChild("Row");
    auto& image = row.AddComponent<Image>();
    auto& changing = row.AddComponent<ImageView>();
    driver.Run(0);
    for (const std::string& next : {address, std::string()}) {
        // Asks for a picture and at once for something else. The two turns use different users, so
        // the first picture of the second turn has not been asked for by the turn before.
        changing.Init(web + "avatar_get.php?uid=" + (next.empty() ? "4" : "5") + "&size=128&isNpc=1");
        changing.Init(next);
        // Read right after the second Init. The address was loaded above, so its picture has to be
        // there already, and two seconds later the late first picture must not have replaced it.
        const SpritePtr shown = image.GetSprite();
        driver.Run(2);
        EXPECT_EQ(image.GetSprite(), shown) << next;
    }

    auto& missing = object->AddChild("Missing");
    missing.AddComponent<Image>();
    auto& view = missing.AddComponent<ImageView>();
    bool hasFailed = false;
    view.onImageFailed.AddListener(this, [&] { hasFailed = true; });
    view.Init(web + "nowhere.png");
    EXPECT_TRUE(driver.RunUntil([&] { return hasFailed; }));
}

// The effect leaves its button for the particle canvas but still has to behave as a child of it:
// it follows the position, stops and starts with it, and goes when the button is destroyed.
TEST_F(SmallParts, EffectsAreLiftedAboveTheScreen) {
    object->AddComponent<UpdateView>();
    SceneObject& button = object->AddChild("Button");
    SceneObject& canvas = object->AddChild("Canvas_Particles");
    SceneObject& effect = button.AddChild("Effect");
    effect.AddComponent<ParticleToCanvas>();
    driver.Run(0);
    EXPECT_EQ(effect.Parent(), &canvas);
    // Named after its former parent, which can no longer be read from its place in the scene.
    EXPECT_EQ(effect.Name(), "Particles_Button");
    button.SetPosition({30, 40});
    driver.Run(0.1);
    EXPECT_EQ(effect.WorldPosition(), button.WorldPosition());
    button.SetActive(false);
    // Checked without a frame between, so hiding the button has to reach the effect at once. Its
    // removal after Destroy may take until the next frame.
    EXPECT_FALSE(effect.IsRunning());
    button.SetActive(true);
    EXPECT_TRUE(effect.IsRunning());
    button.Destroy();
    driver.Run(0);
    EXPECT_EQ(canvas.ChildCount(), 0u);
}

} // namespace
} // namespace pino
