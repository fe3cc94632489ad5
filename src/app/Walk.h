#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace pino {

class Client;

// Whose first step is "start" comes to the login himself, and is greeted there as every newcomer.
bool IsBeforeLogin(const std::vector<std::string>& steps);

// Logs a new user in, where that is needed, and takes the given steps, each with a picture in the folder: a name is clicked
// ("POPUP_MESSAGE/Button_OK"), a number waits for so many seconds; Options::help tells of the others. Returns what could be
// pressed at the end; throws when a step cannot be taken, and says what could be pressed instead.
std::string Walk(Client& client, bool toLogIn, const std::vector<std::string>& steps, const std::filesystem::path& folder);

} // namespace pino
