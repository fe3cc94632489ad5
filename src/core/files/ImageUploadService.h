#pragma once
#include <filesystem>
#include <optional>

#include "base/Callback.h"
#include "runtime/draw/Pixels.h"
#include "wiring/Inject.h"

namespace pino {

class World;
struct ClientSetup;

struct ChosenPicture : Pixels {
    std::string name; // of its file, without the ending; empty in browsers
};

// Lets the player choose one of his pictures, for his avatar or his clan's:
//
//     files->CreateDialog({this, &Mediator::OnImage}, {}, 200);
//
// The platform's own way where there is one (ClientSetup::chooseFile), else a dialog of the client.
class ImageUploadService : public Injectable, public Tracked {
public:
    // The picture comes with its longer side of `targetPixels`. Who changes his mind is heard of no more; `onError` tells of
    // a file that is no picture, after the player has seen it.
    void CreateDialog(Callback<const ChosenPicture&> onSuccess, std::optional<Callback<>> onError, int targetPixels);

private:
    Inject<ClientSetup> setup{this};
    Inject<World> world{this};
    std::filesystem::path lastFolder; // where the last picture lay
};

} // namespace pino
