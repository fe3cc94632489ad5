#pragma once
#include "core/popups/PopupMediator.h"
#include "runtime/text/Markup.h"

namespace pino {

// A headline and a long text; TemplateId::POPUP_SCROLLABLE_TEXT.
class ScrollableTextPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    void SetHeaderText(const std::string& text);
    void SetContentText(const std::string& text);
};

class ScrollableTextPopupMediator : public PopupMediator<ScrollableTextPopupView> {};

} // namespace pino
