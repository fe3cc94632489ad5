#pragma once
#include "core/popups/IProgress.h"
#include "core/popups/PopupMediator.h"
#include "events/PlayerEvent.h"
#include "protocol/Value.h"
#include "wiring/Command.h"

namespace pino {

class IAnalyticsService;
class Questions;

// What somebody has done: TemplateId::POPUP_REPORT_PLAYER. In "Container_Buttons" the headline is followed by a button for
// each reason, in the order of their numbers.
class ReportPlayerPopupView : public BasePopupView {
public:
    std::string uid;
    Signal<const ReportPlayerData&> onReasonSelected;
    void OnInstantiate() override;
};

class ReportPlayerPopupMediator : public PopupMediator<ReportPlayerPopupView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void Report(const ReportPlayerData& report) { dispatcher->Dispatch(PlayerEvent::PLAYER_REPORTED, report); }
};

class ReportPlayerPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

// Thanks the player once the service has the report, or says that it has not heard of it.
class ReportPlayerCommand : public Command {
public:
    void Execute() override;

private:
    void OnAnswer();
    void GiveUp();
    std::shared_ptr<AnswerProgress> answer = std::make_shared<AnswerProgress>();
    Inject<IAnalyticsService> analytics{this};
    Inject<Questions> questions{this};
    Inject<World> world{this};
};

class PlayerReportedPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

} // namespace pino
