/*
 * Scenes are put together in code on a screen of 100 by 60 pixels and judged by the finished
 * pixels, or by the vertices, draw calls and sprites behind them. Tests change objects, components
 * or sprites and ask for the picture again, often without running a frame, since a capture takes
 * in the changes made so far. Where larger sprites are drawn in the background, frames have to run
 * until that is done. The longest test compares the picture kept from step to step with one built
 * from nothing.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "runtime/draw/Drawing.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Shape.h"
#include "runtime/draw/SpriteRenderer.h"
#include "runtime/draw/Sprites.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"

namespace pino {
namespace {

// The clock is declared before the world because members are made in that order and the world is
// given the clock. The constructor's body runs after both.
struct DrawingTest : testing::Test {
    DrawingTest() { world.System<Screen>().SetSize({100, 60}); }

    // The position is the middle of the area, counted from the parent's origin. On a canvas {40,
    // 20, 20, 20} fills pixels 40 to 59 across and 20 to 39 up; inside that object, {0, 0, 50, 50}
    // begins at its middle.
    SceneObject& Add(SceneObject& parent, Rect area) {
        SceneObject& object = parent.AddChild("object");
        object.SetSize(area.Size());
        object.SetPosition(area.Center());
        return object;
    }
    SpritePtr Plain(int width, int height, std::uint32_t color) {
        Pixels pixels(width, height);
        // The colour is read from its top byte down, with shifts of 24, 16, 8 and 0: 0xff0000ff
        // gives the bytes 255, 0, 0, 255, an opaque red.
        for (int i = 0; i < width * height * 4; ++i) pixels.data[i] = std::uint8_t(color >> (24 - i % 4 * 8));
        return world.System<Sprites>().Atlas().Add(pixels);
    }
    // Red, green and blue of the screen as it is now, from the lower left.
    std::string At(int x, int y) {
        const Pixels picture = world.System<Drawing>().Capture();
        // Rows of a picture begin at the top: with 60 rows, y = 0 reads row 59.
        const std::uint8_t* p = picture.At(x, picture.height - 1 - y);
        return fmt::format("{:02x}{:02x}{:02x}", p[0], p[1], p[2]);
    }

    Clock clock;
    World world{clock, 7};
};

// Whatever happens in a scene, the picture made of the last one equals one made afresh.
TEST_F(DrawingTest, KeepsUpWithEveryChange) {
    auto& sprites = world.System<Sprites>();
    const SpritePtr pages[] = {Plain(4, 4, 0xff0000ff), Plain(1200, 2, 0x00ff00ff)}; // the second has its own
    world.CreateRoot("table").AddComponent<Camera>();
    for (int i = 0; i < 3; ++i) world.CreateRoot("canvas").AddComponent<Canvas>();
    Random random(3);
    std::vector<Ref<SceneObject>> objects;
    for (const auto& root : world.Roots()) objects.push_back(root.get());
    // Needs a list that is not empty. The roots see to that, as they are never destroyed below.
    const auto any = [&] { return objects[random.Below(int(objects.size()))].Get(); };
    std::size_t mostVertices = 0;
    for (int step = 0; step < 3000; ++step) {
        for (int changes = random.Below(4); changes > 0; --changes) {
            // The change before may have destroyed an object, and dying ones must not be picked
            // again.
            std::erase_if(objects, [](const auto& object) { return !object || object->IsDying(); });
            SceneObject& object = *any();
            const bool isRoot = !object.Parent();
            // Roots draw only from the first three cases, so they gain children but are never
            // moved, destroyed or given a parent.
            switch (random.Below(isRoot ? 3 : 16)) {
                case 0:
                case 1:
                case 2: {
                    SceneObject& made =
                        Add(object, {float(random.Below(40)), float(random.Below(20)), 10, 10});
                    objects.push_back(&made);
                    // Of eight kinds, four are images, two are sprite renderers, one clips and one
                    // fades. Odd kinds among the first six take the sprite of the second page.
                    const int kind = random.Below(8);
                    if (kind < 4)
                        made.AddComponent<Image>().SetSprite(pages[kind % 2]);
                    else if (kind < 6)
                        made.AddComponent<SpriteRenderer>().SetSprite(pages[kind % 2]);
                    else if (kind == 6)
                        made.AddComponent<Clip>();
                    else
                        made.AddComponent<Group>().SetAlpha(0.5f);
                    break;
                }
                case 3:
                    object.SetPosition(
                        {float(random.Below(40)), float(random.Below(40)), float(random.Below(3))});
                    break;
                case 4:
                    object.SetRotation({0, 0, float(random.Below(90))});
                    break;
                case 5:
                    object.SetSize({float(random.Below(30)), 10});
                    break;
                case 6:
                case 7:
                    object.SetActive(!object.IsActive());
                    break;
                case 8:
                    object.SetSiblingIndex(random.Below(4));
                    break;
                case 9:
                    object.Destroy();
                    break;
                case 10:
                    if (Graphic* graphic = object.Get<Graphic>())
                        graphic->SetTint({random.Below(2) * 1.0f, 1, 1, 1});
                    break;
                case 11:
                    if (Group* group = object.Get<Group>()) group->SetAlpha(random.Below(3) / 2.0f);
                    break;
                case 12:
                    if (auto* picture = object.Get<SpriteRenderer>()) picture->SetOrder(random.Below(3));
                    break;
                case 13:
                    // There is a first component in any case: roots do not come here, and each
                    // object made above got one.
                    object.Components()[0]->SetEnabled(!object.Components()[0]->IsEnabled());
                    break;
                case 14: {
                    SceneObject* parent = any();
                    // A parent that is the object itself or lies below it would close a ring. The
                    // walk goes from the chosen parent up to its root and drops the move if it
                    // meets the object.
                    for (SceneObject* above = parent; above; above = above->Parent())
                        if (above == &object) parent = nullptr;
                    if (parent) object.SetParent(parent);
                    break;
                }
                case 15:
                    sprites.Atlas().Add(Pixels(3, 3));
                    break;
            }
        }
        // About half the steps ask for the picture without settling first.
        if (random.Below(2)) world.Settle();
        auto& drawing = world.System<Drawing>();
        const DrawList& kept = drawing.Picture();
        // This builder has seen no earlier step, so nothing stale can be in its list. It gets the
        // same camera and size, or the two pictures could not be compared.
        DrawListBuilder other(world);
        const DrawList& fresh = other.BuildScreen(drawing.MainCamera(), kept.size);
        // The counts must match before the bytes are compared, since memcmp reads the same length
        // from both lists.
        ASSERT_EQ(kept.vertices.size(), fresh.vertices.size()) << "step " << step;
        ASSERT_EQ(std::memcmp(kept.vertices.data(), fresh.vertices.data(), kept.vertices.size_bytes()), 0)
            << "step " << step;
        ASSERT_EQ(kept.calls.size(), fresh.calls.size());
        mostVertices = std::max(mostVertices, kept.vertices.size());
    }
    // Two empty pictures are equal, too. More than 100 vertices, over 25 plain quads, show that
    // there was something to compare.
    EXPECT_GT(mostVertices, 100u);
}

TEST_F(DrawingTest, SortsAndClipsAndFades) {
    SceneObject& table = world.CreateRoot("table");
    // The size is half the height in view: 60 / (2 * 0.3) = 100.
    table.AddComponent<Camera>().SetOrthographicSize(0.3f); // 100 pixels a unit
    // All cards lie in the middle of the screen, so pixel 50, 30 shows whichever is in front. At
    // equal depth that is the later sibling.
    auto card = [&](std::uint32_t color) -> SpriteRenderer& {
        auto& made = table.AddChild("card").AddComponent<SpriteRenderer>();
        made.SetSprite(Plain(20, 20, color));
        return made;
    };
    SpriteRenderer& red = card(0xff0000ff);
    SpriteRenderer& blue = card(0x0000ffff);
    EXPECT_EQ(At(50, 30), "0000ff");
    red.Object().SetPosition({0, 0, -1});
    EXPECT_EQ(At(50, 30), "ff0000");
    // The order outranks the depth, as red is still nearer; further down the layer outranks the
    // order.
    blue.SetOrder(1);
    EXPECT_EQ(At(50, 30), "0000ff");
    red.SetLayer(Layer::POPUP);
    EXPECT_EQ(At(50, 30), "ff0000");

    SceneObject& canvas = world.CreateRoot("canvas");
    canvas.AddComponent<Canvas>().SetLayer(Layer::FADER);
    SceneObject& window = Add(canvas, {40, 20, 20, 20});
    window.AddComponent<Clip>();
    // Counted from the window's middle at 50, 30, the shape would reach to 100, 80. The clip
    // leaves 50 to 59 across and 30 to 39 up.
    Add(window, {0, 0, 50, 50}).AddComponent<Shape>().SetColor({0, 1, 0, 1});
    EXPECT_EQ(At(59, 39), "00ff00");
    EXPECT_EQ(At(61, 39), "000000");
    canvas.AddComponent<Group>().SetAlpha(0.5f);
    EXPECT_EQ(At(55, 35), "7f8000");

    // A canvas with its own picture is not seen on the screen.
    canvas.Get<Canvas>()->SetPictureSize({60, 40});
    EXPECT_EQ(At(55, 35), "ff0000");
    const Pixels own = world.System<Drawing>().Capture(*canvas.Get<Canvas>());
    EXPECT_EQ(own.width, 60);
    // Row 5 from the top of 40 is height 34, inside the green part. The colour stays at 255 while
    // alpha is 128, so alpha is not multiplied in.
    EXPECT_EQ(own.At(55, 5)[1], 255);
    EXPECT_EQ(own.At(55, 5)[3], 128);
    EXPECT_EQ(own.At(5, 5)[3], 0);
}

// Nine stretched pieces look like the shape itself, whatever its size; a moved pivot takes the shape along.
TEST_F(DrawingTest, RoundedRectanglesHaveCrispEdges) {
    SceneObject& canvas = world.CreateRoot("canvas");
    canvas.AddComponent<Canvas>();
    // Covers pixels 20 to 59 across and 10 to 39 up; the checks look at both sides of these edges.
    SceneObject& object = Add(canvas, {20, 10, 40, 30});
    auto& shape = object.AddComponent<Shape>();
    shape.SetColor({1, 0, 0, 1});
    shape.SetRadius(10);
    const auto expectPicture = [&](const char* corner) {
        EXPECT_EQ(At(20, 25), "ff0000"); // the outermost pixels of the straight edges
        EXPECT_EQ(At(59, 25), "ff0000");
        EXPECT_EQ(At(40, 10) + At(40, 39), "ff0000ff0000");
        EXPECT_EQ(At(19, 25) + At(60, 25) + At(40, 9) + At(40, 40), "000000000000000000000000");
        // Two opposite corners in one string. With radius 10 the arc's centre is 30, 20: the
        // middle of pixel 20, 10 is 13.4 away and outside, that of pixel 24, 14 is 7.8 away and
        // inside.
        EXPECT_EQ(At(20, 10) + At(59, 39), corner);
        EXPECT_EQ(At(24, 14), "ff0000");
    };
    expectPicture("000000000000");
    RectSettings moved = object.Rectangle();
    moved.pivot = {0, 0};
    // The pivot went from the middle to the lower left corner. Taking off half of 40 by 30 keeps
    // the rectangle where it was, so the same picture is due.
    moved.anchoredPosition = moved.anchoredPosition - Vec2{20, 15};
    object.SetRectangle(moved);
    expectPicture("000000000000");
    shape.SetRadius(0);
    expectPicture("ff0000ff0000");
    shape.SetRadius(99); // at most half the height
    // Cut to 15, the radius puts the arc's centre at 35, 25. Pixel 21, 25 is 13.5 away and red,
    // pixel 22, 13 is 17 away and black.
    EXPECT_EQ(At(21, 25) + At(22, 13), "ff0000000000");

    shape.SetColor({});
    shape.SetRadius(6);
    shape.SetOutline({0, 1, 0, 1});
    // The outline grows inwards from the edge: columns 20 and 21 are green, 22 is the white
    // inside.
    shape.SetOutlineWidth(2);
    EXPECT_EQ(At(20, 25) + At(21, 25) + At(22, 25), "00ff0000ff00ffffff");
}

// Until the right size is drawn, the nearest one is shown; the others of its set follow by themselves.
TEST_F(DrawingTest, PicturesAreDrawnBesideTheFrames) {
    auto& sprites = world.System<Sprites>();
    sprites.DrawAhead();
    const auto wait = [&] {
        while (sprites.IsDrawing()) world.RunFrame();
    };
    wait();
    SceneObject& canvas = world.CreateRoot("canvas");
    canvas.AddComponent<Canvas>();
    std::vector<Image*> images;
    for (const char* name : {"decks/french/hearts_01", "decks/french/hearts_10", "decks/french/hearts_11", "decks/french/hearts_12"}) {
        images.push_back(&Add(canvas, {0, 0, 100, 150}).AddComponent<Image>());
        images.back()->SetSprite(sprites.Get(name));
    }
    // Texture coordinates count in pixels here, so the distance between the first two corners is
    // the width of the sprite that an image really shows.
    const auto widths = [&] {
        std::vector<float> all;
        for (Image* image : images) {
            const auto& corners = image->GetMesh().Vertices();
            all.push_back(corners[1].uv.x - corners[0].uv.x);
        }
        return all;
    };
    const auto first = widths();
    EXPECT_GE(first[0], 100); // some are drawn at once
    EXPECT_LT(first[3], 70);
    wait();
    EXPECT_EQ(widths(), std::vector<float>(4, first[0]));
    const SpritePtr other = sprites.Get("decks/french/clubs_13");
    // No image has shown this card, yet its large size is there without waiting.
    EXPECT_GE(sprites.ForScale(other, 100 / other->size.x, images[0])->width, 100);

    // Nothing comes later into a picture that the player keeps.
    canvas.Require<Canvas>().SetPictureSize({300, 450});
    for (Image* image : images) image->Object().SetSize({300, 450});
    // No frame runs between the new size and the capture, so a sprite still waiting to be replaced
    // would be found below.
    world.System<Drawing>().Capture(canvas.Require<Canvas>());
    for (const float width : widths()) EXPECT_GE(width, 270);
}

// A size that somebody shows stays; what nobody shows goes after a while.
TEST_F(DrawingTest, LetsGoOfWhatNobodyShows) {
    auto& sprites = world.System<Sprites>();
    sprites.DrawAhead();
    // This pointer holds its sprite, while the weak ones below only watch theirs.
    const SpritePtr shown = sprites.ForScale(sprites.Get("table/light"), 1);
    const std::weak_ptr<const Sprite> unused = sprites.ForScale(sprites.Get("table/turn_ring"), 2);
    auto& text = world.CreateRoot("text").AddComponent<Text>();
    text.SetText(Markup("<sprite name=\"trophy_gold\">"));
    const auto& corners = text.GetMesh(10).Vertices();
    const SpritePtr small = sprites.Get("icons/trophy_gold");
    // The width of the quad in the text divided by the basic width is the scale that leads to the
    // sprite the text shows.
    const std::weak_ptr<const Sprite> icon = sprites.ForScale(small, (corners[1].uv.x - corners[0].uv.x) / small->size.x);
    // It must not be the basic sprite itself, which the pointer above keeps alive and which could
    // never expire.
    EXPECT_GT(icon.lock()->width, small->width);
    const auto pass = [&](double seconds) {
        clock.Step(seconds);
        world.RunFrame();
    };
    // After 20 seconds without use the sprite is still there, after 170 it is gone.
    pass(20);
    EXPECT_FALSE(unused.expired());
    pass(150);
    EXPECT_TRUE(unused.expired());
    EXPECT_FALSE(icon.expired());
    text.Object().Destroy();
    pass(10), pass(10), pass(150);
    EXPECT_TRUE(icon.expired());
    EXPECT_EQ(sprites.ForScale(sprites.Get("table/light"), 1), shown);
}

TEST_F(DrawingTest, WhatIsOutOfSightMakesNoTriangles) {
    SceneObject& canvas = world.CreateRoot("canvas");
    canvas.AddComponent<Canvas>();
    SceneObject& window = Add(canvas, {0, 0, 100, 30});
    window.AddComponent<Clip>();
    // Rows go down from the window's top, counted from its middle at height 15: i = 0 covers 20 to
    // 30, i = 2 covers 0 to 10, and i = 3 only touches the lower edge. The other 96 lie further
    // down.
    for (int i = 0; i < 100; ++i) Add(window, {-50, 15 - 10.0f * float(i + 1), 100, 10}).AddComponent<Image>().SetSprite(Plain(4, 4, 0xff0000ff));
    EXPECT_EQ(world.System<Drawing>().Picture().vertices.size(), 4u * 4); // the edge of the fourth one
}

// Pictures on several pages are drawn page by page, but look as if they lay on one.
TEST_F(DrawingTest, SavesDrawCallsWithoutMixingUpTheOrder) {
    SceneObject& canvas = world.CreateRoot("canvas");
    canvas.AddComponent<Canvas>();
    Random random(11);
    std::vector<std::pair<Image*, SpritePtr>> images;
    std::vector<std::shared_ptr<TexturePage>> copies;
    for (int i = 0; i < 60; ++i) {
        const float size = i < 40 ? 5 : 25;
        images.emplace_back(&Add(canvas, {float(random.Below(90)), float(random.Below(50)), size, size})
                                 .AddComponent<Image>(),
                            Plain(4, 4, std::uint32_t(random.Below(1 << 24)) << 8 | 0xff));
        images.back().first->SetSprite(images.back().second);
    }
    const Pixels one = world.System<Drawing>().Capture();
    EXPECT_EQ(world.System<Drawing>().Picture().calls.size(), 1u);
    // The copies look the same but count as pages of their own, so only the grouping into calls
    // may change.
    for (int i = 0; i < 3; ++i) copies.push_back(std::make_shared<TexturePage>(*images[0].second->page));
    for (auto& [image, sprite] : images) {
        auto copy = std::make_shared<Sprite>(*sprite);
        copy->page = copies[random.Below(3)];
        image->SetSprite(copy);
    }
    EXPECT_EQ(world.System<Drawing>().Capture().data, one.data);
    // Drawn strictly one after another, 60 images on three random pages would need about 40 calls.
    EXPECT_LT(world.System<Drawing>().Picture().calls.size(), 30u);
}

TEST_F(DrawingTest, DrawsSmoothlyWithoutSeams) {
    SceneObject& canvas = world.CreateRoot("canvas");
    canvas.AddComponent<Canvas>();
    // Half transparent neighbours: a pixel left out or drawn twice would show.
    SceneObject& turned = Add(canvas, {20, 20, 40, 20});
    // Turned, the edges between the tiles run across the pixels instead of along them.
    turned.SetRotation({0, 0, 30});
    auto& tiles = turned.AddComponent<Image>();
    tiles.SetSprite(Plain(7, 7, 0xffffff80));
    tiles.SetMode(ImageMode::TILED);
    const Pixels picture = world.System<Drawing>().Capture();
    // This block lies well inside the turned image. Half white over black is 128; a gap would be
    // darker, and a place drawn twice about 191.
    for (int x = 32; x < 48; ++x)
        for (int y = 26; y < 34; ++y) ASSERT_NEAR(picture.At(x, y)[0], 128, 1) << x << " " << y;

    // An edge between two pixels covers each of them in part.
    tiles.SetEnabled(false);
    // The left edge at 70.5 covers half of pixel 70, so its white comes out as 80.
    Add(canvas, {70.5f, 10, 10, 10}).AddComponent<Image>().SetSprite(Plain(10, 10, 0xffffffff));
    EXPECT_EQ(At(69, 15), "000000");
    EXPECT_EQ(At(70, 15), "808080");
    EXPECT_EQ(At(71, 15), "ffffff");
}

TEST_F(DrawingTest, FillsImages) {
    SceneObject& canvas = world.CreateRoot("canvas");
    canvas.AddComponent<Canvas>();
    SceneObject& object = Add(canvas, {0, 0, 60, 60});
    auto& image = object.AddComponent<Image>();
    image.SetSprite(Plain(30, 10, 0xffffffff));
    const auto isFilled = [&](int x, int y) { return At(x, y) == "ffffff"; };
    image.SetFillAmount(0.5f);
    EXPECT_TRUE(isFilled(28, 30) && !isFilled(32, 30));
    image.SetFillKind(FillKind::BOTTOM_TO_TOP);
    EXPECT_TRUE(isFilled(32, 28) && !isFilled(32, 32));
    image.SetFillKind(FillKind::CLOCKWISE); // the right half, then three quarters
    // The turn starts at the top: at one half the whole left side is missing, at three quarters
    // only its upper part.
    EXPECT_TRUE(isFilled(32, 50) && isFilled(32, 5) && !isFilled(28, 5));
    image.SetFillAmount(0.75f);
    EXPECT_TRUE(isFilled(28, 5) && !isFilled(28, 50));
    image.SetFillAmount(1);
    image.SetKeepsAspect(true); // 60 by 20 in the middle
    EXPECT_TRUE(isFilled(30, 22) && !isFilled(30, 18) && !isFilled(30, 42));
    image.SetKeepsAspect(false);

    Pixels framed(6, 6); // a white frame of one pixel around nothing
    for (int i = 0; i < 36; ++i)
        if (i / 6 % 5 == 0 || i % 6 % 5 == 0) std::fill_n(framed.At(i % 6, i / 6), 4, std::uint8_t(255));
    image.SetSprite(world.System<Sprites>().Atlas().Add(framed));
    image.SetMask(Plain(6, 6, 0xffffffff));
    EXPECT_TRUE(isFilled(30, 30)) << "cut out, a picture lies on white paper";
    image.SetMask(nullptr);
    // The outer two pixels now keep their size and only the middle stretches, so the frame stays
    // one pixel wide. Without a border, 6 pixels over 60 would make it ten wide and pixel 2 white.
    image.SetBorder({2, 2, 2, 2});
    EXPECT_TRUE(isFilled(0, 30) && isFilled(59, 30) && isFilled(30, 0) && isFilled(30, 59));
    EXPECT_EQ(At(2, 30), "000000");
}

} // namespace
} // namespace pino
