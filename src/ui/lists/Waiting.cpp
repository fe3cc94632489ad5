#include "ui/lists/Waiting.h"

#include "core/assets/Library.h"
#include "runtime/SceneObject.h"
#include "runtime/input/Button.h"
#include "ui/Labels.h"

namespace pino {

static void Show(SceneObject& list, bool isLoading) {
    if (SceneObject* loading = list.FindDeepChild("Container_Loading")) loading->SetActive(isLoading);
    if (SceneObject* failure = list.FindDeepChild(InfoOf(TemplateId::NO_ANSWER).name)) failure->Destroy();
}

void ShowLoading(SceneObject& list) { Show(list, true); }
void HideLoading(SceneObject& list) { Show(list, false); }

void ShowFailure(SceneObject& list, std::function<void()> askAgain) {
    HideLoading(list);
    SceneObject* loading = list.FindDeepChild("Container_Loading");
    SceneObject* failure = Library::Instantiate(TemplateId::NO_ANSWER, loading ? *loading->Parent() : list);
    if (!failure) return;
    RequireChild(*failure, "Button_Again").Require<Button>().onClick.AddListener(failure, [&list, askAgain = std::move(askAgain)] {
        ShowLoading(list);
        askAgain();
    });
}

} // namespace pino
