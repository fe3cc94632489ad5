#pragma once
#include <cstdint>
#include <string>

namespace pino {

// What the machine tells about itself; each platform asks it in its own way.
struct Machine {
    std::string model, name, system;
    std::string browser = "UNKNOWN", browserVersion = "unknown"; // where the client runs in one
    std::string processor; // "" where nobody tells
    int processors = 0;
    std::int64_t memory = 0; // bytes; 0 where nobody tells
    bool hasCommandKey = false; // for what others do with control
};

const Machine& ThisMachine();
// By this program, in bytes; 0 where nobody tells.
std::int64_t UsedMemory();
// Steady seconds since some moment. They count on while the machine sleeps, where it allows that.
double MachineTime();
// Where this was called from, as places in the program that its symbols translate: "+0x1f2a +0x8c01".
std::string CallTrace();

} // namespace pino
