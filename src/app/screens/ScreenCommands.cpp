#include "app/screens/ScreenCommands.h"

#include <algorithm>

#include "base/Log.h"
#include "core/files/ImageFileDialog.h"
#include "core/popups/Drafts.h"
#include "core/popups/IPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupModel.h"
#include "core/popups/TimeShown.h"
#include "core/views/PopupContainer.h"
#include "events/CompetitionEvent.h"
#include "events/LobbyEvent.h"
#include "events/ServerEvent.h"
#include "events/ShopEvent.h"
#include "lobby/screens/LobbyPages.h"
#include "runtime/SceneObject.h"
#include "runtime/input/InputField.h"
#include "ui/inputs/SearchBar.h"
#include "ui/pickers/StepperView.h"

namespace pino {

void ChangeScreenCommand::Execute() {
    const AppScreen wanted = Data<AppScreen>(), previous = screens->Screen();
    if (wanted == previous) {
        if (wanted == AppScreen::COMPETITION) dispatcher->Dispatch(CompetitionEvent::MAIN);
        return;
    }
    const bool isMissing = IsLobbyScreen(wanted) && !HasPage(*world, wanted);
    if (isMissing) return log::Warning("there is no page for {}", EnumValue(wanted).Name());
    screens->SetScreen(wanted);

    // The slot machine has a room of its own on the game server. He asks for the way back even before it has opened: later it
    // would lead him away from a table that he has asked for meanwhile.
    const bool isFromSlots = previous == AppScreen::SLOTMACHINE;
    switch (wanted) {
    case AppScreen::SHOP:
        if (isFromSlots) ReturnToLobbyRoom();
        dispatcher->Dispatch(ShopEvent::CHECK_RESTRICTION);
        break;
    case AppScreen::TUTORIAL:
        if (isFromSlots) ReturnToLobbyRoom();
        [[fallthrough]];
    case AppScreen::GAME:
    case AppScreen::TOURNAMENT:
        EndReading();
        break;
    case AppScreen::SLOTMACHINE:
        dispatcher->Dispatch(LobbyEvent::SLOTMACHINE_INIT);
        break;
    default:
        if (isFromSlots) ReturnToLobbyRoom();
    }
}

// Whoever follows a table's or tournament's call was perhaps reading something.
void ChangeScreenCommand::EndReading() {
    for (IPopup* popup : std::vector(popups->OpenPopups())) {
        const auto* message = popup->Go().Get<MessagePopupView>();
        const bool canWait = popup->isClosable || popup->Go().Get<DraftView>();
        // He may just have sent a form, and has to read what has become of it.
        const bool isAnswer = message && message->Mode() == MessagePopupMode::OKAY && !TimeShown::CanBeRead(popup->Go());
        if (canWait && !isAnswer && !(message && message->isUrgent)) popup->Go().Destroy();
    }
}

void ChangeScreenCommand::ReturnToLobbyRoom() {
    dispatcher->Dispatch(ServerEvent::ENTER_LOBBY, EnterLobbyEventData{"ChangeScreenCommand"});
}

void LeaveDialogsCommand::Execute() {
    RetainFor(Leave());
}

namespace {

// What was only searched for is soon typed again, a folder soon found, and settings are kept.
bool IsWrittenIn(const IPopup& popup) {
    const SceneObject& dialog = popup.Go();
    if (dialog.Get<ImageFileDialogView>()) return false;
    if (const auto* draft = dialog.Get<DraftView>()) return popup.isQuestion || draft->IsKept();
    return std::ranges::any_of(dialog.GetAllInChildren<InputField>(), [](const InputField* field) {
        const SceneObject& place = field->Object();
        return !field->IsEmpty() && !place.GetInParents<SearchBar>() && !place.GetInParents<StepperView>();
    });
}

} // namespace

Routine LeaveDialogsCommand::Leave() {
    co_await EndOfFrame(); // some have an end of their own for it
    popups->Close([](const IPopup& popup) {
        const SceneObject& dialog = popup.Go();
        const bool wantsAnswer = dialog.Get<MessagePopupView>() || IsWrittenIn(popup);
        return TimeShown::WasSeen(dialog) && !wantsAnswer && !IsPage(dialog) && !IsAtTable(dialog);
    });
    for (const IPopup* popup : std::vector(popups->OpenPopups()))
        if (popup->isClosable && IsPage(popup->Go()) && TimeShown::WasSeen(popup->Go())) popup->Go().Destroy();
}

} // namespace pino
