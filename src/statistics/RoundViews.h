#pragma once
#include "runtime/Component.h"
#include "statistics/StatisticData.h"
#include "wiring/BaseView.h"

namespace pino {

// What was played, in the Image on the same object: the trump, or the sign of a game without one. Hidden with the
// background around it when the player left.
class PinoGameTypeIconView : public Component {
public:
    void Init(int gameType);
};

// On an avatar with a Button: a click opens the player's statistics.
class StatisticPlayerView : public BaseView {
public:
    void OnInstantiate() override;
};

// Fills what the rows of both lists have in common: date, numbers, score, cards and signs.
void ShowRound(SceneObject& row, const RoundItem& round);

void ShowCards(SceneObject& hand, const std::vector<CardFace>& cards);

} // namespace pino
