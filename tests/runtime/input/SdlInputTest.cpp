/*
 * Hands made-up SDL events to an SdlInput and checks what the Input behind it reports after a
 * frame: positions, buttons, fingers and keys. The steps build on each other, since the same
 * input, window and finger numbers serve from beginning to end, so their order matters. SDL's
 * dummy video driver makes a real screen needless.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "runtime/draw/Canvas.h"
#include "runtime/input/SdlInput.h"

namespace pino {
namespace {

TEST(SdlInput, TranslatesEvents) {
    // Has to come before the video part is started, which is when SDL chooses its driver.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0) << SDL_GetError();
    SDL_Window* window = SDL_CreateWindow("test", 0, 0, 200, 100, SDL_WINDOW_HIDDEN);
    {
        // The block ends before the window is destroyed, so the SdlInput that was given the window
        // is gone by then.
        Clock clock;
        World world(clock);
        Input& input = world.System<Input>();
        auto owned = std::make_unique<SdlInput>(input, window);
        // Kept because the ownership moves into input on the next line, while the test goes on
        // calling Handle.
        SdlInput& sdl = *owned;
        input.SetDevice(std::move(owned));
        const auto frame = [&] {
            clock.Step(0.01);
            world.RunFrame();
        };
        Uint32 milliseconds = 0;
        const auto touch = [&](Uint32 type, SDL_FingerID finger, float x, float y) {
            SDL_Event event{};
            event.type = type;
            event.tfinger.timestamp = milliseconds;
            event.tfinger.fingerId = finger;
            // SDL gives places of fingers as parts of the window, from the upper left. In 200 x
            // 100, (0.5, 0.25) is 100 from the left and 25 from the top, so 75 from below.
            event.tfinger.x = x, event.tfinger.y = y;
            EXPECT_TRUE(sdl.Handle(event));
        };
        SDL_Event move{};
        move.type = SDL_MOUSEMOTION;
        move.motion.x = 10, move.motion.y = 0;
        sdl.Handle(move);
        frame();
        // The middle of the pixel: 10 + 0.5 across, and 100 - 0 - 0.5 upwards.
        EXPECT_EQ(input.PointerPosition(), (Vec2{10.5f, 99.5f})); // from the lower left

        SDL_Event wheel{};
        wheel.type = SDL_MOUSEWHEEL;
        wheel.wheel.mouseX = 20, wheel.wheel.mouseY = 10;
        // After a change of focus the place of the pointer is unknown. The wheel event brings its
        // own, so the pointer is back without a movement.
        input.ChangeFocus(true); // the mouse lies still where it was
        sdl.Handle(wheel);
        frame();
        EXPECT_TRUE(input.HasPointer());
        EXPECT_EQ(input.PointerPosition(), (Vec2{20.5f, 89.5f}));

        touch(SDL_FINGERDOWN, 7, 0.5f, 0.25f);
        touch(SDL_FINGERDOWN, 8, 0, 0); // the second finger does not count
        // SDL also makes mouse events out of touches and marks them with this number. If they
        // counted, the pointer would jump away from the finger.
        move.motion.which = SDL_TOUCH_MOUSEID;
        sdl.Handle(move);
        frame();
        EXPECT_EQ(input.PointerPosition(), (Vec2{100, 75}));
        EXPECT_TRUE(input.IsDown(PointerButton::LEFT));
        touch(SDL_FINGERUP, 8, 0, 0);
        frame();
        EXPECT_TRUE(input.IsDown(PointerButton::LEFT));
        touch(SDL_FINGERUP, 7, 0.5f, 0.25f);
        frame();
        EXPECT_FALSE(input.HasPointer());
        touch(SDL_FINGERDOWN, 7, 0, 0); // with both thumbs
        touch(SDL_FINGERDOWN, 8, 0.5f, 0.25f);
        touch(SDL_FINGERUP, 7, 0, 0);
        frame();
        // The remaining finger takes over with a release and a new press, which come in separate
        // frames, so one frame would not be enough.
        frame();
        EXPECT_TRUE(input.IsDown(PointerButton::LEFT));
        EXPECT_EQ(input.PointerPosition(), (Vec2{100, 75}));
        touch(SDL_FINGERUP, 8, 0.5f, 0.25f);
        frame();
        EXPECT_FALSE(input.HasPointer());
        touch(SDL_FINGERDOWN, 7, 0, 0); // holds the phone
        frame();
        // The first finger has now rested for 1.5 seconds. That it trembles by 2 pixels does not
        // matter: the second finger takes over at once, though the first stays down.
        milliseconds = 1500;
        touch(SDL_FINGERMOTION, 7, 0.01f, 0);
        touch(SDL_FINGERDOWN, 8, 0.5f, 0.25f);
        frame();
        EXPECT_FALSE(input.IsDown(PointerButton::LEFT)) << "or a card that is held would jump there";
        frame();
        EXPECT_EQ(input.PointerPosition(), (Vec2{100, 75}));
        EXPECT_TRUE(input.WentDown(PointerButton::LEFT));
        // The first finger is no longer the pointer, so lifting it must not end the press of the
        // second.
        touch(SDL_FINGERUP, 7, 0, 0);
        frame();
        EXPECT_TRUE(input.IsDown(PointerButton::LEFT));
        touch(SDL_FINGERUP, 8, 0.5f, 0.25f);
        frame();
        EXPECT_FALSE(input.HasPointer());

        // The keypad depends on NumLock: with it 0 is a digit, without it 4 is the left arrow.
        // Both enter keys give RETURN, and the back key of a phone gives ESCAPE.
        const std::tuple<SDL_Keycode, int, Key> keys[] = {{SDLK_a, 0, Key::A},
                                                          {SDLK_RETURN, 0, Key::RETURN},
                                                          {SDLK_KP_ENTER, 0, Key::RETURN},
                                                          {SDLK_AC_BACK, 0, Key::ESCAPE},
                                                          {SDLK_KP_0, KMOD_NUM, Key::DIGIT_0},
                                                          {SDLK_KP_4, 0, Key::LEFT},
                                                          {SDLK_F12, 0, Key::F12},
                                                          {SDLK_DELETE, 0, Key::DELETE}};
        for (const auto& [code, modifiers, expected] : keys) {
            SDL_Event key{};
            key.type = SDL_KEYDOWN;
            key.key.keysym.sym = code;
            key.key.keysym.mod = static_cast<Uint16>(modifiers);
            sdl.Handle(key);
            frame();
            EXPECT_EQ(input.FirstKeyDown(), expected) << code;
            key.type = SDL_KEYUP;
            sdl.Handle(key);
        }
        SDL_Event paste{}; // with a Russian keyboard
        paste.type = SDL_KEYDOWN;
        // The key code is no Latin letter, so with Ctrl held the key is known by its place on the
        // keyboard.
        paste.key.keysym = {SDL_SCANCODE_V, 0x43C, KMOD_LCTRL, 0};
        sdl.Handle(paste);
        frame();
        EXPECT_EQ(input.FirstKeyDown(), Key::V);
        SDL_Event text{};
        text.type = SDL_TEXTINPUT;
        text.text.text[0] = 'm';
        sdl.Handle(text);
        EXPECT_NE(input.NextTime(), 0) << "its letter would be written";
        sdl.SetClipboard("Grüße 👍");
        EXPECT_EQ(sdl.Clipboard(), "Grüße 👍");
    }
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

} // namespace
} // namespace pino
