/*
 * Unpacks the player's record from the message, reads all of it into locals first, and only then
 * hands it to the user model, telling of the free spins in between.
 */
#include "connection/user/UserReloadedCommand.h"

#include "base/Log.h"
#include "connection/user/KavrinUser.h"
#include "events/SlotmachineEvent.h"
#include "protocol/GameMessages.h"

namespace pino {

void UserReloadedCommand::Execute() {
    const auto& account = Data<TypedObject>();
    const TypedArray& record = account.Get<TypedArray>(params::ARGUMENTS);
    const auto premium = record.Get<Long>(0);
    const auto rounds = record.Get<Int>(1), chips = record.Get<Int>(2);
    SubscriptionInfo subscription;
    // Without an object in the fifth place the default subscription is set, so one that the user
    // had before gives way to none.
    if (const auto* found = record.Has(4) ? record.At(4)->As<TypedObject>() : nullptr)
        Guarded("subscription", [&] { subscription = SubscriptionInfo::Read(*found); });
    user->SetRoundsPlayed(rounds);
    user->SetSubscription(std::move(subscription));
    dispatcher->Dispatch(SlotmachineEvent::FREESPINS_RELOADED, account); // before whoever hears of the chips asks for them
    user->SetChips(chips);
    user->SetPremium(static_cast<double>(premium));
}

} // namespace pino
