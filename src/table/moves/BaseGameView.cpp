/*
 * Turns actions and moves of the card model into views that are made, turned, sorted and flown
 * between piles. Play puts moves into the queue, PlayQueue takes them in order, PlaySequence
 * spaces them out and Animate starts each flight. A sequence that lets the queue go on is kept in
 * continuing meanwhile. Sequence::next counts the moves already begun, so that OnHidden can finish
 * the rest at once without repeating one.
 */
#include "table/moves/BaseGameView.h"

#include "core/assets/Library.h"
#include "core/sound/SoundService.h"
#include "runtime/World.h"
#include "runtime/motion/Tweens.h"

namespace pino {

// Null for a pile without a view; the callers then skip the work, and Animate treats such a target
// as out of sight.
CardStackView* BaseGameView::FindStack(const CardStack* stack) const {
    const auto found = stackMap.find(stack);
    return found == stackMap.end() ? nullptr : found->second;
}

void BaseGameView::CreateCards(const CardAction& action) {
    CardStackView* stack = FindStack(action.stack.Get());
    if (!stack) return;
    CardViews views;
    for (const CardPtr& card : action.cards) {
        auto& view = Library::Make<ICardView>(TemplateId::CARD3D, stack->Object());
        view.Init(card);
        // For making and flipping, the action's value means face down; SortCards hands the same
        // field to the pile's Sort instead.
        view.Flip(action.value);
        views.push_back(&view);
    }
    stack->CreateCards(views);
}

void BaseGameView::DestroyCards(const CardAction& action) {
    if (CardStackView* stack = FindStack(action.stack.Get())) stack->DestroyCards(stack->GetCardViews(action.cards));
}

void BaseGameView::FlipCards(const CardAction& action) {
    const CardStackView* stack = FindStack(action.stack.Get());
    if (!stack) return;
    for (ICardView* view : stack->GetCardViews(action.cards)) view->Flip(action.value);
    // Others are still to come there, and arrive so.
    const auto flipAll = [&](const auto& sequences) {
        for (const SequencePtr& sequence : sequences)
            for (MoveData& data : sequence->data.moves)
                if (data.move.target == action.stack) data.move.flip = action.value;
    };
    flipAll(queue);
    flipAll(continuing);
}

void BaseGameView::SortCards(const CardAction& action) {
    if (CardStackView* stack = FindStack(action.stack.Get())) stack->Sort(action.value);
}

// --- Queue

void BaseGameView::Play(const std::vector<CardMove>& moves, double delay, bool continues) {
    const auto sequence = std::make_shared<Sequence>(Sequence{MoveSequenceData(moves, delay, continues)});
    if (!isShown) return FinishAtOnce(*sequence); // nobody looks, and routines do not run
    queue.push_back(sequence);
    // A size of 1 means that the queue was empty and no PlayQueue is running. The sequence being
    // played stays at the front until it is over, so later ones just line up behind it.
    if (queue.size() == 1) StartRoutine(PlayQueue());
}

Routine BaseGameView::PlayQueue() {
    while (!queue.empty()) {
        const SequencePtr sequence = queue.front();
        const MoveSequenceData& data = sequence->data;
        if (data.delay > 0) co_await Seconds(data.delay);
        if (data.continueQueue) {
            // It enters this list before it leaves the queue, so FlipCards and OnHidden can still
            // find it. It is not awaited: the next sequence may start while this one deals.
            continuing.push_back(sequence);
            queue.pop_front();
            StartRoutine(PlaySequence(sequence));
        } else {
            co_await PlaySequence(sequence);
            // PlaySequence ends when its last move has begun, not when the cards have landed,
            // hence this wait before the next sequence.
            if (data.duration + data.delay > 0) co_await Seconds(data.duration + data.delay);
            queue.pop_front();
        }
    }
}

Routine BaseGameView::PlaySequence(SequencePtr sequence) {
    const auto& moves = sequence->data.moves;
    const Clock& clock = GetWorld().GetClock();
    double due = clock.FrameTime(); // so a slow device deals as fast: several cards leave in one of its frames
    while (sequence->next < moves.size()) {
        // Counted before the move starts, so FinishAtOnce goes on with the one after it.
        const MoveData& data = moves[sequence->next++];
        Animate(data);
        due += data.offset;
        // With an offset of 0.05 and frames of 0.2 s, the first card leaves at 0, and the next
        // four together at 0.2, as their times have all come by then. After the last move there is
        // no wait.
        if (sequence->next < moves.size() && due > clock.FrameTime()) co_await Seconds(due - clock.FrameTime());
    }
    std::erase(continuing, sequence);
}

void BaseGameView::OnHidden() {
    // The routines end now; when the table is seen again, the cards lie where they belong.
    isShown = false;
    // Sequences in this list left the queue earlier, so their moves come first. Both lists are
    // emptied before the moves are carried out.
    for (const SequencePtr& sequence : std::exchange(continuing, {})) FinishAtOnce(*sequence);
    for (const SequencePtr& sequence : std::exchange(queue, {})) FinishAtOnce(*sequence);
}

void BaseGameView::FinishAtOnce(Sequence& sequence) {
    if (Object().IsDying()) return;
    while (sequence.next < sequence.data.moves.size()) {
        // A copy, so the stored move keeps its times and sound.
        MoveData data = sequence.data.moves[sequence.next++];
        data.duration = data.delay = 0;
        data.sound = Sounds::NONE;
        Animate(data);
    }
}

// --- One move

void BaseGameView::Animate(const MoveData& data) {
    if (data.sound != Sounds::NONE) GetWorld().System<SoundService>().Play(data.sound, data.delay);
    const CardMove& move = data.move;
    CardStackView* source = FindStack(move.source.Get());
    CardStackView* target = FindStack(move.target.Get());
    if (!source) return;
    const CardViews views = source->GetCardViews(move.cards);
    if (views.empty()) return;
    for (ICardView* view : views) {
        Tweens(view->Object()).Cancel(); // of a flight that is not over
        view->Flip(move.flip);
        view->SetMaterial(CardMaterial::NORMAL); // what set it off belonged to the old pile
    }
    // A move within one pile changes no owner: the cards only fly back to their places.
    if (target && target != source) {
        target->AddCards(views);
        source->RemoveCards(views);
    } else if (!target) {
        source->DestroyCards(views); // to a pile that nobody sees
        // The views were given up for destruction, so the flight below must not touch them.
        return;
    }

    double delay = 0;
    for (ICardView* view : views) {
        SceneObject& card = view->Object();
        card.SetPosition({card.Position().x, card.Position().y, 0});
        // Keeps CardHoverView from moving the card until its own flight has ended.
        view->isFlying = true;
        Tweens tweens(card);
        tweens.Rotate({}, data.duration).With(data.easing).After(delay);
        tweens.Scale(1, data.duration).With(data.easing).After(delay);
        tweens.Move({}, data.duration).With(data.easing).After(delay).Then(view, [view] { view->isFlying = false; });
        // Cards of one move start one after another: with a delay of 0.1, three of them leave at
        // 0, 0.1 and 0.2.
        delay += data.delay;
    }
}

} // namespace pino
