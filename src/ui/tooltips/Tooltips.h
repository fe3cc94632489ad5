#pragma once
#include "base/Signal.h"
#include "core/assets/AssetIds.h"
#include "runtime/Component.h"
#include "runtime/input/PointerEvents.h"
#include "runtime/layout/LayoutSystem.h"
#include "runtime/text/Localisation.h"

namespace pino {

// Whether the mouse has gone on since it pressed something. Else what lies under it has come there by itself, such as behind a
// popup that has closed.
bool HasMouseGoneOn(World& world);

// Explains its object while the mouse rests on it; on phones nothing happens. Buttons have it by their attribute `tooltip`:
// see docs/templates.md.
class TooltipCreatorView : public Component, public IPointerEnter, public IPointerExit {
public:
    void Init(std::string header, std::string content, TemplateId newTemplate = TemplateId::GENERIC_TOOLTIP);
    void SetHeaderTerm(Term term) { headerTerm = std::move(term.key); }
    void SetContentTerm(Term term) { contentTerm = std::move(term.key); }

    void OnInstantiate() override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent&) override { Remove(); }
    void OnHidden() override { Remove(); }
    void Refresh(); // what it explains has changed, maybe while the mouse rests there

protected:
    virtual void Fill(SceneObject& made);

private:
    void Remove();

    TemplateId tooltipTemplate = TemplateId::GENERIC_TOOLTIP;
    std::string headerTerm, contentTerm;
    Ref<SceneObject> tooltip;
};

// Tells when the mouse comes and goes, for what shows more of itself then. Never on phones.
class TooltipTriggerView : public Component, public IPointerEnter, public IPointerExit {
public:
    Signal<> onEnter, onExit;

    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent&) override { Leave(); }
    void OnHidden() override { Leave(); }

private:
    void Leave();
    bool isPointerOver = false;
};

// The root of a tooltip's template, with "Text_Header" and "Text_Content". Follows the mouse and opens towards the
// middle of the screen.
class TooltipView : public Component, public ILayoutController {
public:
    // From the mouse, in pixels, when it hangs below and to the right or left of it.
    static constexpr Vec2 leftDownOffset{13, -13}, rightDownOffset{-7, -13};

    void SetHeaderTerm(const std::string& term);
    void SetContentTerm(const std::string& term);
    void SetMostWidth(float units) { mostWidth = units; }

    void OnInstantiate() override;
    void OnFrame() override;
    void FitSelf() override;

private:
    void FollowMouse();
    Routine FadeIn();

    Vec2 offset;
    float mostWidth = 220;
};

} // namespace pino
