#include "core/popups/PopupCommands.h"

#include <algorithm>

#include "core/links/IDeeplinkService.h"
#include "core/popups/IPopup.h"
#include "core/popups/LoadingPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/NewsService.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/PopupModel.h"
#include "core/popups/TimeShown.h"
#include "core/screens/ScreenModel.h"
#include "core/views/PopupContainer.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/input/InputField.h"
#include "ui/WaitingButton.h"

namespace pino {

namespace {

bool IsChat(const IPopup& popup) { return popup.PopupName() == TemplateId::POPUP_CHAT; }

// Where he can write he goes on later, but for a chat without a word; and most messages want an answer. What he has only just
// opened comes back after this question, but not after the next one. Help and rules would lie in front of it.
bool IsOnlyRead(const IPopup& popup, const IPopup& news) {
    const SceneObject& dialog = popup.Go();
    const auto* field = dialog.GetInChildren<InputField>();
    const bool isForm = field && !(IsChat(popup) && field->IsEmpty());
    const bool isDone = (TimeShown::WasSeen(dialog) || popup.id + 1 < news.id) && !dialog.Get<MessagePopupView>();
    return (isDone || popup.priority == PopupPriority::READING) && !IsAtTable(dialog) && !isForm;
}

} // namespace

// The table asks about the cards, and its player needs them from now on: what he was only looking at does not come back
// over them. Nor does it over the next ones, if a result covers it.
void ShowPopupCommand::LeaveWhatWasRead(IPopup& news, bool isAsked) {
    bool wasReading = false;
    model->Close([&](const IPopup& other) {
        const bool isLeft = (isAsked || !other.Go().IsRunning()) && IsOnlyRead(other, news);
        wasReading |= isLeft;
        if (isLeft && IsChat(other)) return other.Go().Destroy(), false; // its cross leads to all chats
        return isLeft;
    });
    if (wasReading) TimeShown::GiveTimeToRead(news.Go()); // his finger may be on its way to what lay there
}

// Nobody writes into what lies behind a popup. At the table he may go on chatting while he is asked about his cards.
void ShowPopupCommand::Execute() {
    IPopup& popup = *Data<IPopup*>();
    auto& input = popup.Go().GetWorld().System<Input>();
    popup.interrupted = input.Resumable();
    model->Add(popup);
    const bool isAsked = (popup.hasBlocker || popup.isQuestion) && !popup.isClosable;
    if (IsAtTable(popup.Go()) && (isAsked || popup.isFullScreen)) LeaveWhatWasRead(popup, isAsked);
    const bool isCovered = popup.hasBlocker && popup.Go().IsRunning() && !IsAtTable(popup.Go());
    if (isCovered && popup.interrupted && popup.interrupted->Get<InputField>()) input.Select(nullptr);
    dispatcher->Dispatch(PopupEvent::CHANGE);
}

// He goes on where he was, or will when those are gone that still lie over it.
void ClosedPopupCommand::Execute() {
    IPopup* popup = HasData() ? Data<IPopup*>() : nullptr;
    const auto* button = popup ? popup->Go().GetInChildren<WaitingButton>() : nullptr; // at a table nothing covers
    const auto isAwaited = [this, answer = button ? button->Awaited() : nullptr] {
        return IsAwaitingAnswer(*world) || (answer && answer->Progress() < 1);
    };
    const bool isWaiting = isAwaited() && !(popup && popup->leadsBack);
    model->Remove(popup, !isWaiting);
    dispatcher->Dispatch(PopupEvent::CHANGE);
    if (isWaiting && model->Top()) StartRoutine(ShowNextLater(isAwaited, popup ? popup->interrupted : nullptr));
    if (!popup || !popup->interrupted) return;
    if (IPopup* top = model->Top(); top && (!top->interrupted || !top->interrupted->IsRunning())) top->interrupted = popup->interrupted;
    popup->interrupted->GetWorld().System<Input>().Resume(*popup->interrupted);
}

// The form behind his "Yes" would only flash up before he reads what has become of it. When the answer seems lost it comes back.
Routine ClosedPopupCommand::ShowNextLater(std::function<bool()> isAwaited, Ref<SceneObject> interrupted) {
    co_await Until([&] { return !isAwaited(); }, 10);
    model->Remove(nullptr);
    dispatcher->Dispatch(PopupEvent::CHANGE);
    if (interrupted) world->System<Input>().Resume(*interrupted);
}

void ClosePopupCommand::Execute() {
    IPopup* top = model->Top();
    if (top && top->isClosable && !top->Go().IsDying()) top->Close();
}

// Links wait for the lobby, and with them what is to be found only there. All else that the player's own answer does
// happens at once.
bool PopupActionCommand::CanWait(PopupAction action) const {
    using enum PopupAction;
    constexpr PopupAction places[]{INVITE, TABLE_QUICKJOIN, MINISLOTS, MY_PROFILE, PREMIUM, BUY_WITH_CHIPS, SALE, CHIPS};
    return action == NONE || (std::ranges::find(places, action) != std::end(places) && !screens->isLobbyReady);
}

void PopupActionCommand::Execute() {
    using enum PopupAction;
    constexpr PopupAction pages[]{SHOW_CLAN_INVITATIONS, SHOW_CLAN_APPLICATIONS, SHOW_UPCOMING_TOURNAMENTS}; // no link leads there
    const auto& data = Data<MessagePopupActionEventData>();
    if (!data.deeplink.empty() && deeplinks && (CanWait(data.action) || deeplinks->IsFollowing()))
        deeplinks->DispatchDeeplink(data.deeplink);
    else if (!screens->isLobbyReady && std::ranges::find(pages, data.action) != std::end(pages))
        news->Tell([&events = *dispatcher, action = data.action] { return events.Dispatch(action), nullptr; });
    else
        dispatcher->Dispatch(data.action);
}

} // namespace pino
