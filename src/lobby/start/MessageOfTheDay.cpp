/*
 * Turns the service's texts into one popup of news. Execute reads the entry for the player's
 * language, drops what does not apply to him, counts the showing in the cookies and hands the news
 * service a function that builds the popup. So the count rises when the news is handed over, not
 * when the popup appears.
 */
#include "lobby/start/MessageOfTheDay.h"

#include "base/Encoding.h"
#include "connection/preferences/CookieService.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/NewsService.h"

namespace pino {

// The position gives each part its meaning: action, message, button, link, image, id, the four
// texts in Base64. A button or link alone is not enough to show anything.
std::optional<MessageOfTheDay> MessageOfTheDay::Read(const TypedObject& texts, const std::string& language) {
    const auto* parts = texts.Find<TypedArray>(language);
    if (!parts) parts = texts.Find<TypedArray>("*");
    if (!parts) return {};
    const auto text = [&](std::size_t index) { return DecodeBase64Text(parts->Get<Utf>(index)); };
    MessageOfTheDay news{PopupAction(parts->Get<Short>(0)), text(1), text(2), text(3), text(4), parts->Get<Int>(5)};
    if (news.message.empty() && news.image.empty()) return {};
    return news;
}

void MessageOfTheDayCommand::Execute() {
    const auto news = MessageOfTheDay::Read(Data<TypedObject>(), world->System<Localisation>().Language());
    // CountsOnce writes to the cookies, so it must stay last: a premium offer that is dropped for
    // a premium player uses up none of its showings.
    if (!news || (news->action == PopupAction::PREMIUM && user->HasPremium()) || !CountsOnce(news->id)) return;
    // Each login brings it anew.
    newsService->Tell([&world = *world, news = *news] { return Show(world, news); }, "message of the day " + std::to_string(news->id));
}

// Only the latest id is remembered, so an old message that returns after another starts again at
// 0. With mostTimes at 4 the first four calls count 1 to 4 and give true, the fifth counts 5 and
// gives false.
bool MessageOfTheDayCommand::CountsOnce(int id) {
    if (id == 0) return true;
    if (cookies->GetInt(CookieType::MESSAGE_OF_THE_DAY_ID) != id) {
        cookies->SetInt(CookieType::MESSAGE_OF_THE_DAY_ID, id);
        cookies->SetInt(CookieType::MESSAGE_OF_THE_DAY_COUNT, 0);
    }
    const int count = cookies->GetInt(CookieType::MESSAGE_OF_THE_DAY_COUNT) + 1;
    cookies->SetInt(CookieType::MESSAGE_OF_THE_DAY_COUNT, count);
    return count <= mostTimes;
}

SceneObject* MessageOfTheDayCommand::Show(World& world, const MessageOfTheDay& news) {
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, world);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.SetIcon(IconType::POSITIVE);
    popup.SetHeadlineTerm("lang/generic/info");
    const MessageCode code = FindMessageCode(news.message);
    if (code != MessageCode::NONE) popup.SetMessageTerm(MessageTerm(code));
    else popup.SetMessage(news.message);
    popup.SetAction(news.action);
    if (!news.button.empty()) popup.SetButtonText(news.button);
    if (!news.link.empty()) popup.SetLink(news.link);
    if (!news.image.empty()) popup.SetImage(news.image);
    if (!news.link.empty() || !news.image.empty()) popup.SetCloseButtonActive(true);
    return &popup.Object();
}

} // namespace pino
