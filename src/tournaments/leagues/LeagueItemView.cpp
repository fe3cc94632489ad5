/*
 * Writes one ranking row into its labels, and a player's rating with its trends into a panel.
 * LeagueItemView::Init takes an item that holds either a player or a clan and fills the row to
 * suit. ShowRating stands apart from the rows: it compares the old and new values of a rating and
 * picks an arrow for each.
 */
#include "core/assets/Library.h"
#include "core/text/Times.h"
#include "events/CompetitionEvent.h"
#include "runtime/draw/Image.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Text.h"
#include "tournaments/leagues/LeagueView.h"
#include "ui/Labels.h"
#include "ui/players/ShowPlayer.h"
#include "ui/players/SkillRatingView.h"

namespace pino {

using enum LeagueMode;

namespace {

// A dated item shows its period in place of a rank. The invisible break goes behind the slash;
// were there no slash, npos + 1 wraps to 0 and it would land harmlessly in front.
std::string PlaceOf(const LeagueItem& item, const Culture& culture) {
    if (!item.HasDate()) return culture.Number(item.rank);
    const auto date = LocalDate(item.date);
    std::string period = item.mode == HOF_LEAGUE || item.mode == CLAN_INTERNAL_HOF ? WriteQuarter(date, 1) : WriteMonth(date, 1);
    return period.insert(period.find('/') + 1, "\u200B"); // the year may stand below: phones have no room beside
}

// Rising, falling, unchanged: as LEAGUE_ICONS lists them.
int TrendOf(float before, float now) {
    // From 1000 to 1000.0005 counts as unchanged, since the tolerance there is 0.001. The tiny
    // floor is for two zeros: without it 0 < 0 fails and they would show as falling.
    const float small = std::max(1e-6f * std::max(std::abs(before), std::abs(now)),
                                 8 * std::numeric_limits<float>::denorm_min());
    return std::abs(now - before) < small ? 2 : before < now ? 0 : 1;
}

} // namespace

// Phones held upright have no room for larger names.
void LeagueItemView::OnRectChanged() {
    constexpr float leastWideWidth = 400, wideSize = 13;
    if (narrowSize > 0) RequireChild(Object(), "Text_Name").Require<Text>().SetFontSize(Object().Size().x < leastWideWidth ? narrowSize : wideSize);
}

void LeagueItemView::Init(const LeagueItem& item, bool isMine) {
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    RequireChild(Object(), "Image_Highlight").SetActive(isMine);
    SetLabelText(Object(), "Text_Count", PlaceOf(item, culture));
    SetLabelText(Object(), "Text_Rounds", culture.Number(item.rounds));
    const bool isAverage = item.mode == STARS || item.mode == FRIENDS;
    // The star ranking shows the player's own skill, not the score of the row.
    const double value = item.mode == STARS && item.player ? item.player->skill : item.score;
    SetLabelText(Object(), "Text_Value", culture.Number(value, isAverage ? 2 : 0));
    if (item.player) {
        ShowPlayer(Object(), item.player);
        Object().GetInChildren<SkillRatingView>()->SetStars(item.player->Stars());
    } else if (item.clan) {
        ShowClan(Object(), "Text_Name", item.clan);
        // Both colours are set, so that a row filled again for another clan does not keep the
        // accent.
        RequireChild(Object(), "Text_Name").Require<Text>().SetTint(GetWorld().System<Theme>().GetColor(isMine ? "accent" : "text"));
    }
}

void ShowRating(const SceneObject& place, const LeagueEloScoreData& rating, int decimalsOfPoints) {
    World& world = place.GetWorld();
    const Culture& culture = world.System<Localisation>().GetCulture();
    const auto icons = Library::GetSprites(DataAssetId::LEAGUE_ICONS, world);
    const auto show = [&](const char* text, const char* trend, float before, float now, int decimals) {
        SetLabelText(RequireChild(place, text), culture.Number(now, decimals));
        // TrendOf is the index here, so the sprites must keep its order, and at() throws if there
        // are fewer than it needs.
        RequireChild(place, trend).Require<Image>().SetSprite(icons.at(std::size_t(TrendOf(before, now))));
    };
    show("Text_Elo_Value", "Image_Elo_Trend", rating.oldExp, rating.newExp, 2);
    show("Text_Points_Value", "Image_Point_Trend", rating.oldScore, rating.newScore, decimalsOfPoints);
}

} // namespace pino
