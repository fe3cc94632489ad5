/*
 * Fetches the player's content cards once, keeps them in the shared model and shows one as a
 * popup. Execute asks the backend only while the model is uninitialized; after that it goes
 * straight to ShowNext, which drops expired cards, loads the picture of the first one left and
 * hands over to Show. What became of a card goes out as CONTENT_CARD_CONSUMED, whose data
 * ConsumeContentCardCommand passes to the backend.
 */
#include "marketing/messages/ContentCards.h"

#include <nlohmann/json.hpp>

#include "connection/backend/TrackingRequests.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/ImageService.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/NewsService.h"
#include "events/LobbyEvent.h"
#include "wiring/BaseContext.h"

namespace pino {

ContentCard ContentCard::Read(const Json& json, double now) {
    const Json& extras = Member(json, "extras");
    // A missing "hasTimer" counts as true, and a missing priority as the largest int, which sorts
    // the card last. The server sends the time left, so 90000 makes the card end 90 seconds after
    // now.
    return {.id = ReadText(json, "id"),
            .imageUrl = ReadText(json, "imageUrl"),
            .hasTimer = Member(json, "hasTimer").is_null() || ReadBool(json, "hasTimer"),
            .action = ReadInt(extras, "action"),
            .priority = Member(extras, "priority").is_null() ? std::numeric_limits<int>::max() : ReadInt(extras, "priority"),
            .end = now + ReadNumber(extras, "expiresInMilliSeconds") / 1000};
}

void CreateContentCardPopupCommand::Execute() {
    if (model->isInitialized) return ShowNext();
    Send(ContentCardParameters{.uid = user->Uid(), .gameId = int(AppConfig::gameId)});
}

void CreateContentCardPopupCommand::OnComplete(const Json& answer) {
    if (Context().IsDestroyed()) return Fail(); // he is at a table or has logged out: the next visit asks again
    // Checked again because another command may have filled the model while this request was under
    // way; its cards would otherwise be there twice.
    if (const Json& list = Member(answer, "dataList"); list.is_array() && !model->isInitialized) {
        for (const Json& each : list)
            if (!ReadText(each, "imageUrl").empty()) model->cards.push_back(ContentCard::Read(each, world->GetClock().RealTime()));
        // Stable, so cards of equal priority keep the order of the answer.
        std::ranges::stable_sort(model->cards, {}, &ContentCard::priority);
        model->isInitialized = true;
        ShowNext();
    }
    Release();
}

void CreateContentCardPopupCommand::ShowNext() {
    auto& cards = model->cards;
    // Only the front is looked at: an expired card further back is reported once it gets there.
    // The id is read before the pop that destroys it.
    for (; !cards.empty() && cards.front().end <= world->GetClock().RealTime(); cards.pop_front())
        dispatcher->Dispatch(LobbyEvent::CONTENT_CARD_CONSUMED, ConsumedCard{cards.front().id, ConsumedCard::CLOSED});
    if (cards.empty()) return;
    // A copy, since the list may change while the picture loads.
    card = cards.front();
    images->Load(card.imageUrl, {this, &CreateContentCardPopupCommand::OnPicture});
}

void CreateContentCardPopupCommand::OnPicture(const SpritePtr& picture) {
    if (picture) return void(StartRoutine(Show()));
    // Without a picture the card leaves the list but is not reported as consumed. Each failure
    // shortens the list, so this comes to an end.
    if (TakeCard()) ShowNext(); // this one may do better after the next login
}

// Searches by id because the card may no longer be at the front, or in the list at all; false
// means that it was already gone.
bool CreateContentCardPopupCommand::TakeCard() { return std::erase_if(model->cards, [&](const ContentCard& each) { return each.id == card.id; }) > 0; }

// Not over what he reads by now. If that leads him to a table, the card waits for his next visit.
Routine CreateContentCardPopupCommand::Show() {
    co_await Seconds(0, [this] { return Context().IsDestroyed() || news->HasTime(); });
    if (Context().IsDestroyed()) co_return;
    // It is still in the list here, so ShowNext can report it as closed and go on to the next one.
    if (card.end <= world->GetClock().RealTime()) co_return ShowNext(); // over by now
    // Taken only now, after the wait, so that a card never shown stays in the model. If it has
    // gone meanwhile, no popup appears.
    if (!TakeCard()) co_return;
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.SetImage(card.imageUrl);
    popup.SetAction(PopupAction(card.action));
    popup.onConfirm.AddOnce(this, &CreateContentCardPopupCommand::OnTapped);
    popup.onDismiss.AddOnce(this, &CreateContentCardPopupCommand::OnClosed);
    // The popup gets the seconds that remain, not the time of the end.
    if (card.hasTimer)
        popup.SetTimer(card.end - world->GetClock().RealTime(),
                       world->System<Localisation>().Translate("lang/message/content_cards/action_concluded"));
}

void CreateContentCardPopupCommand::Consume(ConsumedCard::Event event) {
    dispatcher->Dispatch(LobbyEvent::CONTENT_CARD_CONSUMED, ConsumedCard{card.id, event});
}

void ConsumeContentCardCommand::Execute() {
    const auto& [id, event] = Data<ConsumedCard>();
    backend->Send(ContentCardConsumedParameters{.cardId = id, .cardEvent = event}, {}, {}, BackendErrors::QUIET);
}

} // namespace pino
