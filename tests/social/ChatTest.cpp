#include <gmock/gmock.h>

#include "connection/user/LoginData.h"
#include "events/PlayerEvent.h"
#include "people/RequestedPlayer.h"
#include "people/chat/ChatModel.h"
#include "practice/House.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

// A client in the lobby, whose account may write to everybody.
struct Talker : ClientDriver {
    explicit Talker(PracticeOptions options = {}) : ClientDriver(ClientSetup{.language = "en"}, std::move(options)) {
        Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        WaitFor("Button_Quickjoin", 20);
        Shared<LoginData>().verified = true;
    }
    std::string TextOf(const std::string& name) { return WaitFor(name).Require<Text>().GetText(); }
};

TEST(ChatTest, AComputerPlayerAnswers) {
    Talker driver;
    const Player& computer = *driver.Service().House().people.Computers().front();
    driver.Dispatch(PlayerEvent::PLAYER_CLICKED, PlayerInfo::Read(computer.Info(driver.client.GetClock())));
    driver.Click("POPUP_PLAYER_INFO/Button_Chat");
    driver.Click("POPUP_CHAT/InputField_Chat");
    driver.Type("Hello <b>Anna</b>!");
    driver.Press(Key::RETURN);
    driver.Run(0.5);
    EXPECT_EQ(driver.TextOf("CHAT_ITEM_SELF/Text_Message"), "Hello <b>Anna</b>!");
    driver.WaitFor("CHAT_ITEM_OTHER", 8);
    EXPECT_EQ(driver.TextOf("CHAT_ITEM_OTHER/Text_Name"), computer.Name());
    EXPECT_EQ(driver.Shared<ChatModel>().GetUnreadPlayers(), 0);
}

} // namespace
} // namespace pino
