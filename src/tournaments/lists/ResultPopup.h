#pragma once
#include "core/popups/BasePopupView.h"
#include "core/popups/PopupMediator.h"
#include "runtime/layout/RecyclingList.h"
#include "tournaments/commands/EnrolmentCommands.h"

namespace pino {

// How everybody has finished; TemplateId::POPUP_TOURNAMENT_RESULTS.
class TournamentResultPopupView : public BasePopupView, public IListSource {
public:
    void OnInstantiate() override;
    void Init(const TournamentDetailData& tournament, std::vector<TournamentPlayerResult> theResults);

    int CellCount() override { return int(results.size()); }
    float CellSize(int) override { return 50; }
    std::string CellTemplate(int) override;
    void FillCell(SceneObject& cell, int index) override;

private:
    std::vector<TournamentPlayerResult> results;
};

class TournamentResultPopupMediator : public PopupMediator<TournamentResultPopupView> {
public:
    void OnInstantiate() override { isFullScreen = true, hasBlocker = false; }
};

// A round that begins is more important.
class TournamentGameRulePopupView : public BaseView {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void Close() { Object().Destroy(); }
};

// The special rules of a tournament's games, explained.
class TournamentShowGameRulesCommand : public Command {
    void Execute() override;
    Inject<World> world{this};
};

} // namespace pino
