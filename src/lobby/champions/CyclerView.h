#pragma once
#include <optional>

#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class CyclerSlots;
enum class CyclerSlotType;
struct BlogInfo;
struct CyclerSlot;

// One card of the carousel. Its animator knows the positions through which it goes.
class CyclerSlotView : public BaseView {
public:
    enum class WreathType { NONE, GOLD, GREEN, CLAN };

    void SetChampion(const CyclerSlot* slot); // none: empty
    void SetPosition(int position);
    void Settle(); // at the end of its way

    std::optional<CyclerSlotType> shown;

private:
    void SetWreath(WreathType type);
    void SetTexts(const std::string& headline, const std::string& details, const std::string& first = {},
                  const std::string& second = {});
    void ShowPost(const BlogInfo& post);
    SceneObject* content = nullptr;
};

// The champions and awards of the service, one card after another.
class CyclerView : public BaseView {
public:
    static constexpr double stay = 5; // seconds

    void OnInstantiate() override;
    void OnShown() override;
    void Init(const CyclerSlots& slots);

private:
    Routine Cycle();
    void SetPositions();
    const CyclerSlot* GetNextChampion();

    const CyclerSlots* champions = nullptr;
    std::vector<CyclerSlotView*> playerViews;
    int cycleIndex = 1, championIndex = 0;
};

class CyclerMediator : public BaseMediator<CyclerView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    Inject<CyclerSlots> champions{this};
};

} // namespace pino
