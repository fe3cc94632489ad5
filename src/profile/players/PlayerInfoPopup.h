#pragma once
#include "core/popups/PopupMediator.h"
#include "events/PlayerEvent.h"
#include "people/ClanMembership.h"
#include "wiring/Command.h"

namespace pino {

class KavrinUser;
class ScreenModel;
class Toggle;

// What the user knows about somebody, and whether he can do something with him.
struct Acquaintance {
    bool isMe = false, isFriend = false, isIgnored = false;
    bool isAlone = false; // no button, as in the tutorial
    ClanMembershipPtr myClan = {}; // or none
};

// Who that is, and what one can do with him: TemplateId::POPUP_PLAYER_INFO. Opens when somebody clicks a player.
class PlayerInfoPopupView : public BasePopupView {
public:
    Signal<> onStarsClicked; // the user's own
    Signal<const std::shared_ptr<PlayerInfo>&> onChatButtonClicked, onStatisticsButtonClicked;
    Signal<bool, const std::string&> onChangeFriend, onChangeIgnore; // whether he becomes one; his uid
    Signal<const std::string&> onReportPlayer;                       // his uid
    Signal<const std::shared_ptr<ClanInfo>&> onClanButton;
    Signal<const ClanMemberRoleData&> onInvite; // into the user's clan

    void Init(const std::shared_ptr<PlayerInfo>& player, const Acquaintance& known);
    const PlayerInfo& Player() const { return *playerInfo; }
    void ShowFacts(const KavrinUser& reader);
    void ShowRelationship(bool isFriend, bool isIgnored);
    void SetMyClan(ClanMembershipPtr clan);
    void UpdateListeners(bool toAdd) override;

private:
    SceneObject& Connect(std::string_view button, const std::function<void()>& onClick);
    void ShowClan();
    void ShowButtons();
    void OnResize();

    std::shared_ptr<PlayerInfo> playerInfo;
    Acquaintance known;
    Toggle *addFriend = nullptr, *ignore = nullptr; // on while he is not
};

class PlayerInfoPopupMediator : public PopupMediator<PlayerInfoPopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void ExplainStars();
    void Chat(const std::shared_ptr<PlayerInfo>& player);
    void ShowStatistics(const std::shared_ptr<PlayerInfo>& player);
    void ChangeFriend(bool toAdd, const std::string& uid);
    void ChangeIgnore(bool toAdd, const std::string& uid);
    void Report(const std::string& uid);
    void ShowClan(const std::shared_ptr<ClanInfo>& clan);
    void Invite(const ClanMemberRoleData& invitation);
    void OnPremium();
    void OnClans();
    void OnRequestFailed(const EnumValue& request);
    void OnRelationships();
    void Change(PlayerEvent event, const std::string& player);
    Inject<KavrinUser> user{this};
    std::optional<EnumValue> change; // of a relationship, the last one here that was not refused
};

class PlayerInfoPopupCommand : public Command {
    Inject<KavrinUser> user{this};
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};

public:
    void Execute() override;
};

// The stars are few; the number behind them is exact.
class StarRatingPopupCommand : public Command {
    Inject<KavrinUser> user{this};
    Inject<World> world{this};

public:
    void Execute() override;
};

} // namespace pino
