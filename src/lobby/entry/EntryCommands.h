#pragma once
#include <utility>

#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/NewsService.h"
#include "core/screens/ScreenModel.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ShopEvent.h"
#include "profile/levels/LevelUp.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/Localisation.h"
#include "wiring/BaseContext.h"
#include "wiring/Command.h"

namespace pino {

// Makes the screens and what surrounds them. Whoever waits for the lobby waits for the flag that the screens set.
class CreateLobbyScreensCommand : public Command {
    void Execute() override {
        // The slot machine has a room of its own, and the table has ended the visit there.
        const AppScreen last = screens->lastLobbyScreen;
        screens->SetScreen(last == AppScreen::SLOTMACHINE ? AppScreen::MENU : last);
        Add("Canvas_Frame", config->ForFlow(TemplateId::LOBBY_MOBILE_FRAME, TemplateId::LOBBY_DESKTOP_FRAME));
        Add("Canvas_Main", config->ForFlow(TemplateId::MOBILE_SCREEN_CONTAINER, TemplateId::DESKTOP_SCREEN_CONTAINER));
        SceneObject* dialogs = Context().Root()->FindDeepChild(NameOf(PopupContainer::LOBBY));
        world->System<Templates>().Instantiate("Lobby_Templates/Gamelist/Requests_Over_Pages", dialogs);
    }
    // Without one of them the wait for the lobby ends with an error popup.
    void Add(const char* canvas, TemplateId id) {
        if (!Library::Instantiate(id, *Context().Root()->FindDeepChild(canvas)))
            throw std::runtime_error("the lobby is incomplete");
    }
    Inject<AppConfig> config{this};
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};
};

// What greets the player comes one after the other, and not over what he has opened meanwhile.
class AwaitFreeLobbyCommand : public Command {
    void Execute() override {
        Retain(Until::CONNECTION);
        RetainFor(Wait());
    }
    Routine Wait() {
        co_await Seconds(0, [this] { return Context().IsDestroyed() || (screens->isLobbyReady && news->HasTime()); });
        if (Context().IsDestroyed()) Fail(); // at a table: the rest waits for the next visit
    }
    Inject<NewsService> news{this};
    Inject<ScreenModel> screens{this};
};

// --- What has happened since the last visit

class CheckPostboxCommand : public Command {
    void Execute() override {
        for (const MessagePopupConfig& message : std::exchange(welcome->postbox, {})) {
            if (message.messageCode == MessageCode::BUY_FROM_ANOTHER_USER) {
                dispatcher->Dispatch(ShopEvent::FROM_A_FRIEND, message);
                continue;
            }
            // Whoever is new here has other things to look at.
            const bool isSale = message.action == PopupAction::SALE;
            if (login->firstAccountLogin || (isSale && login->firstGameLogin)) continue;
            news->Tell(message);
        }
    }
    Inject<WelcomeData> welcome{this};
    Inject<LoginData> login{this};
    Inject<NewsService> news{this};
};

class CheckGiftsCommand : public Command {
    void Execute() override {
        const auto [gifts, value] = std::exchange(welcome->gifts, {});
        if (gifts == 0) return;
        news->Tell({.messageTerm = gifts > 1 ? "lang/message/misc/gifts_collected" : "lang/message/misc/gift_collected",
                    .messageParams = {std::to_string(value), std::to_string(gifts)},
                    .icon = IconType::FBGIFT});
    }
    Inject<WelcomeData> welcome{this};
    Inject<NewsService> news{this};
};

// Who was led from the login to a table finds the same once he comes from there, also if the connection was lost meanwhile.
class CatchUpCommand : public Command {
    void Execute() override {
        const bool isWaiting = !welcome->postbox.empty() || welcome->gifts.gifts > 0 || welcome->dailyReward.loginRewardLevel > 0;
        if (!std::exchange(welcome->isForLater, false) || !isWaiting) return;
        welcome->HoldDailyReward(*user); // again: the game has brought the balance up to date
        dispatcher->Dispatch(ScreenEvent::SCREEN_READY);
    }
    Inject<KavrinUser> user{this};
    Inject<WelcomeData> welcome{this};
};

} // namespace pino
