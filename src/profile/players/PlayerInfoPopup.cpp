#include "profile/players/PlayerInfoPopup.h"

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/views/PopupContainer.h"
#include "events/ChatEvent.h"
#include "events/PlayerEvent.h"
#include "events/ProfileEvent.h"
#include "profile/players/PlayerView.h"
#include "ui/AvatarView.h"
#include "ui/Labels.h"

namespace pino {

void PlayerInfoPopupCommand::Execute() {
    const auto& player = Data<std::shared_ptr<PlayerInfo>>();
    if (player->IsFree()) return;
    auto& popup = Library::Make<PlayerInfoPopupView>(TemplateId::POPUP_PLAYER_INFO, *world);
    popup.Init(player, user->HasPremium(), user->IsMe(*player));
}

void StarRatingPopupCommand::Execute() {
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetIcon(IconType::GEM);
    popup.SetHeadlineTerm("lang/lobby/profile_popup/stars_header");
    const float hundredfold = static_cast<float>(user->skill) * 100;
    popup.SetMessageTerm("lang/lobby/profile_popup/stars_description",
                         {fmt::format("{}", std::nearbyint(hundredfold) / 100.0)});
}

void PlayerInfoPopupView::Init(const std::shared_ptr<PlayerInfo>& player, bool hasPremium, bool isMe) {
    SetPopupParent(Object(), PopupContainer::APP);
    ShowPlayerInfo(Object(), player, hasPremium);
    SceneObject& clan = RequireChild(Object(), "Container_Clan");
    clan.SetActive(player->clan != nullptr);
    if (player->clan) {
        clan.GetInChildren<AvatarView>()->Init(player->clan);
        SetLabelText(clan, "Text_Clan_Name", player->clan->name);
    }
    SceneObject& question = RequireChild(Object(), "Button_Stars");
    question.SetActive(isMe);
    question.Require<Button>().onClick.AddListener(this, [this] { onStarsClicked.Dispatch(); });
    SceneObject& chat = RequireChild(Object(), "Button_Chat");
    chat.SetActive(!isMe && !player->IsBot() && !player->isReportable);
    chat.Require<Button>().onClick.AddListener(this, [=, this] {
        onChatButtonClicked.Dispatch(player);
        Object().Destroy();
    });
}

// A click on somebody else opens his popup in this one's place: that one hears events from the next frame on.
void PlayerInfoPopupMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, PlayerEvent::PLAYER_CLICKED, this, &PlayerInfoPopupMediator::Leave);
    view->onStarsClicked.UpdateListener(toAdd, this, &PlayerInfoPopupMediator::ExplainStars);
    view->onChatButtonClicked.UpdateListener(toAdd, this, &PlayerInfoPopupMediator::Chat);
}

void PlayerInfoPopupMediator::Chat(const std::shared_ptr<PlayerInfo>& player) { dispatcher->Dispatch(ChatEvent::CHAT, player); }

void PlayerInfoPopupMediator::ExplainStars() { dispatcher->Dispatch(ProfileEvent::STAR_RATING); }

} // namespace pino
