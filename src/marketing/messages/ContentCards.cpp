#include "marketing/messages/ContentCards.h"

#include <nlohmann/json.hpp>

#include "connection/backend/TrackingRequests.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/MessagePopupView.h"
#include "events/LobbyEvent.h"
#include "wiring/BaseContext.h"

namespace pino {

ContentCard ContentCard::Read(const Json& json, double now) {
    const Json& extras = Member(json, "extras");
    return {.id = ReadText(json, "id"),
            .imageUrl = ReadText(json, "imageUrl"),
            .hasTimer = !json.contains("hasTimer") || ReadBool(json, "hasTimer"),
            .action = ReadInt(extras, "action"),
            .priority = extras.contains("priority") ? ReadInt(extras, "priority") : std::numeric_limits<int>::max(),
            .end = now + ReadNumber(extras, "expiresInMilliSeconds") / 1000};
}

void LoadContentCardsCommand::Execute() {
    if (!model->isInitialized) Send(ContentCardParameters{.uid = user->Uid(), .gameId = int(AppConfig::gameId)});
}

void LoadContentCardsCommand::OnComplete(const Json& answer) {
    if (Context().IsDestroyed()) return Fail(); // he is at a table or has logged out: the next visit asks again
    if (const Json& list = Member(answer, "dataList"); list.is_array() && !model->isInitialized) {
        for (const Json& each : list)
            if (each.is_object()) model->cards.push_back(ContentCard::Read(each, world->GetClock().RealTime()));
        std::ranges::stable_sort(model->cards, {}, &ContentCard::priority);
        model->isInitialized = true;
    }
    Release();
}

void CreateContentCardPopupCommand::ShowNext() {
    while (!model->cards.empty()) {
        const ContentCard card = std::move(model->cards.front());
        model->cards.pop_front();
        if (card.end > world->GetClock().RealTime()) return Show(card);
        dispatcher->Dispatch(LobbyEvent::CONTENT_CARD_CONSUMED, ConsumedCard{card.id, ConsumedCard::CLOSED});
    }
}

void CreateContentCardPopupCommand::Show(const ContentCard& card) {
    if (card.imageUrl.empty()) return ShowNext();
    shown = card.id;
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.SetImage(card.imageUrl);
    popup.SetAction(PopupAction(card.action));
    popup.onConfirm.AddOnce(this, &CreateContentCardPopupCommand::OnTapped);
    popup.onDismiss.AddOnce(this, &CreateContentCardPopupCommand::OnClosed);
    popup.onUnseen.AddOnce(this, &CreateContentCardPopupCommand::ShowNext); // this one may do better after the next login
    if (card.hasTimer)
        popup.SetTimer(card.end - world->GetClock().RealTime(),
                       world->System<Localisation>().Translate("lang/message/content_cards/action_concluded"));
}

void CreateContentCardPopupCommand::Consume(ConsumedCard::Event event) {
    dispatcher->Dispatch(LobbyEvent::CONTENT_CARD_CONSUMED, ConsumedCard{shown, event});
}

void ConsumeContentCardCommand::Execute() {
    const auto& [id, event] = Data<ConsumedCard>();
    backend->Send(ContentCardConsumedParameters{.cardId = id, .cardEvent = event}, {}, {}, BackendErrors::QUIET);
}

} // namespace pino
