#pragma once
#include <string>
#include <string_view>
#include <variant>

#include "protocol/ServerCommandTypes.h"
#include "protocol/Value.h"

namespace pino {

// Names in the object that travels with a command.
namespace params {
constexpr std::string_view ARGUMENTS = "";                    // TypedArray
constexpr std::string_view RECORD = "serializedObject";       // Record
constexpr std::string_view COUNTER = "c";                     // int, from the server
constexpr std::string_view CLIENT_COUNTER = "commandCounter"; // int, beside a record
} // namespace params

struct SocketUser {
    Int id = 0;
    std::string name;
};

struct SocketRoom {
    Int id = 0;
    std::string name;
    TypedObject variables;
    friend bool operator==(const SocketRoom& a, const SocketRoom& b) { return a.id == b.id; }
};

// --- What the client asks for

// `user` is the backend's session: a secret.
struct LoginRequest {
    std::string user, password, zone;
    TypedObject parameters;
};

struct ExtensionRequest {
    std::string command; // a ServerCommandTypes in decimal digits
    TypedObject parameters;
};

// Goes to all in the room.
struct PublicMessageRequest {
    std::string message;
};

using GameRequest = std::variant<LoginRequest, ExtensionRequest, PublicMessageRequest>;

// --- What the client hears

enum class SocketEvent {
    CONNECTION,            // success
    CONNECTION_LOST,       // reason
    LOGIN,                 // user (the own one), zone, roomCount, data
    LOGIN_ERROR,           // errorMessage, errorCode
    ROOM_JOIN,             // room
    ROOM_JOIN_ERROR,       // errorMessage, errorCode
    PUBLIC_MESSAGE,        // user (who wrote it), message
    USER_ENTER_ROOM,       // user, room
    USER_EXIT_ROOM,        // user, room
    ADMIN_MESSAGE,         // user, message
    MODERATOR_MESSAGE,     // user, message
    ROOM_VARIABLES_UPDATE, // room, with the variables that changed
};

// The payload of every SocketEvent, which fills the fields named beside it.
struct SocketEventData {
    bool success = false;
    std::string reason = {}; // "kick" when the server put the client out
    SocketUser user = {};
    SocketRoom room = {};
    std::string message = {};
    std::string errorMessage = {};
    Short errorCode = 0; // a ServerInternalErrorType
    std::string zone = {};
    Int roomCount = 0;
    TypedObject data = {};
};

struct SocketNotice {
    SocketEvent event;
    SocketEventData data;
};

// An answer to a command, or what the server says on its own.
struct ExtensionResponse {
    std::string command; // a ServerCommandTypes in decimal digits
    TypedObject parameters;
};

using GameNotice = std::variant<SocketNotice, ExtensionResponse>;

// --- As bytes. What does not fit throws a ProtocolError.

std::string Encode(GameRequest request);
std::string Encode(GameNotice notice);
GameRequest DecodeRequest(std::string_view bytes);
GameNotice DecodeNotice(std::string_view bytes);

} // namespace pino
