#pragma once
#include "core/assets/ContentService.h"
#include "wiring/Command.h"

namespace pino {

class ContextModel;
class CookieService;
class ExceptionService;
class IAnalyticsService;
class IPreferenceStore;
class LanguageMemory;
class Localisation;
class NewsService;
class ScreenModel;
class World;
struct ClientSetup;

// The steps from the start of the program to the login, each for ContextEvent::START of the application's context.

// The cameras and the pictures behind everything.
class InitCameraCommand : public Command {
public:
    void Execute() override;
};

// Waits until all that the device remembers is known.
class GetCookiesCommand : public Command {
public:
    void Execute() override;

private:
    Inject<CookieService> cookies{this};
};

// At the start: the catalogues of pictures are there before somebody needs them.
class PrepareServicesCommand : public Command {
public:
    void Execute() override { content->LoadCatalogues(); }

private:
    Inject<ContentService> content{this};
};

class InitApplicationCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IAnalyticsService> analytics{this};
    Inject<ScreenModel> screens{this};
};

// The scenes that stay for the whole run.
class LoadScenesCommand : public Command {
public:
    void Execute() override;
};

// Waits until the game and the server can be asked for.
class WaitForContextCreationCommand : public Command {
public:
    void Execute() override;

private:
    void Check();
    Inject<ContextModel> contexts{this};
};

// Nothing can be kept on this device, or what was kept is gone: before anybody collects something, he knows.
class TellAccountTroubleCommand : public Command {
public:
    void Execute() override;

private:
    Routine AwaitFullDisk();
    Inject<ClientSetup> setup{this};
    Inject<IPreferenceStore> preferences{this};
    Inject<NewsService> news{this};
    Inject<World> world{this};
};

class InitExceptionTrackingCommand : public Command {
public:
    void Execute() override;

private:
    Inject<ExceptionService> exceptions{this};
};

class InitLocalizationCommand : public Command {
public:
    void Execute() override;

private:
    Inject<LanguageMemory> memory{this};
    Inject<Localisation> localisation{this};
};

} // namespace pino
