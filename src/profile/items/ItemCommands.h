#pragma once
#include "connection/backend/BackendRequestCommand.h"
#include "connection/server/IServer.h"
#include "core/assets/ContentService.h"
#include "profile/levels/Leveling.h"
#include "runtime/draw/Pixels.h"

namespace pino {

class ImageService;
class ImageUploadService;
class KavrinUser;
class Questions;
class TransitionService;

// For questions without arguments.
template <ServerCommandTypes question>
class AskServerCommand : public Command {
public:
    void Execute() override { server->Send(question); }

private:
    Inject<IServer> server{this};
};

class ReceiveLevelItemCommand : public Command {
public:
    void Execute() override;

private:
    Inject<Leveling> leveling{this};
};

// Three lists at once: shapes, frames, and the rest.
class ReceiveLevelAvatarsCommand : public Command {
public:
    void Execute() override;

private:
    Inject<Leveling> leveling{this};
};

// Counts here at once; the service hears of it, if need be after the next login.
class SelectLevelItemCommand : public Command {
public:
    void Execute() override;

private:
    void OnHeard();
    Inject<IServer> server{this};
    Inject<KavrinUser> user{this};
    Inject<Leveling> leveling{this};
    Inject<Questions> questions{this};
};

class LoadItemAtlasCommand : public Command {
public:
    void Execute() override;

private:
    void OnLoaded(const ContentService::Pictures& pictures);
    Inject<ContentService> content{this};
    Inject<Leveling> leveling{this};
};

// The user's own picture, without its frame.
class RequestAvatarSettingsCommand : public BackendRequestCommand {
public:
    void Execute() override;

private:
    void OnComplete(const Json& answer) override;
    void OnLoaded(const SpritePtr& picture);
    Inject<ImageService> images{this};
    Inject<Leveling> leveling{this};
};

// Publishes the player's picture and the frame that is selected.
class AvatarUploadCommand : public BackendRequestCommand {
protected:
    void Upload(const Pixels* picture); // none: it stays
    void OnComplete(const Json& answer) override;
    virtual void OnUploaded() = 0;
    Inject<Leveling> leveling{this};

private:
    Inject<KavrinUser> user{this};
    bool isNewPicture = false;
};

// For ProfileEvent::AVATAR_CHANGE_REQUEST, behind the check for terms: one of his own photos, at once.
class OpenAvatarImageDialogCommand : public AvatarUploadCommand {
public:
    void Execute() override;

private:
    void OnImage(const Pixels& chosen);
    void OnUploaded() override;
    Inject<ImageUploadService> files{this};
    Inject<World> world{this};
};

// Comes behind the checks for terms and mail address. The new frame is the one that is selected.
class SaveAvatarSettingsCommand : public AvatarUploadCommand {
public:
    void Execute() override;

private:
    void OnUploaded() override;
    Inject<TransitionService> transition{this};
};

} // namespace pino
