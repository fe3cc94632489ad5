/*
 * Measures text from SetText to the finished mesh. One benchmark builds a whole world with 200
 * texts in every pass, so nothing is kept from the pass before. The other keeps one screen,
 * changes a single text per pass and asks for all meshes again; the shaping counter of Glyphs
 * tells how much work the change caused.
 */
#include <benchmark/benchmark.h>

#include "runtime/text/Glyphs.h"
#include "runtime/text/Text.h"

namespace pino {
namespace {

// A screen full of text: how long until it can be drawn, from nothing and when one of its texts changes.
struct TextScreen {
    explicit TextScreen(int count) {
        for (int i = 0; i < count; ++i) {
            SceneObject& object = world.CreateRoot("text");
            object.SetSize({200, 40});
            texts.push_back(&object.AddComponent<Text>());
            texts.back()->SetText("Player " + std::to_string(i) +
                                  " plays a round of Pinochle for 1.000 chips");
        }
    }
    void Draw() {
        for (Text* text : texts) benchmark::DoNotOptimize(text->GetMesh(2).Vertices().data());
    }
    Clock clock;
    World world{clock};
    std::vector<Text*> texts;
};

void TextNewScreen(benchmark::State& state) {
    for (auto _ : state) {
        TextScreen screen(200);
        screen.Draw();
    }
}
BENCHMARK(TextNewScreen)->Unit(benchmark::kMillisecond);

void TextOneChanges(benchmark::State& state) {
    TextScreen screen(200);
    screen.Draw();
    Glyphs& glyphs = screen.world.System<Glyphs>();
    // Taken after the first drawing, so the shaping of the 200 texts at the start is not counted.
    const auto before = glyphs.shapedTexts;
    int number = 0;
    for (auto _ : state) {
        screen.texts[0]->SetText("Your turn ends in " + std::to_string(++number % 60) + " seconds");
        screen.Draw();
    }
    // A value near 1 means that only the changed text was shaped; near 200 would mean that all
    // were.
    state.counters["shaped per frame"] = double(glyphs.shapedTexts - before) / double(state.iterations());
}
BENCHMARK(TextOneChanges)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace pino
