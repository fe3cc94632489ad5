#pragma once
#include <any>
#include <functional>
#include <map>
#include <string>

#include "wiring/BaseView.h"

namespace pino {

class PopupModel;

// What the player has filled in, until he sends or closes the form: a table that begins or a new login may end it before.
class Drafts {
public:
    template <class T>
    const T* Find(const std::string& form) const {
        const auto found = forms.find(form);
        return found == forms.end() ? nullptr : std::any_cast<T>(&found->second);
    }
    void Keep(const std::string& form, std::any content) { forms[form] = std::move(content); }
    void Forget(const std::string& form) { forms.erase(form); }
    void ForgetAll() { forms.clear(); } // somebody else has logged in

private:
    std::map<std::string, std::any> forms;
};

// Beside the view of a form whose texts are kept: opened again, it holds what was written.
class DraftView : public BaseView {
public:
    void OnFirstShown() override;
    bool IsKept() const; // he has written something, which a form that begins with a text doesn't show
    void Forget(); // it was sent
    // When this event tells that it was accepted: by then a table may have ended the form.
    void ForgetAt(EnumValue accepted, std::function<bool(const Event&)> isMeant = {});

private:
    void Keep();
    void EndOlder();
    Inject<Drafts> drafts{this};
    Inject<PopupModel> popups{this};
};

} // namespace pino
