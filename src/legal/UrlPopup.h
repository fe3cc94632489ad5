#pragma once
#include "core/popups/PopupMediator.h"
#include "runtime/layout/RecyclingList.h"
#include "runtime/text/Markup.h"

namespace pino {

class IHttpClient;
class Text;

// Shows a page of the web that consists of text, one row for each of its parts. Whoever opens it says which.
class UrlPopupView : public BasePopupView, public IListSource {
public:
    void Init(const std::string& pageAddress, const std::string& headlineTerm);

    void OnInstantiate() override;
    void OnInjected() override;
    void OnShown() override;

    int CellCount() override { return int(parts.size()); }
    float CellSize(int index) override;
    std::string CellTemplate(int) override;
    void FillCell(SceneObject& cell, int index) override;

private:
    enum class State { LOADING, SHOWN, FAILED };
    void Load();
    Routine Download();
    void Show(State state);
    void OnResized();

    Inject<IHttpClient> web{this};
    std::string address;
    std::vector<Markup> parts;
    RecyclingList* list = nullptr;
    Text* measure = nullptr; // never shown: tells how high a part is
    float width = 0;         // that the rows were measured for
    bool isReady = false, isLoading = false;
};

class UrlPopupMediator : public PopupMediator<UrlPopupView> {
public:
    void OnInstantiate() override;
};

} // namespace pino
