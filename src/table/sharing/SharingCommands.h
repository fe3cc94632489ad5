/*
 * Declares the commands that share a result as a picture. The base class does the drawing and
 * sending, and a derived one supplies Execute, the message and the subject.
 */
#pragma once
#include "wiring/Command.h"

namespace pino {

class AppConfig;
class GameModel;
class KavrinShare;
class Localisation;
class SceneObject;
class World;
struct Pixels;

// Draws a result, and hands it on. One picture of a kind at a time.
class SharingCommand : public Command {
protected:
    // Call it at the end of Execute, with an object that has a CanvasToPngView and is already
    // filled.
    void Draw(SceneObject& picture);
    // Called inside Draw, so it may rely on whatever Execute has checked.
    virtual std::string Message() const = 0;
    virtual const char* SubjectTerm() const = 0;

    Inject<GameModel> table{this};
    Inject<AppConfig> config{this};
    Inject<KavrinShare> share{this};
    Inject<Localisation> texts{this};
    Inject<World> world{this};

private:
    void OnPicture(const Pixels& picture);
    // Set by Draw and kept until the picture arrives.
    std::string message;
};

// GameEvent::SHARE_GAME_RESULT
class SharingGameResultCommand : public SharingCommand {
public:
    void Execute() override;

private:
    std::string Message() const override;
    const char* SubjectTerm() const override { return "lang/share/game_result"; }
};

// GameEvent::SHARE_ROUND_RESULT
class SharingRoundResultCommand : public SharingCommand {
public:
    void Execute() override;

private:
    std::string Message() const override;
    const char* SubjectTerm() const override { return "lang/share/round_result"; }
    // Needs table->roundEndData, which Execute checks.
    std::string Outcome() const;
};

} // namespace pino
