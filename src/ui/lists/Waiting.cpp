/*
 * Switches a list between its spinner and a message that no answer came, and asks again from that
 * message. AskForList keeps one ListQuestion on the list object, which dispatches the event and
 * waits; a failed request and the end of the wait both lead to ShowIfLoading, and from there to
 * ShowFailure.
 */
#include "ui/lists/Waiting.h"

#include "core/assets/Library.h"
#include "events/AppEvent.h"
#include "runtime/SceneObject.h"
#include "runtime/input/Button.h"
#include "ui/Labels.h"
#include "ui/lists/PageItemScrollerView.h"
#include "wiring/EventDispatcher.h"

namespace pino {

static void Show(SceneObject& list, bool isLoading) {
    if (SceneObject* loading = list.FindDeepChild("Container_Loading")) loading->SetActive(isLoading);
    for (const TemplateId id : {TemplateId::NO_ANSWER, TemplateId::NO_NEXT_PAGE})
        if (SceneObject* failure = list.FindDeepChild(InfoOf(id).name)) failure->Destroy();
}

void ShowLoading(SceneObject& list) { Show(list, true); }
void HideLoading(SceneObject& list) { Show(list, false); }

void ShowFailure(SceneObject& list, std::function<void()> askAgain, bool hasRows) {
    HideLoading(list);
    SceneObject* loading = list.FindDeepChild("Container_Loading");
    SceneObject* failure = Library::Instantiate(hasRows ? TemplateId::NO_NEXT_PAGE : TemplateId::NO_ANSWER, loading ? *loading->Parent() : list);
    if (!failure) return;
    RequireChild(*failure, "Button_Again").Require<Button>().onClick.AddListener(failure, [&list, askAgain = std::move(askAgain)] {
        // The spinner has to be on before the question goes out, because ShowIfLoading passes over
        // a failure while it is off.
        ShowLoading(list);
        askAgain();
    });
}

namespace {

// Watches over what a list has asked for.
class ListQuestion : public Component {
public:
    void Ask(EventDispatcher& newDispatcher, Event newQuestion) {
        // Registered with the first question alone, so that asking again doesn't bring OnFailure
        // twice.
        if (!dispatcher) newDispatcher.AddListener(AppEvent::REQUEST_FAILED, this, &ListQuestion::OnFailure);
        dispatcher = &newDispatcher;
        question = std::move(newQuestion);
        Ask();
    }
    void OnShown() override {
        if (question) StartPatience();
    }

private:
    void Ask() {
        StartPatience();
        dispatcher->Dispatch(Event(*question));
    }
    void StartPatience() {
        // Ends the wait of the question before, which would otherwise run out early for this one.
        StopRoutines();
        StartRoutine(Wait());
    }
    Routine Wait() {
        co_await Seconds(longestListWait);
        ShowIfLoading();
    }
    void OnFailure(const EnumValue& asked) {
        if (asked == question->Key()) ShowIfLoading();
    }
    void ShowIfLoading() {
        const SceneObject* loading = Object().FindDeepChild("Container_Loading");
        // Off means that an answer came or the failure is shown already, so a late timeout adds no
        // second message.
        if (!loading || !loading->IsActive()) return;
        const auto* rows = Object().GetInChildren<PageItemScrollerView>();
        ShowFailure(Object(), [this] { Ask(); }, rows && rows->Count() > 0);
    }

    EventDispatcher* dispatcher = nullptr;
    std::optional<Event> question;
};

} // namespace

void AskForList(SceneObject& list, EventDispatcher& dispatcher, Event question) {
    auto* known = list.Get<ListQuestion>();
    (known ? *known : list.AddComponent<ListQuestion>()).Ask(dispatcher, std::move(question));
}

} // namespace pino
