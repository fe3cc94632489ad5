/*
 * Lets the player pick a picture and hands back a scaled version of it. The file comes from the
 * platform's own chooser or from the client's dialog; both end in the same `take`, which decodes
 * and scales beside this thread and returns a closure that calls `finish`. There an empty picture
 * means failure, and the player sees an error before onError runs.
 */
#include "core/files/ImageUploadService.h"

#include "base/Log.h"
#include "core/assets/Library.h"
#include "core/config/ClientSetup.h"
#include "core/files/ImageFileDialog.h"
#include "core/popups/ErrorPopup.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Sprites.h"

namespace pino {

void ImageUploadService::CreateDialog(Callback<const ChosenPicture&> onSuccess, std::optional<Callback<>> onError, int targetPixels) {
    constexpr std::int64_t largestPhoto = 64 << 20; // pixels
    // Once the service is gone the Ref is empty, and neither callback is called.
    const auto finish = [=, self = Ref<ImageUploadService>(this)](const ChosenPicture& picture) {
        if (!self) return;
        if (!picture.IsEmpty()) return onSuccess(picture);
        ShowError(*self->world, "lang/errors/codes/ERROR_IMAGE_INVALID");
        if (onError) (*onError)();
    };
    const auto take = [=, self = Ref<ImageUploadService>(this)](const std::string& file, const std::string& name = "") {
        if (!self) return;
        // A photo takes a second to unpack. What belongs to others stays on this thread: it is moved on, not copied.
        self->world->System<Sprites>().DoBeside([=, finish = finish]() mutable -> SideThread::Result {
            // Stays empty when decoding fails or memory runs out, and `finish` takes that for an
            // invalid image.
            Pixels picture;
            Guarded("a photo", [&] { // it may need more memory than there is
                if (const auto photo = DecodePicture(file, largestPhoto)) picture = ScaledTo(*photo, targetPixels);
            });
            return [finish = std::move(finish), picture = ChosenPicture{std::move(picture), name}] { finish(picture); };
        });
    };
    if (setup->chooseFile) return setup->chooseFile(take);
    auto& dialog = Library::Make<ImageFileDialogView>(TemplateId::OPEN_FILE_DIALOG_STANDALONE, *world);
    // Before the first choice lastFolder is empty, which is no directory, so the dialog stays
    // where it started.
    if (std::error_code none; std::filesystem::is_directory(lastFolder, none)) dialog.Open(lastFolder);
    dialog.onChosen = [take, &dialog, self = Ref<ImageUploadService>(this)](const std::string& file, const std::string& name) {
        if (self) self->lastFolder = dialog.Folder();
        take(file, name);
    };
}

} // namespace pino
