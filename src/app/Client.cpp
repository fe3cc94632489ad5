#include "app/Client.h"

#include "app/AppContext.h"
#include "app/Guide.h"
#include "app/ViewTypes.h"
#include "base/Log.h"
#include "connection/preferences/PreferenceStore.h"
#include "core/links/KavrinShare.h"
#include "core/text/Times.h"
#include "events/AppEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "people/AvatarService.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/Localisation.h"
#include "ui/SelectionMark.h"

namespace pino {

namespace {

// Whoever waits for a mail learns that it lies in a folder, where that is so.
void TellOfMails(Localisation& texts, const std::string& folder) {
    texts.SetValue("mail_folder", folder);
    texts.SetValue("practice_mails", Term{folder.empty() ? "" : "lang/login/forgot_password/practice_mails"});
}

} // namespace

Client::Client(ClientSetup aSetup, const ServerMaker& connect) : setup(std::move(aSetup)) {
    clock.SetNow(setup.startTime);
    visitDay = LocalDate(clock.Now());
    setup.quit = [this] { isRunning = false; };
    world = std::make_unique<World>(clock, setup.seed);
    RegisterViewTypes(world->System<Templates>().Types());
    world->System<SelectionMark>();
    world->System<KavrinShare>().folder = setup.userFolder;
    servers = connect(*world);
    setup.isTemporary |= servers->IsTemporary();
    setup.hasLostAccounts = servers->HasLostAccounts();
    auto& texts = world->System<Localisation>();
    texts.SetValue("service", setup.webAddress); // which has the legal pages, too
    TellOfMails(texts, servers->MailFolder());
}

Client::~Client() {
    if (root && root->Context()) {
        Context().dispatcher.Dispatch(AppEvent::LOST_FOCUS); // what was changed and not yet told is told now
        Guarded("the last step", [this] { servers->Step(); });
    }
    // The scenes first: they talk to the services, which in turn answer through the world's queue.
    EndScenes();
    servers = nullptr;
    world = nullptr;
}

void Client::EndScenes() {
    while (!world->Roots().empty()) world->Roots().back()->DestroyNow();
    world->Settle();
}

BaseContext& Client::Context() {
    if (!root) throw std::runtime_error("this scene has no context");
    return *root->Context();
}

IPreferenceStore* Client::Preferences() {
    return setup.openScene ? nullptr : Context().GetInstance<IPreferenceStore>().get();
}

void Client::OnReturn() {
    if (setup.openScene) return; // developers are not counted
    Context().GetInstance<IAnalyticsService>()->Track(AnalyticsEventType::LOGIN_OPEN_APP);
    // The day's reward comes with a login. Real servers would have lost him long ago.
    const auto today = LocalDate(clock.Now());
    if (std::exchange(visitDay, today) != today && Practice()) Context().dispatcher.Dispatch(AppEvent::NEW_DAY);
}

void Client::Start() {
    if (setup.openScene) {
        world->System<AvatarService>().Connect(Web(), setup.webAddress);
        const SceneObject* scene = setup.openScene(*world);
        if (!scene) throw std::runtime_error("there is no such scene");
        root = scene->Get<BaseRoot>();
        if (!root || !setup.bindConsole) return;
        setup.bindConsole(*root->Context());
        root->Context()->dispatcher.AddListener(AppEvent::RESTART, root.Get(), [this] {
            world->Queue().Post([this] {
                EndScenes();
                Start();
            });
        });
        return;
    }
    root = &world->CreateRoot("APP_SCENE").AddComponent<AppRoot>();
    StartContext<AppContext>(*root, setup, servers->Web(), servers->Game());
    root->Object().AddComponent<Guide>();
}

} // namespace pino
