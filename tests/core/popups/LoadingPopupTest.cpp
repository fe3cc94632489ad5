/*
 * Drives the loading popup with a fake progress whose value the tests set by hand. Load sends it
 * in a LOAD_GENERIC event and returns the same shared object, so a test can move the value later
 * and read in isStopped whether the client gave up on it. In between, frames run for chosen
 * lengths of time, and the popup, its text, its close button or a button's wheel is looked up by
 * name. Those lengths matter, since several tests check what may be seen at which moment.
 */
#include "core/popups/IProgress.h"
#include "core/popups/PopupFixture.h"
#include "core/scenes/RoomModel.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ProfileEvent.h"
#include "runtime/input/Input.h"
#include "runtime/sound/RecordingSoundDevice.h"
#include "runtime/sound/SoundPlayer.h"
#include "runtime/text/Text.h"
#include "ui/KavrinButton.h"

namespace pino {
namespace {

struct TestProgress : IProgress {
    explicit TestProgress(ProgressType aType) : type(aType) {}
    void Stop() override {
        // Set before the signal goes out, so that a listener already finds the flag true.
        isStopped = true;
        onStopped.Dispatch();
    }
    float Progress() const override { return value; }
    ProgressType Type() const override { return type; }
    ProgressType type;
    float value = 0;
    bool isStopped = false;
};

struct LoadingPopupTest : PopupTest {
    std::shared_ptr<TestProgress> Load(ProgressType type) {
        auto progress = std::make_shared<TestProgress>(type);
        // The type is spelled out so that the event carries a pointer to IProgress. A shared
        // pointer to TestProgress would be a different payload type.
        driver.Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, progress);
        driver.Run(0.1);
        return progress;
    }
    bool CanClose() { return driver.FindShown("Button_Popup_Close"); }
    bool IsOpen() { return driver.FindShown("POPUP_LOADING"); }
};

TEST_F(LoadingPopupTest, ShowsHowFarItIs) {
    const auto progress = Load(ProgressType::NORMAL);
    // Halves go to the even number: 42.5 becomes 42, 43.5 becomes 44 and 98.5 becomes 98. At 98.5
    // percent there is no close button yet, at 99 there is.
    const std::tuple<float, const char*, bool> steps[] = {
        {0.425f, "42%", false}, {0.435f, "44%", false}, {0.985f, "98%", false}, {0.99f, "99%", true}};
    for (const auto& [value, text, canClose] : steps) {
        progress->value = value;
        driver.Run(0);
        driver.Run(0);
        EXPECT_EQ(driver.WaitFor("Text_Progress").Require<Text>().GetText(), text);
        EXPECT_EQ(CanClose(), canClose) << text;
    }
    const auto next = Load(ProgressType::NORMAL); // shows no second one
    progress->value = 1;
    // Longer than the 0.2 seconds that are enough below, so it is the second progress that keeps
    // the popup open and not a lack of time.
    driver.Run(0.5);
    EXPECT_TRUE(IsOpen()) << "there is more to wait for";
    next->value = 1;
    driver.Run(0.2);
    EXPECT_FALSE(IsOpen());
}

TEST_F(LoadingPopupTest, ScreenStaysDarkBetweenAQuestionAndWhatTheAnswerBrings) {
    const auto& blocker = World().Find("Blocker")->Require<Graphic>();
    for (const double wait : {0.3, 1.0}) { // unseen, and covered
        auto& question = OpenMessage();
        driver.Run(0.5);
        const float dark = blocker.Tint().a;
        EXPECT_GT(dark, 0.4f);
        question.Object().Destroy();
        const auto progress = Load(ProgressType::NORMAL);
        // Load has already run 0.1 seconds, so the whole wait is 0.3 or 1.0.
        driver.Run(wait - 0.1);
        if (wait < 0.35) EXPECT_EQ(blocker.Tint().a, dark);
        auto& answer = OpenMessage();
        progress->value = 1;
        // Ten frames of 0.02 seconds cover the change from loading popup to answer. In each of
        // them either the popup is open or the blocker keeps over nine tenths of its darkness.
        for (int frame = 0; frame < 10; ++frame) {
            driver.Run(0.02);
            EXPECT_TRUE(IsOpen() || blocker.Tint().a > 0.9f * dark) << wait << ' ' << frame;
        }
        answer.Object().Destroy();
        driver.Run(0.5);
        EXPECT_EQ(blocker.Tint().a, 0);
    }
}

TEST_F(LoadingPopupTest, LetsThePlayerOutWhenItTakesLong) {
    auto progress = Load(ProgressType::NORMAL);
    const auto another = Load(ProgressType::FAKE);
    driver.Press(Key::ESCAPE);
    // The early Escape must not count. The close button is still missing after about 9 seconds and
    // there after about 11, and one click on it stops both progresses.
    driver.Run(9);
    EXPECT_FALSE(CanClose());
    driver.Run(2);
    driver.Click("Button_Popup_Close");
    driver.Run(0.1);
    EXPECT_TRUE(progress->isStopped && another->isStopped);
    EXPECT_FALSE(IsOpen());

    progress = Load(ProgressType::INVISIBLE);
    EXPECT_FALSE(CanClose()) << "nor is anything to be seen";
    driver.Run(0.3);
    EXPECT_TRUE(CanClose());
    EXPECT_FALSE(driver.FindShown("Text_Progress"));
    driver.Press(Key::ESCAPE);
    driver.Run(0.1);
    EXPECT_FALSE(IsOpen());
    EXPECT_FALSE(progress->isStopped) << "it goes on";

    progress = Load(ProgressType::FAKE);
    // The invisible progress was left at 0, yet the popup closes, so one that was dismissed no
    // longer holds it open.
    progress->value = 1;
    driver.Run(0.3);
    EXPECT_FALSE(IsOpen());
}

TEST_F(LoadingPopupTest, StaysBehindWithWhoeverLeaves) {
    for (const EnumValue left : {EnumValue(AppEvent::ENTERED_GAME), EnumValue(ProfileEvent::LOGOUT)}) {
        // The progress stays at 0, so only the event can have closed the popup.
        Load(ProgressType::FAKE);
        EXPECT_TRUE(IsOpen());
        driver.Dispatch(left);
        driver.Run(0.1);
        EXPECT_FALSE(IsOpen());
    }
}

TEST_F(LoadingPopupTest, CoversEachFormButNotTheCards) {
    Library::Instantiate(TemplateId::NO_ANSWER, *FindPopupContainer(World(), PopupContainer::APP));
    driver.Run(0.1);
    auto& button = driver.FindShown("Button_Again")->Require<KavrinButton>();
    const auto isReachable = [&] { return World().System<Input>().IsReachable(button.Object()); };
    auto progress = Load(ProgressType::FAKE);
    EXPECT_FALSE(isReachable());
    progress->value = 1;
    driver.WaitUntilGone("POPUP_LOADING", 1);

    driver.Shared<RoomModel>().currentRoom = RoomType::GAME; // where the time runs, only what was pressed waits
    auto device = std::make_unique<RecordingSoundDevice>();
    // Taken before the device is moved away. The move hands over the pointer and leaves the device
    // where it is, so the reference holds as long as the player keeps it.
    const auto& played = device->played;
    World().System<SoundPlayer>().SetDevice(std::move(device));
    const auto load = [&] { driver.Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, progress); };
    for (Signal<>* signal : {&button.onLinkClick, &button.onClick}) { // a mouse's press, and its click
        signal->AddOnce(this, load);
        // The same progress is sent again, and at 1 it would already count as finished. AddOnce
        // likewise has to be repeated, as it serves a single signal.
        progress->value = 0;
        driver.Click("Button_Again");
        driver.Run(0.5);
        EXPECT_TRUE(isReachable());
        EXPECT_FALSE(button.IsInteractable());
        EXPECT_TRUE(driver.FindShown("WAITING_WHEEL"));
        progress->value = 1;
        driver.Run(0.1);
        EXPECT_TRUE(button.IsInteractable());
    }
    // One sound for each of the two clicks, so neither the waiting nor the release of the button
    // adds another.
    EXPECT_EQ(std::ranges::count(played, InfoOf(Sounds::CLICK).path, &RecordingSoundDevice::Played::sound), 2);

    progress->value = 0;
    button.onClick.AddOnce(this, load);
    driver.Click("Button_Again");
    driver.Run(0.5);
    button.Object().Destroy(); // as with a card that he closes
    driver.Run(0.1);
    EXPECT_TRUE(progress->isStopped) << "what he has asked for would open over his cards";
}

} // namespace
} // namespace pino
