/*
 * Shows a long list beside 48 cards that keep flying about, which exercises cell reuse and tweens
 * together. Instantiation creates the cards at provisional places; showing the screen starts an
 * endless routine that first puts them right and then moves twelve per second. The list calls back
 * for the content of its cells.
 */
#include "devtools/scenes/ProofScreen.h"

#include <fmt/format.h>

#include "runtime/World.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprites.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/Text.h"

namespace pino::devtools {

namespace {

constexpr Vec2 cardSize{50, 80};
constexpr int cardCount = 48, flyingCount = 12;

} // namespace

void ProofScreen::OnInstantiate() {
    auto& list = *Object().GetInChildren<RecyclingList>();
    list.SetSource(*this);
    list.Reload();

    SceneObject& felt = *Object().FindDeepChild("Cards");
    auto& sprites = GetWorld().System<Sprites>();
    static constexpr const char* suits[] = {"hearts", "spades", "diamonds", "clubs"};
    static constexpr int values[] = {1, 10, 13, 12, 11, 9};
    // Twelve cards per suit, each value twice: card 15 is spades_10.
    for (int i = 0; i < cardCount; ++i) {
        SceneObject& card = felt.AddChild("Card");
        card.SetRectangle({{0, 0}, {0, 0}, {0.5f, 0.5f}, PlaceOf(i), cardSize});
        card.AddComponent<LayoutElement>().SetIgnoresLayout(true);
        card.AddComponent<Image>().SetSprite(
            sprites.Get(fmt::format("decks/french/{}_{:02}", suits[i / 12], values[i % 12 / 2])));
        cards.push_back(&card);
    }
}

Vec2 ProofScreen::PlaceOf(int card) const {
    // The first card is placed before any exists to ask for its parent, hence the assumed size.
    // With it, card 0 lands at 52.5, 317; the first row gets the largest y.
    const Vec2 area = cards.empty() ? Vec2{600, 400} : cards[0]->Parent()->Size();
    const float column = (card % 12 + 0.5f) / 12, row = (card / 12 + 0.5f) / 4;
    return {30 + (area.x - 60) * column, 44 + (area.y - 88) * (1 - row)};
}

void ProofScreen::OnShown() { StartRoutine(Fly()); }

Routine ProofScreen::Fly() {
    co_await EndOfFrame(); // the layout is known
    for (int i = 0; i < cardCount; ++i) Tweens(*cards[i]).MoveAnchored(PlaceOf(i), 0);
    for (int round = 0;; ++round) {
        for (int i = 0; i < flyingCount; ++i) {
            // Steps of 4 pick twelve different cards, and a given card flies every fourth round.
            const int card = (round * 5 + i * 4) % cardCount;
            cards[card]->MoveToFront();
            // Shorter than the one-second round, so a move ends before the next begins.
            Tweens(*cards[card]).MoveAnchored(PlaceOf((card + 17 + round) % cardCount), 0.9).With(Ease::IN_OUT_CUBIC);
            Tweens(*cards[card]).Rotate({0, 0, round % 2 ? 0.0f : 12.0f * (i % 3 - 1)}, 0.9);
        }
        co_await Seconds(1);
    }
}

void ProofScreen::FillCell(SceneObject& cell, int index) {
    static constexpr const char* names[] = {"Anna", "Bernd", "Clara", "David", "Emma", "Fritz", "Greta"};
    cell.FindDeepChild("Text_Number")->Require<Text>().SetText(std::to_string(index + 1));
    // As 5 and 7 share no factor, seven successive rows show all seven names.
    cell.FindDeepChild("Text_Name")->Require<Text>().SetText(names[index * 5 % 7]);
    cell.FindDeepChild("Text_Score")->Require<Text>().SetText(std::to_string(1500 - index / 8));
}

} // namespace pino::devtools
