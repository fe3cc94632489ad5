#include "core/files/ImageUploadService.h"

#include "core/assets/Library.h"
#include "core/config/ClientSetup.h"
#include "core/files/ImageFileDialog.h"
#include "core/popups/ErrorPopup.h"
#include "runtime/draw/Picture.h"

namespace pino {

void ImageUploadService::CreateDialog(Callback<const Pixels&> onSuccess, std::optional<Callback<>> onError, int targetPixels) {
    const auto take = [=, self = Ref<ImageUploadService>(this)](const std::string& file) {
        if (!self) return;
        if (const auto picture = DecodePicture(file); picture && !picture->IsEmpty()) return onSuccess(ScaledTo(*picture, targetPixels));
        ShowError(*self->world, "lang/errors/codes/ERROR_IMAGE_INVALID");
        if (onError) (*onError)();
    };
    if (setup->chooseFile) return setup->chooseFile(take);
    Library::Make<ImageFileDialogView>(TemplateId::OPEN_FILE_DIALOG_STANDALONE, *world).onChosen = take;
}

} // namespace pino
