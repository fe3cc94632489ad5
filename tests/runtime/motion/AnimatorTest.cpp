/*
 * Steps a clock by hand and checks which state, values and calls an Animator arrives at, then does
 * the same for timelines, paths and picture sequences. The states are written as template nodes
 * and go through ReadAnimatorStates, so reading them is tested along with playing them. Make
 * builds the object and notes the named calls in a log, which Take hands out and empties. A change
 * of parameters counts at the next Frame, which enters the state at its time 0; only the Frame
 * after that moves it on.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprite.h"
#include "runtime/motion/AnimatedProperty.h"
#include "runtime/motion/Animator.h"
#include "runtime/motion/PathAnimation.h"
#include "runtime/motion/SpriteSequence.h"
#include "runtime/motion/Timeline.h"
#include "runtime/templates/ComponentTypes.h"
#include "runtime/templates/TemplateNode.h"

namespace pino {
namespace {

using Attributes = std::vector<std::pair<std::string, std::string>>;
TemplateNode Node(std::string tag, Attributes attributes, std::vector<TemplateNode> children = {}) {
    // All nodes bear the same place, which the test of wrong templates looks for in the messages.
    return {std::move(tag), std::move(attributes), std::move(children), "test.xml:7"};
}

struct AnimatorTest : testing::Test {
    void Frame(double seconds = 0.1) {
        // The clock goes first, so the frame already sees the new time.
        clock.Step(seconds);
        world.RunFrame();
    }
    Animator& Make(std::vector<TemplateNode> states) {
        Animator* animator = nullptr;
        // The states are set while the object is still being built, so the first one is in force
        // when Build returns. The two pointers filled in here are used by the tests afterwards.
        world.Build(nullptr, "fader", [&](SceneObject& root) {
            group = &root.AddComponent<Group>();
            star = &root.AddChild("star");
            animator = &root.AddComponent<Animator>();
            animator->SetStates(ReadAnimatorStates(Node("Animator", {}, std::move(states))));
        });
        // Connected after building: a call made before this would not be in the log.
        for (const char* name : {"Black", "Clear", "Click"})
            animator->OnCall(name, this, [this, name] { log += std::string(name) + " "; });
        return *animator;
    }
    // Leaves the log empty, so each check sees only the calls since the last one.
    std::string Take() { return std::exchange(log, {}); }

    Clock clock;
    World world{clock};
    Group* group = nullptr;
    SceneObject* star = nullptr;
    std::string log;
};

TEST_F(AnimatorTest, ParametersSwitchStates) {
    Animator& fader = Make({
        Node("state", {{"name", "Default"}, {"when", "state=0"}}, {Node("animate", {{"alpha", "0:0"}})}),
        Node("state", {{"name", "FadingIn"}, {"when", "state=1"}},
             {Node("animate", {{"alpha", "0.2:1"}}), Node("call", {{"name", "Black"}})}),
        Node("state", {{"name", "FadingOut"}, {"when", "state=4"}},
             {Node("animate", {{"alpha", "0.2:0"}}), Node("call", {{"name", "Clear"}})}),
    });
    EXPECT_EQ(fader.State(), "Default");
    EXPECT_EQ(group->Alpha(), 0); // never seen otherwise
    Frame();
    fader.SetInt("state", 4); // several in one frame: only the last counts
    fader.SetInt("state", 1);
    Frame();
    Frame();
    // The first frame entered the state, the second is at 0.1 of 0.2. The only key is at the end,
    // so the way starts from the present value: half of 0 to 1.
    EXPECT_FLOAT_EQ(group->Alpha(), 0.5f);
    EXPECT_EQ(Take(), "");
    Frame();
    EXPECT_EQ(group->Alpha(), 1);
    EXPECT_EQ(Take(), "Black ");
    fader.SetInt("state", 4);
    Frame();
    Frame();
    fader.SetInt("state", 1); // turns round where it is
    Frame();
    // Fading out had come to 0.5, and fading in takes its start from there, not from 0.
    EXPECT_FLOAT_EQ(group->Alpha(), 0.5f);
    Frame(1);
    // No Clear: the fading out was left before its end, where its call stands.
    EXPECT_EQ(Take(), "Black ");
    Frame(1);
    // A state that has ended and stays makes its call only once.
    EXPECT_EQ(Take(), "");

    // Hidden, nothing happens; shown again, it starts over from the parameters as they are now.
    fader.Object().SetActive(false);
    fader.SetInt("state", 4);
    Frame(1);
    // The parameter is set, but a hidden animator doesn't act on it.
    EXPECT_EQ(fader.State(), "FadingIn");
    fader.Object().SetActive(true);
    EXPECT_EQ(fader.State(), "FadingOut");
    Frame(1);
    EXPECT_EQ(Take(), "Clear ");
}

TEST_F(AnimatorTest, TriggersNamesAndLoops) {
    Animator& animator = Make({
        Node("state", {{"name", "Open"}, {"when", "visible !change"}}, {Node("animate", {{"alpha", "0:1"}})}),
        Node("state", {{"name", "Pulse"}, {"when", "change"}, {"next", "Glow"}},
             {Node("animate", {{"object", "star"}, {"scale", "0:1 0.1:3 0.3:1"}}),
              Node("call", {{"name", "Click"}, {"at", "0.1"}})}),
        Node("state", {{"name", "Glow"}, {"loops", "true"}, {"length", "0.4"}},
             {Node("value", {{"name", "opening"}, {"keys", "0:0 0.4:4"}}),
              Node("call", {{"name", "Click"}, {"at", "0"}})}),
    });
    float opening = -1;
    std::string ended;
    animator.OnValue("opening", this, [&](float value) { opening = value; });
    animator.onStateEnded.AddListener(this, [&](const std::string& name) { ended += name + " "; });
    // Open and Pulse lack their parameters. Glow names no condition, yet it isn't entered for want
    // of another; it follows Pulse.
    EXPECT_EQ(animator.State(), ""); // nothing fits
    // No length is given, so the last key sets it.
    EXPECT_NEAR(animator.Length("Pulse"), 0.3, 1e-6);

    animator.SetBool("visible", true);
    // Both are set before the frame: Open also fits visible but excludes change, so Pulse wins.
    animator.SetTrigger("change");
    Frame();
    EXPECT_EQ(animator.State(), "Pulse");
    Frame();
    EXPECT_FLOAT_EQ(star->Scale().x, 3);
    EXPECT_EQ(Take(), "Click ");
    animator.SetBool("other", true); // concerns nobody
    Frame();
    // At 0.2, half way from 3 at 0.1 to 1 at 0.3. Setting a parameter that no state names must not
    // start Pulse again.
    EXPECT_FLOAT_EQ(star->Scale().x, 2);
    Frame();
    EXPECT_EQ(animator.State(), "Glow");
    EXPECT_EQ(ended, "Pulse ");
    for (int i = 0; i < 9; ++i) Frame();
    // Glow is at 0.9 after nine frames and has passed its beginning at 0, 0.4 and 0.8.
    EXPECT_EQ(Take(), "Click Click Click ");
    // 0.9 is 0.1 into the third round, and the keys rise by 1 in each tenth.
    EXPECT_NEAR(opening, 1, 1e-4);

    // The second value is a share of the length: 0.15 of 0.3 seconds, a quarter of the way from 3
    // to 1. The call at 0.1 is passed over, not made up for.
    animator.Play("Pulse", 0.5);
    EXPECT_FLOAT_EQ(star->Scale().x, 2.5f);
    EXPECT_EQ(Take(), "");
}

TEST_F(AnimatorTest, CallsMayChangeEverything) {
    Animator& animator = Make({Node("state", {{"name", "A"}, {"next", "A"}},
                                    {Node("animate", {{"scale", "0.1:2"}}),
                                     Node("call", {{"name", "Play B"}}), Node("call", {{"name", "Click"}})}),
                               Node("state", {{"name", "B"}},
                                    {Node("call", {{"name", "Destroy"}, {"at", "0.1"}}),
                                     Node("call", {{"name", "Click"}, {"at", "0.1"}})})});
    // Stands before Click at the same moment. Once B plays, A's Click must not follow, nor may A
    // begin again as its own successor.
    animator.OnCall("Play B", this, [&] { animator.Play("B"); });
    animator.OnCall("Destroy", this, [&] { animator.Object().Destroy(); });
    // Doesn't keep the animator alive; it turns false when that is gone, after which the plain
    // reference must not be used.
    const Ref<Animator> ref = &animator;
    Frame();
    EXPECT_EQ(animator.State(), "B");
    Frame();
    Frame();
    EXPECT_FALSE(ref);
    EXPECT_EQ(Take(), "");
}

TEST_F(AnimatorTest, WrongTemplatesNameTheirPlace) {
    // One mistake in each: an unknown attribute, a successor that doesn't exist, an unknown
    // property, a key without a value, keys that go back in time, an unknown ease and an unknown
    // tag.
    const TemplateNode wrong[] = {
        Node("state", {{"nmae", "A"}}),
        Node("state", {{"name", "A"}, {"next", "B"}}),
        Node("state", {}, {Node("animate", {{"colour", "0:1"}})}),
        Node("state", {}, {Node("animate", {{"alpha", "0:1 x"}})}),
        Node("state", {}, {Node("animate", {{"alpha", "1:1 0:1"}})}),
        Node("state", {}, {Node("animate", {{"alpha", "0:1"}, {"ease", "cubic"}})}),
        Node("sate", {}),
    };
    for (const TemplateNode& state : wrong) {
        try {
            ReadAnimatorStates(Node("Animator", {}, {state}));
            // Reached only if nothing was thrown; the number is the index in the table.
            ADD_FAILURE() << "accepted: " << &state - wrong;
        } catch (const TemplateError& error) {
            EXPECT_THAT(error.what(), testing::HasSubstr("test.xml:7: "));
        }
    }
}

TEST_F(AnimatorTest, TimelineBlendsItsClips) {
    auto& timeline = world.CreateRoot("counter").AddComponent<Timeline>();
    // Start and length of each clip: they overlap from 0.2 to 0.4, where the weight passes from
    // the first to the second, and the end is at 0.6.
    timeline.SetClips({{0, 0.4}, {0.2, 0.4}});
    std::string seen;
    timeline.SetReceiver(this, [&](std::span<const Timeline::Input> inputs) {
        // Weight and time of each clip; a bar closes each report. At 0.3 both weigh 0.5, and at
        // 0.6 both are over and weigh nothing.
        for (const auto& input : inputs) seen += fmt::format("{:.2f}@{:.1f} ", input.weight, input.time);
        seen += "| ";
    });
    Frame();
    timeline.Play();
    for (int i = 0; i < 8; ++i) Frame();
    EXPECT_FALSE(timeline.IsPlaying());
    EXPECT_EQ(seen,
              "1.00@0.0 0.00@0.0 | 1.00@0.1 0.00@0.0 | 1.00@0.2 0.00@0.0 | 0.50@0.3 0.50@0.1 | "
              "0.00@0.4 1.00@0.2 | 0.00@0.4 1.00@0.3 | 0.00@0.4 0.00@0.4 | ");
    seen.clear();
    timeline.Play();
    timeline.Stop();
    Frame();
    // Stopped before a frame could pass, it has still shown its beginning, once.
    EXPECT_EQ(seen, "1.00@0.0 0.00@0.0 | ");
}

TEST_F(AnimatorTest, TemplatesNameTheComponents) {
    ComponentTypes types;
    RegisterMotionTypes(types);
    SceneObject& root = world.CreateRoot("root");
    auto& timeline = static_cast<Timeline&>(types.Find("Timeline")->add(root));
    const auto& readClips = types.Find("Timeline")->attributes.at("clips");
    readClips("0 1.5, 1 2", world)(timeline);
    // The second clip starts at 1 and lasts 2, which is later than the first one's end at 1.5.
    EXPECT_EQ(timeline.Duration(), 3);
    // Without the comma the four numbers aren't two clips. Reading the text already fails, before
    // a component is touched.
    EXPECT_THROW(readClips("0 1.5 1 2", world), std::invalid_argument);
    const auto* type = types.Find("Animator");
    auto& animator = static_cast<Animator&>(type->add(root));
    type->content(Node("Animator", {}, {Node("state", {{"name", "Idle"}})}))(animator);
    EXPECT_EQ(animator.State(), "Idle");
}

TEST_F(AnimatorTest, PicturesInASequenceAndWaysThroughSpots) {
    SceneObject& root = world.CreateRoot("root");
    std::vector<SceneObject*> spots;
    for (const float x : {0.0f, 100.0f, 300.0f}) {
        spots.push_back(&root.AddChild("spot"));
        spots.back()->SetPosition({x, 0});
    }
    SceneObject& object = root.AddChild("object");
    object.AddComponent<PathAnimation>().SetSpots(spots);
    const AnimatedProperty& path = *AnimatedProperty::Find("path");
    // Each stretch between two spots takes the same share, whatever its length: 0.25 is half of
    // the first, 0.75 half of the second. 0.97 already stands on the last spot and not at 288, and
    // more than 1 stays there.
    for (const auto& [position, x] : {std::pair(0.0f, 0.0f), {0.25f, 50.0f}, {0.75f, 200.0f}, {0.97f, 300.0f}, {1.4f, 300.0f}}) {
        path.set(object, position);
        EXPECT_FLOAT_EQ(object.Position().x, x) << position;
    }
    EXPECT_EQ(path.get(object), 1);

    auto& image = object.AddComponent<Image>();
    const std::vector<SpritePtr> pictures{std::make_shared<Sprite>(), std::make_shared<Sprite>()};
    object.AddComponent<SpriteSequence>().SetSprites(pictures);
    const AnimatedProperty& frame = *AnimatedProperty::Find("frame");
    // The order matters: 2 and -1 name none of the two pictures and leave the second one showing.
    // 0.9 is cut down to 0.
    for (const auto& [number, shown] : {std::pair(1.0f, 1), {2.0f, 1}, {-1.0f, 1}, {0.9f, 0}}) {
        frame.set(object, number);
        EXPECT_EQ(image.GetSprite(), pictures[std::size_t(shown)]) << number;
    }
}

} // namespace
} // namespace pino
