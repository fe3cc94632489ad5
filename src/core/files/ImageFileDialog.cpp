/*
 * Lets the player browse folders in a popup and choose a picture. The start, the button, a typed
 * path and a click on a cell all lead to Open, which either lists a folder or hands over a file
 * and closes the dialog. The list fetches its rows through FillCell, which also asks for previews.
 * These are decoded beside the main work and find their entry again by index and path.
 */
#include "core/files/ImageFileDialog.h"

#include <algorithm>
#include <cstdlib>

#include "base/AssetFiles.h"
#include "base/Encoding.h"
#include "core/views/PopupContainer.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Sprites.h"
#include "runtime/input/InputField.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

namespace {

namespace fs = std::filesystem;

constexpr int previewSize = 64;
// That is 20 * 1,048,576 = 20,971,520 bytes. It limits previews only: a larger file can still be
// chosen.
constexpr std::uintmax_t largestPreview = 20 << 20; // files beyond are not looked into

// Goes by the name alone and ignores case, so "A.JPG" counts. It filters the listing; a typed path
// to another kind of file is still handed over by Open.
bool IsPicture(const fs::path& path) {
    const std::string ending = ToLower(path.extension().string());
    return ending == ".png" || ending == ".jpg" || ending == ".jpeg";
}

} // namespace

void ImageFileDialogView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    list = Object().GetInChildren<RecyclingList>();
    list->SetSource(*this);
    folderShown = &list->Object().AddComponent<TimeShown>();
    place = Object().GetInChildren<InputField>();
    place->onSubmit.AddListener(this, &ImageFileDialogView::OnTyped);
    OnClick(*this, "Button_Up", [this] { Open(folder.parent_path()); });
    // Comes last, because Open uses the list, the input field and folderShown set above.
    Open(FirstFolder());
}

// Takes the first of the two picture folders that exists below HOME, then HOME itself, then the
// root. The error code keeps a failed look from throwing.
fs::path ImageFileDialogView::FirstFolder() {
    const char* home = std::getenv("HOME");
    std::error_code none;
    for (const char* name : {"Pictures", "Bilder"})
        if (home && fs::is_directory(fs::path(home) / name, none)) return fs::path(home) / name;
    return home ? home : "/";
}

void ImageFileDialogView::OnTyped() { Open(folder / place->GetText()); } // a whole path leads there from anywhere

void ImageFileDialogView::Open(const fs::path& path) {
    std::error_code error;
    if (fs::is_regular_file(path, error)) {
        folder = path.parent_path(); // a typed path may lead to another one
        // One that cannot be read is no picture, which the player hears.
        if (onChosen) onChosen(ReadFile(path).value_or(""), CleanUtf8(path.stem().string()));
        // Comes after the callback, since onChosen is a member of this view, and returns at once
        // so that nothing below touches it.
        return Object().Destroy();
    }
    std::vector<Entry> found;
    // Errors end the loop instead of throwing. A path that cannot be opened gives an empty list,
    // and a failure midway keeps the entries found so far.
    for (fs::directory_iterator entry(path, fs::directory_options::skip_permission_denied, error), end; !error && entry != end;
         entry.increment(error)) {
        std::error_code none;
        const bool isFolder = entry->is_directory(none);
        if (!entry->path().filename().string().starts_with('.') && (isFolder || IsPicture(entry->path())))
            found.push_back({entry->path(), isFolder});
    }
    // False sorts before true, so !isFolder puts folders first; within each group names are
    // ordered without regard to case. A folder "Zoo" comes before "a.png".
    std::ranges::sort(found, {}, [](const Entry& entry) { return std::pair(!entry.isFolder, ToLower(entry.path.filename().string())); });
    folder = (path / "").parent_path(); // without a slash at its end, which would be a folder of its own to go up from
    // Must be in place before Reload, since FillCell looks up its entry here by index.
    entries = std::move(found);
    place->SetText(folder.string());
    RequireChild(Object(), "Text_Empty").SetActive(entries.empty());
    list->Reload();
    folderShown->Restart();
}

std::string ImageFileDialogView::CellTemplate(int) { return "Application_Templates/File_Item"; }

void ImageFileDialogView::FillCell(SceneObject& cell, int index) {
    Entry& entry = entries[std::size_t(index)];
    SetLabelText(cell, "Text_Name", entry.path.filename().string());
    RequireChild(cell, "Icon_Folder").SetActive(entry.isFolder);
    RequireChild(cell, "Icon_File").SetActive(!entry.isFolder && !entry.preview);
    RequireChild(cell, "Image").SetActive(entry.preview != nullptr);
    RequireChild(cell, "Image").Require<Image>().SetSprite(entry.preview);
    cell.Require<FileItem>().path = entry.path;
    // Cells are filled again and again, so the flag is set with the first request. A picture that
    // failed to decode is not tried again either.
    if (!entry.isFolder && !std::exchange(entry.wasAsked, true)) LoadPreview(index);
}

void FileItem::OnInstantiate() {
    // The path is read at the click, not now: FillCell gives a reused cell another one.
    Object().Require<Button>().onClick.AddListener(this, [this] { Object().GetInParents<ImageFileDialogView>()->Open(path); });
}

void ImageFileDialogView::LoadPreview(int index) {
    const fs::path path = entries[std::size_t(index)].path;
    // The outer function uses only its copies of path and index. Everything that touches the view
    // is in the function it returns, which first checks that the view still exists.
    GetWorld().System<Sprites>().DoBeside([path, index, self = Ref<ImageFileDialogView>(this)]() -> SideThread::Result {
        std::error_code none;
        // When the size cannot be found, file_size returns the largest possible number, which
        // fails this test, so the file is not read.
        const auto file = fs::file_size(path, none) < largestPreview ? ReadFile(path) : std::nullopt;
        const auto picture = file ? DecodePicture(*file) : std::nullopt;
        if (!picture || picture->IsEmpty()) return [] {};
        // Cropping first keeps the proportions: 800 by 600 becomes 600 by 600, then 64 by 64.
        return [=, preview = Scaled(CroppedToSquare(*picture), previewSize, previewSize)] {
            // Meanwhile the dialog may have closed or opened another folder. The index may then be
            // too large or belong to another file, hence the comparison of paths.
            if (!self || index >= int(self->entries.size()) || self->entries[std::size_t(index)].path != path) return;
            // Names are used again, so that long folders do not fill the memory.
            self->entries[std::size_t(index)].preview = self->GetWorld().System<Sprites>().AddWithSmaller(
                "file_preview_" + std::to_string(index), preview, previewSize);
            self->list->RefreshCells();
        };
    });
}

} // namespace pino
