#pragma once
#include <filesystem>
#include <string>

namespace pino {

class Client;

// Plays a new user from the start of the program to the result of a whole game, through real clicks where the player
// has buttons. Time is moved by hand: it takes seconds. With a folder it leaves numbered pictures of each step there.
// The result in one line; throws when anything on the way fails.
std::string PlayJourney(Client& client, const std::filesystem::path& pictures = {});

} // namespace pino
