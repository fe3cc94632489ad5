#pragma once
#include "runtime/Component.h"
#include "runtime/layout/LayoutSystem.h"

namespace pino {

// The size of a dialog: as wide as it wants to be, as high as its content, and never larger than the safe area of
// its parent. A scroll area inside then takes what does not fit.
class DialogFitter : public Component, public ILayoutController {
public:
    void SetWidth(float units);
    void SetSidewaysWidth(float units); // on phones held sideways, where there is little height; 0 for the same
    void SetMargin(float units); // to the edges of the parent
    void SetFills(bool fills);   // as large as there is room, whatever it holds
    void SetPage(bool page);     // takes the whole screen of a phone

    void OnInstantiate() override;
    void FitSelf() override;

private:
    void Shift(float units); // from where it stands

    float width = 280, sidewaysWidth = 0, margin = 10;
    float home = 0, current = 0;
    bool fillsParent = false, isPage = false;
};

} // namespace pino
