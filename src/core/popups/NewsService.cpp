#include "core/popups/NewsService.h"

#include <algorithm>

#include "base/Log.h"
#include "core/popups/LoadingPopup.h"
#include "core/popups/MessageCommands.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupModel.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "core/views/PopupContainer.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/input/InputField.h"

namespace pino {

void NewsService::Tell(Teller tell, const std::string& topic) {
    if (!topic.empty()) std::erase_if(unread, [&](const Item& item) { return item.topic == topic; });
    unread.push_back({std::move(tell), topic});
    if (!RoutineRunner::IsRunning(telling)) telling = world->Routines().Start(TellAll(this, IsInLobby()));
}

void NewsService::Tell(MessagePopupConfig message) {
    Tell([this, message = std::move(message)] { return &ShowMessage(*world, message).Object(); });
}

void NewsService::Delay(const std::function<void()>& answer) {
    const SceneObject* place = FindPopupContainer(*world, PopupContainer::APP);
    const auto open = [&] { return place ? place->Children() : std::vector<SceneObject*>(); };
    const auto before = open();
    const std::size_t waiting = unread.size();
    const bool wasDelaying = std::exchange(isDelaying, true);
    Guarded("a late answer", answer);
    isDelaying = wasDelaying;
    const std::size_t told = unread.size();
    for (SceneObject* popup : open()) {
        auto* message = popup->Get<MessagePopupView>();
        if (!message || std::ranges::count(before, popup)) continue;
        message->isError = false; // nothing fades behind one
        popup->SetActive(false);
        Tell([message = Ref(message)] { return message ? message->Tell(), &message->Object() : nullptr; });
    }
    // Why something failed comes before what is given back for it.
    std::rotate(unread.begin() + std::ptrdiff_t(std::min(waiting, told)), unread.begin() + std::ptrdiff_t(told), unread.end());
}

bool NewsService::IsInLobby() const { return screens->isLobbyReady && !rooms->isJoining; }

bool NewsService::IsWriting() const {
    const Input& input = world->System<Input>();
    if (input.IsDown(PointerButton::LEFT)) return true; // his click would be lost: the one that sends what he has written, too
    const SceneObject* used = input.Selected();
    const auto* field = used ? used->Get<InputField>() : nullptr;
    return field && field->IsInUse();
}

bool NewsService::HasTime() const { return !RoutineRunner::IsRunning(telling) && popups->IsFree(*world) && !IsWriting(); }

// Who is in the lobby hears it at once. What has waited does not come between him and other dialogs: one may lead back to the
// table.
Routine NewsService::TellAll(Ref<NewsService> self, bool isAtOnce) {
    for (; self && !self->unread.empty(); isAtOnce = false) {
        const auto mayTell = [self, isAtOnce]() mutable {
            if (!self) return true;
            isAtOnce &= self->IsInLobby();
            return self->IsInLobby() && !self->IsWriting() && (isAtOnce || !self->popups->HasDialog());
        };
        if (!isAtOnce || self->IsWriting()) co_await Seconds(0, mayTell); // the caret, which blinks, wakes the program
        if (!self || self->unread.empty()) co_return;
        Item item = std::move(self->unread.front());
        self->unread.pop_front();
        Ref<SceneObject> popup;
        Guarded("news", [&] { popup = item.tell(); });
        auto* message = popup ? popup->Get<MessagePopupView>() : nullptr;
        if (message) message->priority = std::max(message->priority, NewsPriority(*self->world));
        bool isSeen = true; // until another one covers it, which may end it, too
        co_await Seconds(0, [&] {
            if (!self || !popup || popup->IsDying()) return true;
            isSeen = popup->IsRunning();
            return !self->screens->isLobbyReady;
        });
        if (!self || (isSeen && self->screens->isLobbyReady)) continue;
        if (popup) popup->Destroy();
        self->unread.push_front(std::move(item));
    }
}

} // namespace pino
