#pragma once
#include <deque>

#include "table/moves/MoveData.h"
#include "table/stacks/CardStackView.h"
#include "wiring/BaseView.h"

namespace pino {

// Shows the piles of a table and lets their cards fly. The model is always ahead: a move has been made there when it
// comes here. Groups of moves wait for each other.
class BaseGameView : public BaseView {
public:
    // The view of a pile, or none.
    CardStackView* FindStack(const CardStack* stack) const;

    void CreateCards(const CardAction& action); // value: face down
    void DestroyCards(const CardAction& action);
    virtual void FlipCards(const CardAction& action); // at once
    void SortCards(const CardAction& action);         // value: without an animation

    virtual void MoveCards(const CardMove& move) { Play({move}); }
    void DealCards(const std::vector<CardMove>& moves) { Play(moves); }
    void PlayCards(const std::vector<CardMove>& moves) { Play(moves); }
    void SynchronizeCards(const std::vector<CardMove>& moves) { Play(moves); }
    // Everybody looks at the trick before it goes.
    virtual void WonCards(const std::vector<CardMove>& moves) { Play(moves, 2, true); }

    bool IsQueueEmpty() const { return queue.empty(); }

    void OnShown() override { isShown = true; }
    void OnHidden() override;

protected:
    // Binds the pile to the object of this name below.
    template <class T>
    T& MapStack(std::string_view name, CardStack& stack) {
        SceneObject* place = Object().FindDeepChild(name);
        if (!place) throw std::runtime_error("the table has no place \"" + std::string(name) + "\"");
        T& view = place->Require<T>();
        view.Init(stack);
        stackMap.emplace(&stack, &view);
        return view;
    }

private:
    struct Sequence {
        MoveSequenceData data;
        std::size_t next = 0; // move
    };
    using SequencePtr = std::shared_ptr<Sequence>;

    void Play(const std::vector<CardMove>& moves, double delay = 0, bool continues = false);
    Routine PlayQueue();
    Routine PlaySequence(SequencePtr sequence);
    void FinishAtOnce(Sequence& sequence);
    void Animate(const MoveData& data);

    std::map<const CardStack*, CardStackView*> stackMap;
    std::deque<SequencePtr> queue;       // the first one plays
    std::vector<SequencePtr> continuing; // have left the queue, but not yet started all their moves
    bool isShown = false;
};

} // namespace pino
