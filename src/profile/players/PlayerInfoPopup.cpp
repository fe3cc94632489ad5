#include "profile/players/PlayerInfoPopup.h"

#include "connection/PlayerEvent.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/ClientPlatform.h"
#include "core/context/AppContext.h"
#include "core/views/PopupContainer.h"
#include "runtime/templates/ComponentTypes.h"
#include "runtime/text/Localisation.h"
#include "ui/AvatarView.h"
#include "ui/Labels.h"
#include "ui/players/SkillRatingView.h"
#include "wiring/Command.h"

namespace pino {

class PlayerInfoPopupCommand : public Command {
    Inject<KavrinUser> user{this};
    Inject<World> world{this};

public:
    void Execute() override {
        const auto& player = Data<std::shared_ptr<PlayerInfo>>();
        if (player->IsFree()) return;
        Library::Make<PlayerInfoPopupView>(TemplateId::POPUP_PLAYER_INFO, *world).Init(player, user->HasPremium());
    }
};

void AppContext::MapPlayers() {
    commandBinder.Bind(PlayerEvent::PLAYER_CLICKED).To<PlayerInfoPopupCommand>();
    mediationBinder.Bind<PlayerInfoPopupView>().To<PlayerInfoPopupMediator>();
}

void RegisterPlayerInfoTypes(ComponentTypes& types) { types.Register<PlayerInfoPopupView>("PlayerInfoPopupView"); }

void PlayerInfoPopupView::Init(const std::shared_ptr<PlayerInfo>& player, bool hasPremium) {
    SetPopupParent(Object(), PopupContainer::APP);
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    Object().GetInChildren<AvatarView>()->Init(player);
    Object().GetInChildren<SkillRatingView>()->SetStars(player->Stars());
    SetLabelText(Object(), "Text_Name_Player", player->name);
    const auto fact = [&](const char* name) -> SceneObject& { return RequireChild(RequireChild(Object(), name), "Text_Value"); };
    SetLabelText(fact("Text_Level_COUNT"), std::to_string(player->level));
    SetLabelText(fact("Text_Rounds_COUNT"), culture.Number(player->roundsPlayed));
    const std::string withheld = "lang/lobby/profile/no_premium";
    SetLabelTerm(fact("Text_Trust_COUNT"), hasPremium ? player->TrustInPercent() : withheld);
    SetLabelTerm(fact("Text_Platform_COUNT"), hasPremium ? PlatformTerm(player->client) : withheld);
    SceneObject& clan = RequireChild(Object(), "Container_Clan");
    clan.SetActive(player->clan != nullptr);
    if (!player->clan) return;
    clan.GetInChildren<AvatarView>()->Init(player->clan);
    SetLabelText(clan, "Text_Clan_Name", player->clan->name);
}

// A click on somebody else opens his popup in this one's place: that one hears events from the next frame on.
void PlayerInfoPopupMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, PlayerEvent::PLAYER_CLICKED, this, &PlayerInfoPopupMediator::Leave);
}

} // namespace pino
