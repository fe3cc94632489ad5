#pragma once
#include "events/TableEvents.h"
#include "game/cards/CardMove.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class GameModel;

// The player picks cards from his hand: they lie in the `invisible` pile meanwhile, where a dialog shows
// them. One too many sends the oldest back.
class CardSelection : public Injectable {
public:
    const Cards& Selection() const { return selection; }
    // As many as are needed; recomputed with each change.
    bool IsValid() const { return isValid; }
    // Cards of the hand are chosen, others go back.
    void ChangeSelection(const CardAction& action);
    void Reset() {
        selection.clear();
        isValid = false;
    }

protected:
    explicit CardSelection(PinoEvent anEvent) : event(anEvent) {}
    ~CardSelection() = default;
    virtual int Needed() const = 0;

    Inject<GameModel> gameModel{this};

private:
    Inject<EventDispatcher> dispatcher{this};
    const PinoEvent event;
    Cards selection;
    bool isValid = false;
};

// What the declarer lays away for the dabb. Tells DABB_SELECTION.
class Dabb : public CardSelection {
public:
    Dabb() : CardSelection(PinoEvent::DABB_SELECTION) {}

private:
    int Needed() const override;
};

// What a player passes to the partner. Tells TRADING_SELECTION.
class Trading : public CardSelection {
public:
    static constexpr int cardCount = 4;
    Trading() : CardSelection(PinoEvent::TRADING_SELECTION) {}

private:
    int Needed() const override { return cardCount; }
};

} // namespace pino
