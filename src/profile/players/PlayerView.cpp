/*
 * Shows a player's facts below any scene object, and turns clicks and a resting mouse on his
 * picture into an event or a tooltip. The player is read from the AvatarView at the moment of the
 * click or hover, so nobody has to be told when the place changes hands. A click on the name is
 * passed on to the picture. The tooltip keeps a reference to the picture, and its mediator fills
 * it through ShowPlayerInfo again whenever another player appears there.
 */
#include "profile/players/PlayerView.h"

#include "connection/user/KavrinUser.h"
#include "core/config/ClientPlatform.h"
#include "events/PlayerEvent.h"
#include "runtime/World.h"
#include "runtime/input/Button.h"
#include "runtime/input/Input.h"
#include "runtime/text/Localisation.h"
#include "ui/AvatarView.h"
#include "ui/Labels.h"
#include "ui/players/ShowPlayer.h"
#include "ui/players/SkillRatingView.h"

namespace pino {

void ShowPlayerInfo(const SceneObject& place, const std::shared_ptr<PlayerInfo>& player, const KavrinUser& reader) {
    // Without premium a reader sees trust and platform only of himself; for others both places get
    // the term in `withheld`.
    const bool knowsAll = reader.HasPremium() || reader.IsMe(*player);
    ShowPlayer(place, player);
    place.GetInChildren<SkillRatingView>()->SetStars(player->Stars());
    const std::string withheld = "lang/lobby/profile/no_premium";
    const std::pair<const char*, std::string> facts[]{
        {"Text_Level_COUNT", std::to_string(player->level)},
        {"Text_Rounds_COUNT", place.GetWorld().System<Localisation>().GetCulture().Number(player->roundsPlayed)},
        {"Text_Trust_COUNT", knowsAll ? player->TrustInPercent() : withheld},
        {"Text_Platform_COUNT", knowsAll ? PlatformTerm(player->client) : withheld}};
    // A layout may leave out any of these four, but one that is there must have a child
    // Text_Value.
    for (const auto& [name, value] : facts)
        if (const SceneObject* fact = place.FindDeepChild(name)) SetLabelTerm(RequireChild(*fact, "Text_Value"), value);
}

void PlayerView::OnInstantiate() { Object().Require<Button>().onClick.AddListener(this, &PlayerView::OnClicked); }

// It hangs in every scene; a mediator in each of their contexts would do nothing but this.
void PlayerView::OnClicked() {
    // Without a player in the AvatarView the click leads to no event.
    if (const auto player = Object().Require<AvatarView>().Player()) dispatcher->Dispatch(PlayerEvent::PLAYER_CLICKED, player);
}

void PlayerNameView::OnInstantiate() {
    auto& button = Object().AddComponent<Button>();
    button.isNavigable = false; // his picture has the keys
    button.onClick.AddListener(this, [this] {
        if (const auto* picture = Object().Parent()->GetInChildren<AvatarView>(false)) GetWorld().System<Input>().Click(picture->Object());
    });
}

// --- The tooltip

void PlayerTooltipCreatorView::OnInstantiate() {
    TooltipCreatorView::OnInstantiate();
    Init({}, {}, TemplateId::PLAYER_TOOLTIP);
}

void PlayerTooltipCreatorView::OnPointerEnter(const PointerEvent& event) {
    const auto player = Object().Require<AvatarView>().Player();
    // Neither an empty nor a free place gets a tooltip.
    if (player && !player->IsFree()) TooltipCreatorView::OnPointerEnter(event);
}

void PlayerTooltipCreatorView::Fill(SceneObject& made) {
    // Follow reads this reference; while it is unset, its loop does not run and nothing is filled.
    made.Require<PlayerTooltipView>().place = &Object().Require<AvatarView>();
}

void PlayerTooltipMediator::OnRegister() { StartRoutine(Follow()); }

// Somebody else may take that place, or nobody.
Routine PlayerTooltipMediator::Follow() {
    std::shared_ptr<PlayerInfo> shown;
    // Compares pointers, so a new PlayerInfo for the same person counts as another. It is also
    // true once the picture is gone, which ends the wait and then the loop.
    const auto isOther = [&] { return !view->place || view->place->Player() != shown; };
    for (; view->place; co_await Seconds(0, isOther)) {
        const auto player = view->place->Player();
        if (!player || player->IsFree()) co_return Object().Destroy();
        ShowPlayerInfo(Object(), shown = player, *user);
    }
}

} // namespace pino
