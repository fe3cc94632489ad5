#pragma once
#include "people/chat/ChatModel.h"

namespace pino {

// What was said at a table, and what the player is about to say. The views are built anew when a lost connection is back.
struct TableTalk {
    std::string room;
    std::shared_ptr<std::vector<ChatData>> messages = std::make_shared<std::vector<ChatData>>();
    std::string draft;

    void Enter(const std::string& newRoom) {
        if (room != newRoom) *this = {.room = newRoom};
    }
};

} // namespace pino
