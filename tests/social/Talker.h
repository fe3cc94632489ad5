/*
 * Brings an English client past the question for a profile into the lobby and then lifts the two
 * bars to writing, an unverified account and unconfirmed terms. Tests that need a bar set it again
 * afterwards.
 */
#pragma once
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "practice/House.h"
#include "profile/Settings.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"

namespace pino {

// A client in the lobby, whose account may write to everybody.
struct Talker : ClientDriver {
    explicit Talker(PracticeOptions options = {}) : ClientDriver(ClientSetup{.language = "en"}, std::move(options)) {
        Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        WaitFor("Button_Quickjoin", 20);
        Shared<LoginData>().verified = true;
        Shared<Settings>().SetTermsConfirmed(true);
    }
    practice::People& People() { return Service().House().people; }
    // Follows the result of Find at once, so the player must be known to the service, as he is
    // after login.
    practice::Player& Me() { return *People().Find(Shared<KavrinUser>().Uid()); }
    std::shared_ptr<PlayerInfo> Info(const practice::Player& player) { return PlayerInfo::Read(player.Info(client.GetClock())); }
    void Hear(const std::string& uid, const std::string& name, const std::string& text) {
        // Comes down the player's own connection, as if the given sender had written to him
        // privately.
        Me().Send(ServerCommandTypes::PRIVATE_MESSAGE, TypedArray{uid, name, text});
    }
    std::string TextOf(const std::string& name) { return WaitFor(name).Require<Text>().GetText(); }
};

} // namespace pino
