#pragma once
#include "core/popups/DecisionPopup.h"
#include "ui/ButtonViews.h"

namespace pino {

class BaseContext;
class ComponentTypes;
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

// On a button that leads to it.
class LogoutButtonView : public ButtonView {
public:
    void OnInstantiate() override;
};

void MapLogout(BaseContext& context);
void RegisterLogoutTypes(ComponentTypes& types);

} // namespace pino
