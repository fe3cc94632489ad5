#pragma once
#include <filesystem>
#include <functional>
#include <string>

namespace pino {

class Client;

// Plays a new user from the start of the program to the result of a whole game, through real clicks where the player
// has buttons. Time is moved by hand: it takes seconds. With a folder it leaves numbered pictures of each step there.
// The result in one line; throws when anything on the way fails. `step` moves the client by some seconds: for whoever
// looks at each frame.
std::string PlayJourney(Client& client, const std::filesystem::path& pictures = {},
                        std::function<void(double)> step = nullptr);

} // namespace pino
