/*
 * Times the drawing work of the runtime up to the finished draw list. Scene builds a canvas full
 * of still pictures and a few sprites under a second root; its Frame steps the clock, runs the
 * world and returns the list. The benchmarks differ in what they move between frames: the sprites,
 * nothing, or the whole canvas. QuadsToSdl makes one frame and passes it on to HandToSdl, while
 * CardFromFile needs no scene and times the fetching of a single sprite.
 */
#include <benchmark/benchmark.h>

#include "SdlYardstick.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/SpriteRenderer.h"
#include "runtime/draw/Sprites.h"

namespace pino {
namespace {

// 12 cards that fly over 10,000 pictures that stand still.
struct Scene {
    static constexpr int rows = 100, columns = 100, flying = 12;

    Scene() {
        const SpritePtr sprite = world.System<Sprites>().Get("particles/spark");
        SceneObject& canvas = world.CreateRoot("canvas");
        canvas.AddComponent<Canvas>().SetLayer(Layer::BACKGROUND);
        for (int y = 0; y < rows; ++y) {
            SceneObject& row = canvas.AddChild("row");
            for (int x = 0; x < columns; ++x) {
                SceneObject& object = row.AddChild("picture");
                object.SetSize({10, 6});
                // Steps of 12 and 7 are wider than the size of 10 by 6, so no pictures overlap.
                // The last one stands at 99 * 12 + 20 = 1208 and 99 * 7 + 10 = 703.
                object.SetPosition({x * 12.0f + 20, y * 7.0f + 10});
                object.AddComponent<Image>().SetSprite(sprite);
            }
        }
        SceneObject& table = world.CreateRoot("table");
        table.AddChild("camera").AddComponent<Camera>();
        for (int i = 0; i < flying; ++i) {
            cards.push_back(&table.AddChild("card"));
            cards.back()->AddComponent<SpriteRenderer>().SetSprite(sprite);
        }
        // The first frame is run here, so that its one-time work stays out of the timed loops.
        Frame();
    }

    void MoveCards() {
        for (int i = 0; i < flying; ++i) {
            // Adding i sets the cards one radian apart on the same path.
            const float t = static_cast<float>(clock.FrameTime()) + i;
            cards[i]->SetPosition({5 * std::sin(t), 3 * std::cos(t), std::sin(t * 3)});
            cards[i]->SetRotation({0, 0, t * 90});
        }
    }

    // All that the runtime does before the graphics card has its turn.
    const DrawList& Frame() {
        clock.Step(1 / 60.0);
        world.RunFrame();
        return world.System<Drawing>().Picture();
    }

    // Has to stand before world, which is built with it.
    Clock clock;
    World world{clock};
    std::vector<SceneObject*> cards;
};

void BusyFrame(benchmark::State& state) {
    Scene scene;
    for (auto _ : state) {
        scene.MoveCards();
        benchmark::DoNotOptimize(scene.Frame().vertices.data());
    }
    // Runs one more frame for the count, after the timing has ended.
    state.counters["draw calls"] = static_cast<double>(scene.Frame().calls.size());
}
BENCHMARK(BusyFrame)->Unit(benchmark::kMicrosecond);

void IdleFrame(benchmark::State& state) {
    Scene scene;
    for (auto _ : state) benchmark::DoNotOptimize(scene.Frame().vertices.data());
}
BENCHMARK(IdleFrame)->Unit(benchmark::kMicrosecond);

void EverythingMoves(benchmark::State& state) {
    Scene scene;
    SceneObject& canvas = *scene.world.Find("canvas");
    for (auto _ : state) {
        // Only the parent is set, yet the place of each picture beneath it depends on that.
        canvas.SetPosition({static_cast<float>(std::sin(scene.clock.FrameTime())), 0});
        benchmark::DoNotOptimize(scene.Frame().vertices.data());
    }
}
BENCHMARK(EverythingMoves)->Unit(benchmark::kMicrosecond);

void QuadsToSdl(benchmark::State& state) {
    Scene scene;
    HandToSdl(scene.Frame(), state);
}
BENCHMARK(QuadsToSdl)->Unit(benchmark::kMicrosecond);

// A card shown for the first time.
void CardFromFile(benchmark::State& state) {
    Clock clock;
    World world{clock};
    for (auto _ : state) {
        // Made anew in each pass, so that no picture kept by an earlier one can answer.
        Sprites sprites(world);
        benchmark::DoNotOptimize(sprites.ForScale(sprites.Get("decks/french/hearts_12"), 0.7f));
    }
}
BENCHMARK(CardFromFile)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace pino
