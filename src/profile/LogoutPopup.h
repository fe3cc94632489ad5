#pragma once
#include "core/popups/DecisionPopup.h"

namespace pino {

class TransitionService;

// Asks before the user is logged out: TemplateId::POPUP_LOGOUT.
class ProfilPopupLogoutView : public DecisionPopupView {
public:
    void OnInstantiate() override;
};

class ProfilPopupLogoutMediator : public DecisionPopupMediator<ProfilPopupLogoutView> {
public:
    void OnInstantiate() override { isExclusive = false; }
    void OnOk() override;

private:
    void OnCovered();
    Inject<TransitionService> transition{this};
};

} // namespace pino
