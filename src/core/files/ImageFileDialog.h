#pragma once
#include <filesystem>

#include "core/popups/PopupMediator.h"
#include "runtime/draw/SpritePtr.h"
#include "runtime/layout/RecyclingList.h"

namespace pino {

class InputField;

// The folders and pictures of this machine, for platforms without a dialog of their own:
// TemplateId::OPEN_FILE_DIALOG_STANDALONE.
class ImageFileDialogView : public BasePopupView, public IListSource {
public:
    std::function<void(const std::string& file, const std::string& name)> onChosen; // its content

    void OnInstantiate() override;
    // Where the player's pictures usually are.
    static std::filesystem::path FirstFolder();
    // A folder is opened, a picture chosen. Nothing else happens to what is neither.
    void Open(const std::filesystem::path& path);
    const std::filesystem::path& Folder() const { return folder; }

    int CellCount() override { return int(entries.size()); }
    float CellSize(int) override { return 44; }
    std::string CellTemplate(int) override;
    void FillCell(SceneObject& cell, int index) override;

private:
    struct Entry {
        std::filesystem::path path;
        bool isFolder;
        bool wasAsked = false;
        SpritePtr preview = nullptr;
    };
    void OnTyped();
    void LoadPreview(int index);

    std::filesystem::path folder;
    std::vector<Entry> entries;
    RecyclingList* list = nullptr;
    TimeShown* folderShown = nullptr;
    InputField* place = nullptr;
};

// One of its rows.
class FileItem : public Component {
public:
    std::filesystem::path path;
    void OnInstantiate() override;
};

class ImageFileDialogMediator : public PopupMediator<ImageFileDialogView> {
public:
    void OnInstantiate() override { priority = PopupPriority::NOTICE; }
};

} // namespace pino
