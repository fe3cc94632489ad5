#pragma once
#include "statistics/PinoStatistic.h"
#include "statistics/StatisticPopup.h"

namespace pino {

// Three figures and a pie about the rounds of a page.
class PieStatisticView : public BaseStatisticView {
public:
    void SetData(const StatisticDataPtr& data) override;

protected:
    struct Figure {
        float value;
        const char* postFix = "%";
        float low = 0, high = 0; // none: no colour tells whether that is much
    };
    struct Share {
        float value;
        const char* term;
    };
    virtual std::vector<Figure> Figures(const PinoStatistic& statistic) const;
    virtual std::vector<Share> Shares(const PinoStatistic& statistic) const = 0;
};

// STATISTIC_GAMES
class PinoGamesStatisticView : public PieStatisticView {
    std::vector<Figure> Figures(const PinoStatistic& statistic) const override;
    std::vector<Share> Shares(const PinoStatistic& statistic) const override;
};
// STATISTIC_COLORS
class PinoColorsStatisticView : public PieStatisticView {
    std::vector<Share> Shares(const PinoStatistic& statistic) const override;
};
// STATISTIC_CARDS
class PinoCardStatisticView : public PieStatisticView {
    std::vector<Share> Shares(const PinoStatistic& statistic) const override;
};

} // namespace pino
