#pragma once
#include <functional>
#include <map>
#include <string>

#include "base/Json.h"
#include "connection/server/IServer.h"
#include "game/cards/CardMove.h"
#include "net/Http.h"
#include "runtime/World.h"
#include "runtime/input/Keys.h"
#include "wiring/BaseContext.h"

namespace pino {
class KavrinUser;
struct PlayerInfo;
} // namespace pino

namespace pino::devtools {

// The service has nothing else to tell of him.
void LogInAs(KavrinUser& user, const std::shared_ptr<PlayerInfo>& player);

// The game server of a scene: what is sent ends here, unless the scene answers it. Answers come in the next frame. Whoever
// says something to all hears an answer.
class FakeServer : public IServer, public Injectable, public Tracked {
public:
    static constexpr const char* testUser = "verylongNametestUser";
    std::map<ServerCommandTypes, std::function<void(const TypedArray&)>> answers;
    std::function<void(const std::string&)> onPublicMessage;

    void Send(ServerCommandTypes command) override { Send(command, TypedArray()); }
    void Send(ServerCommandTypes command, TypedArray arguments) override;
    void Send(ServerCommandTypes command, Record) override { Send(command, TypedArray()); }
    void Send(const GameRequest& request) override;
    bool IsConnected() const override { return true; }
    void SetServerConfigs(std::vector<ServerConfig>) override {}
    void Connect() override {}
    void Disconnect() override {}
    void KillConnection() override {}
    void Retain(bool toRetain) override { isRetained = toRetain; }
    bool IsRetained() const override { return isRetained; }
    void BufferReset() override {}
    void ResetMessageCounter() override {}
    std::string MyName() const override { return testUser; }
    std::string RoomName() const override { return {}; }
    int UserCount() const override { return 1234; }
    int TableCount() const override { return 56; }

private:
    void Later(std::function<void()> answer);
    Inject<EventDispatcher> dispatcher{this};
    Inject<World> world{this};
    bool isRetained = false;
};

// The lobby or a table with all features of the game, but without a login and without services. A script feeds the real
// commands and models, and answers what they ask of the services.
class Stage : public BaseRoot {
public:
    enum class Place { LOBBY, TABLE };
    using Script = Routine (*)(Stage&); // ends with the stage
    Stage(Place aPlace, Script aScript) : place(aPlace), script(aScript) {}

    template <class T>
    T& Get() {
        return *Context()->GetInstance<T>();
    }
    template <class... Payload>
    void Tell(EnumValue event, Payload... payload) {
        Context()->dispatcher.Dispatch(event, std::move(payload)...);
    }
    FakeServer& Server() { return Get<FakeServer>(); }
    // What the backend answers to an action; all others get an empty answer.
    std::map<std::string, std::function<Json()>> backend;

    // The scene's own buttons, in front of the game and behind its popups.
    SceneObject& AddButton(const char* text, std::function<void()> action);
    // There, too: the template test/NAME.
    SceneObject& Show(const std::string& name);
    // Waits until a key goes down.
    Wait AnyKey();
    Key PressedKey();

    void OnInstantiate() override;
    void OnFirstShown() override { StartRoutine(Begin()); }
    void OnFrame() override;

private:
    Routine Begin();
    HttpResponse Answer(const HttpRequest& request) const;

    const Place place;
    const Script script;
    // Not the context's: what waits for an answer keeps that alive.
    InProcessHttpClient web{[this](const HttpRequest& request) { return Answer(request); }};
    Ref<SceneObject> front, buttons;
};

// In the model at once; the views hear of it by a CardEvent.
inline CardMove Move(CardStack& from, CardStack& to, Cards cards, bool flip, CardMoveType type = CardMoveType::STANDARD) {
    return CardMove{&from, &to, std::move(cards), type, flip}.Execute();
}

} // namespace pino::devtools
