#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace pino::practice {

// Thrown out of a gateway action whose answer needs more time: the client waits, and the action is asked again. So it comes
// before anything is changed.
struct NotReady {};

class Hasher {
public:
    // Aside: on a thread of its own, while everybody plays on. Else at once.
    explicit Hasher(bool isAside);
    ~Hasher();

    // What people choose can be guessed, so this is slow. Throws NotReady.
    std::string HashPassword(std::string_view proof, std::string_view salt);
    // Long random texts cannot be guessed.
    static std::string HashRandom(std::string_view proof, std::string_view salt);

private:
    struct Worker;
    std::unique_ptr<Worker> worker;
};

} // namespace pino::practice
