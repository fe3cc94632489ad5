/*
 * Translates requests and notices to and from a TypedObject, which the codec turns into bytes.
 * Writing visits the variant with Encoder, which moves the contents out of the copy that Encode
 * received by value. Reading decodes the object, looks at "is" and builds the matching struct.
 * Events go through ForEachField in both directions, so a field added there is written and read
 * under the same name.
 */
#include "protocol/GameMessages.h"

#include "protocol/Codec.h"

namespace pino {

namespace {

// Each message is an object whose "is" tells its kind. Fields with their default value are left out.
enum Kind : Byte { EXTENSION, LOGIN, PUBLIC_MESSAGE, EVENT };

struct Encoder {
    TypedObject operator()(LoginRequest& request) const {
        TypedObject message{{"is", Byte(LOGIN)},
                            {"user", request.user},
                            {"password", request.password},
                            {"zone", request.zone}};
        // Set returns a reference, so without std::move the finished message would be copied.
        return std::move(message.Set("params", std::move(request.parameters)));
    }
    TypedObject operator()(PublicMessageRequest& request) const {
        return {{"is", Byte(PUBLIC_MESSAGE)}, {"message", request.message}};
    }
    // Requests and responses alike.
    template <class Extension>
    TypedObject operator()(Extension& extension) const {
        TypedObject message{{"is", Byte(EXTENSION)}, {"cmd", extension.command}};
        return std::move(message.Set("params", std::move(extension.parameters)));
    }
    TypedObject operator()(SocketNotice& notice) const;
};

// The fields of an event, the same way for writing and reading.
template <class Data, class F>
void ForEachField(Data& data, F field) {
    // The member success is not in this list and so does not travel.
    field("reason", data.reason);
    field("userId", data.user.id);
    field("userName", data.user.name);
    field("roomId", data.room.id);
    field("roomName", data.room.name);
    field("variables", data.room.variables);
    field("message", data.message);
    field("errorMessage", data.errorMessage);
    field("errorCode", data.errorCode);
    field("zone", data.zone);
    field("roomCount", data.roomCount);
    field("data", data.data);
}

TypedObject Encoder::operator()(SocketNotice& notice) const {
    TypedObject message{{"is", Byte(EVENT)}, {"event", Byte(notice.event)}};
    ForEachField(notice.data, [&]<class T>(const char* name, T& value) {
        // A PUBLIC_MESSAGE event from user 7 saying "hi", with no user name, becomes is 3, event
        // 6, userId 7, message "hi". What is skipped has the same default again after reading.
        if (!(value == T())) message.Set(name, std::move(value));
    });
    return message;
}

} // namespace

std::string Encode(GameRequest request) {
    return Encode(std::visit(Encoder(), request));
}
std::string Encode(GameNotice notice) {
    return Encode(std::visit(Encoder(), notice));
}

GameRequest DecodeRequest(std::string_view bytes) {
    const TypedObject message = Decode(bytes);
    // The bounds refuse EVENT, so the default branch below stands for EXTENSION alone.
    switch (message.Get<Byte>("is", EXTENSION, PUBLIC_MESSAGE)) {
        case LOGIN:
            return LoginRequest{message.Get<Utf>("user"), message.Get<Utf>("password"),
                                message.Get<Utf>("zone"), message.Get<TypedObject>("params")};
        case PUBLIC_MESSAGE:
            return PublicMessageRequest{message.Get<Utf>("message")};
        default:
            return ExtensionRequest{message.Get<Utf>("cmd"), message.Get<TypedObject>("params")};
    }
}

GameNotice DecodeNotice(std::string_view bytes) {
    const TypedObject message = Decode(bytes);
    if (message.Get<Byte>("is") == EXTENSION) {
        return ExtensionResponse{message.Get<Utf>("cmd"), message.Get<TypedObject>("params")};
    }
    // Called only for its check: anything but EVENT is refused here.
    message.Get<Byte>("is", EVENT, EVENT);
    // The range begins at CONNECTION_LOST, so a CONNECTION is refused in received bytes.
    SocketNotice notice{SocketEvent(message.Get<Byte>("event", Byte(SocketEvent::CONNECTION_LOST),
                                                      Byte(SocketEvent::ROOM_VARIABLES_UPDATE))),
                        {}};
    ForEachField(notice.data, [&]<class T>(const char* name, T& value) {
        if (const T* found = message.Find<T>(name)) value = *found;
    });
    return notice;
}

} // namespace pino
