#pragma once
#include "profile/Settings.h"
#include "wiring/Command.h"

namespace pino {

// Each login brings the settings that the service keeps. What it has not heard counts all the same: it goes out again.
class ReadSettingsCommand : public Command {
public:
    void Execute() override;

private:
    void Read(Json all);
    Inject<Settings> settings{this};
    Inject<CookieService> cookies{this};
    Inject<struct LoginData> loginData{this};
};

// The requests of the views become settings: one setter for each.
template <class T, void (Settings::*set)(T)>
class ChangeSettingCommand : public Command {
public:
    void Execute() override { ((*settings).*set)(Data<T>()); }

private:
    Inject<Settings> settings{this};
};

class ChangeSortingCommand : public Command {
public:
    void Execute() override { settings->SetSortMode(Data<bool>() ? CardSortMode::ALTERNATE_COLORS : CardSortMode::NORMAL); }

private:
    Inject<Settings> settings{this};
};

} // namespace pino
