#pragma once
#include "connection/preferences/CookieService.h"
#include "connection/preferences/PreferenceStore.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "events/LobbyButtonEvent.h"
#include "lobby/create/CreateTablePopup.h"
#include "lobby/tables/JoinCommands.h"
#include "wiring/Command.h"

namespace pino {

class CreateTablePopupCommand : public Command {
    void Execute() override { Library::Instantiate(TemplateId::PINO_POPUP_CREATE_TABLE, *world); }
    Inject<World> world{this};
};

// Opens the table. The popup offers only what is allowed; the server checks again.
class TableCreateCommand : public Command {
    void Execute() override {
        const auto& choice = Data<TableData>();
        if (const std::string why = FindObjection(choice); !why.empty())
            return TellPlayer(*world, IconType::POSITIVE, "lang/generic/attention", why);
        if (!cookies->GetBool(CookieType::TABLE_CREATE_NO_PREMIUM)) {
            TellPlayer(*world, IconType::POSITIVE, "lang/lobby/create_table/first_headline", "lang/lobby/create_table/first");
            cookies->SetBool(CookieType::TABLE_CREATE_NO_PREMIUM, true);
        }
        server->Send(ServerCommandTypes::GAME_LIST_ADD, WriteTableChoice(choice));
        SaveTableChoice(*preferences, choice);
    }

    std::string FindObjection(const TableData& choice) const {
        const bool isSpecial = !choice.rules.empty() || choice.privacy != GamePrivacy::PUBLIC ||
                               choice.requiredExp > 0 || choice.requiredTrust > 0;
        if (isSpecial && !user->HasPremium()) return "lang/errors/codes/ERROR_PREMIUM_REQUIRED";
        if (user->skill < choice.requiredExp) return "lang/message/misc/not_enough_experience";
        if (user->TrustInPercent() < choice.requiredTrust) return "lang/lobby/premium_tour_popup/not_enough_trust";
        return "";
    }

    Inject<CookieService> cookies{this};
    Inject<IPreferenceStore> preferences{this};
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

} // namespace pino
