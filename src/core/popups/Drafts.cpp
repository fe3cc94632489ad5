#include "core/popups/Drafts.h"

#include "core/popups/BasePopupView.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupModel.h"
#include "runtime/SceneObject.h"
#include "runtime/input/InputField.h"

namespace pino {

using Texts = std::map<std::string, std::string>; // by the names of their fields

void DraftView::OnFirstShown() {
    if (!drafts) return; // only looked at
    const auto* kept = drafts->Find<Texts>(Object().Name());
    const Texts texts = kept ? *kept : Texts();
    for (InputField* field : Object().GetAllInChildren<InputField>()) {
        if (!field->IsInteractable()) continue;
        if (const auto text = texts.find(field->Object().Name()); text != texts.end()) {
            field->SetText(text->second);
            field->onEndEdit.Dispatch(text->second); // a stepper takes its number
        }
        (field->TakesLetters() ? field->onEdited : field->onChanged).AddListener(this, &DraftView::Keep); // buttons change numbers
    }
    if (auto* popup = Object().Get<BasePopupView>()) popup->onClose.AddListener(this, &DraftView::Forget);
    EndOlder();
}

// A page that covered the form may have led him here again. What he sends now would wait there unsent.
void DraftView::EndOlder() {
    for (const IPopup* popup : std::vector(popups->OpenPopups()))
        if (&popup->Go() != &Object() && popup->Go().Name() == Object().Name()) popup->Go().Destroy();
}

void DraftView::Keep() {
    Texts texts;
    for (const InputField* field : Object().GetAllInChildren<InputField>())
        if (!field->IsPassword()) texts[field->Object().Name()] = field->GetText();
    drafts->Keep(Object().Name(), std::move(texts));
}

bool DraftView::IsKept() const { return drafts->Find<Texts>(Object().Name()); }

void DraftView::Forget() { drafts->Forget(Object().Name()); }

void DraftView::ForgetAt(EnumValue accepted, std::function<bool(const Event&)> isMeant) {
    dispatcher->AddListener(accepted, &*drafts, [isMeant, &kept = *drafts, name = Object().Name()](const Event& event) {
        if (!isMeant || isMeant(event)) kept.Forget(name);
    });
}

} // namespace pino
