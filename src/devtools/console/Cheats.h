#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "core/popups/PopupView.h"
#include "lobby/start/StartPopups.h"

namespace pino {

class KavrinUser;
class World;

enum class CheatEvent {
    DATABASE,    // CheatDatabaseData
    START_POPUP, // int: which one of the list; 0 only those whose time has come
    ERROR_POPUP, // std::string: a code or name of the backend's errors
    CONTENT_CARD
};

// What can be changed of an account. The service knows these numbers.
enum class CheatDatabaseType { NONE = -1, XP, LEVEL, SKILL, CONTENT_POLICY, CHIPS, PREMIUM_TIME };

struct CheatDatabaseData {
    CheatDatabaseType type = CheatDatabaseType::NONE;
    std::string value = {}; // a number; of premium time "59m", "22h", "29d" or "0d"

    bool IsValid() const;
};

// The own account's values; closing it starts the client anew, which reads them again.
class CheatDatabasePopupView : public PopupView {
public:
    void OnInstantiate() override;
    void OnClickClose() override;
};

// Start popups, errors and cards, without waiting for their time.
class CheatPopupsPopupView : public PopupView {
public:
    void OnInstantiate() override;
};

// What support asks for.
class CheatInfoPopupView : public PopupView {
public:
    void UpdateListeners(bool toAdd) override;
    Inject<class CookieService> cookies{this};
};

void ShowLongText(World& world, const std::string& headline, const std::string& text);

// All pictures of players and clans that are loaded. It lies over everything and is no popup to the others: there may be more of
// them, and only the close button takes one away.
class AvatarAtlasPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
};

// The one of the list, and then those whose time has come.
class CheatStartPopupCommand : public CreateStartPopupCommand {
public:
    void Execute() override;
};

class CheatDatabaseCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void Tell(bool isDone);
    Inject<World> world{this};
};

class CheatErrorsCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

class CheatsContentCardCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

} // namespace pino
