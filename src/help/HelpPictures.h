#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/rules/Melds.h"
#include "runtime/Component.h"

namespace pino {

// Cards side by side in the deck that the player uses. cards="ha ht": the ace and the ten of hearts; a "-" is a card
// from behind. With `points` each shows what it is worth.
class HelpCardRendererView : public Component {
public:
    enum class Points { NONE, GERMAN, AMERICAN };
    Points points = Points::NONE;
    float cardHeight = 60;
    bool areSmall = false; // only suit and value, as in melds

    void SetCards(const std::string& names);
    void SetCards(std::vector<CardFace> newCards);
    void OnInstantiate() override;

private:
    void RenderCards();
    std::vector<CardFace> cards;
    bool isReady = false;
};

// What there is to meld, with its cards and its worth as the game counts them; hearts are trump.
class HelpMeldsView : public Component {
public:
    bool isAmerican = false;
    void OnInstantiate() override;
};

// The rules that a table may have beyond the usual ones.
class HelpSpecialRulesView : public Component {
public:
    void OnInstantiate() override;
};

// Fills the game's own addresses into a text: {mail} and {blog}.
class HelpLinks : public Component {
public:
    void OnInstantiate() override;
};

// Tells which version of the program this is.
class HelpCellGit : public Component {
public:
    void OnInstantiate() override;
};

} // namespace pino
