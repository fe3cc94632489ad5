#pragma once

namespace pino {

// The slot machine. The payload stands beside each.
enum class SlotmachineEvent {
    RESULT_REQUESTED, // SlotMachineBetData: the player spins
    RESULT_RECEIVED,
    PLAYER_SCORED,     // SlotPlayerScoredData
    OWN_PLAYER_SCORED, // SlotPlayerScoredData
    PLAYER_JOINED,
    CREATED, // the machine is loaded
    NOT_ENOUGH_ROUNDS,
    ANIMATION_OVER, // what was won may be seen in the balance
    REMOVED,
    AUTO_CLICKED, // bool
    AUTO_CHANGED,
    BET_CHANGED, // int: how many steps up
    VIDEO_CLICKED,
    FREESPINS_UPDATE,
    ERROR, // a spin has ended without a result
    REELS_STOPPED,
    FREESPINS_RELOADED // TypedObject: the account as the service has it now
};

} // namespace pino
