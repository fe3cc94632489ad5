#include "core/popups/PopupFixture.h"

namespace pino {
namespace {

TEST_F(PopupTest, AnswersQuestion) {
    auto& popup = OpenMessage();
    popup.SetMode(MessagePopupMode::YES_NO);
    popup.SetLink("https://example.org/shop");
    popup.SetAction(PopupAction::CHIPS);
    std::vector<std::string> answers;
    popup.onDismiss.AddListener(this, [&] { answers.push_back("no"); });
    driver.client.Context().dispatcher.AddListener(PopupEvent::ACTION, this, [&](const Event& event) {
        answers.push_back(event.Data<MessagePopupActionEventData>().deeplink + "!");
    });
    driver.Click("POPUP_MESSAGE/Button_NO");
    driver.WaitUntilGone("POPUP_MESSAGE");
    EXPECT_EQ(answers, (std::vector<std::string>{"!", "no"}));
    EXPECT_EQ(Model().Top(), nullptr);
}

} // namespace
} // namespace pino
