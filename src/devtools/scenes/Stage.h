#pragma once
#include <functional>
#include <string>

#include "devtools/scenes/Fakes.h"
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
    FakeBackend& Backend() { return Get<FakeBackend>(); }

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
