/*
 * Checks that asset ids keep their numbers and paths, that template files on disk are spelled
 * exactly like the paths of their ids, and that the sound setting decides what is heard and felt.
 * The asset tests need no world: they read the id tables through InfoOf and compare them with the
 * folder that AssetPath names. The sound test puts a recording device into SoundPlayer, drives
 * SoundService, and reads back what reached the device.
 */
#include <filesystem>
#include <gtest/gtest.h>

#include "base/AssetFiles.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/sound/SoundService.h"
#include "runtime/sound/RecordingSoundDevice.h"
#include "wiring/BaseContext.h"

namespace pino {

TEST(Assets, NumbersAndPathsAreFixed) {
    EXPECT_EQ(static_cast<int>(TemplateId::POPUP_URL), 158);
    EXPECT_EQ(static_cast<int>(TemplateId::REPORTING_ATTACHMENT), 448);
    EXPECT_EQ(static_cast<int>(Sounds::WINSOUNDMEDIUM), 21);
    EXPECT_EQ(static_cast<int>(DataAssetId::TOOLTIP_BUBBLE_MATERIALS_RIGHT_DOWN), 46);
    EXPECT_EQ(InfoOf(TemplateId::POPUP_RATEUS).path, "Lobby_Popups/Popup_RateUs");
    EXPECT_EQ(InfoOf(TemplateId::SHOP_ROW).path, "Lobby_Templates/Shop/Shop_Row");
    EXPECT_EQ(InfoOf(Atlases::LEVEL_ITEMS).path, "level_items");
    EXPECT_EQ(InfoOf(TemplateId::NONE).path, "");
    // A number outside the list gives an empty path, just as NONE does.
    EXPECT_EQ(InfoOf(TemplateId(9999)).path, "");
    EXPECT_EQ(FindTemplateId("REPORTING_ATTACHMENT"), TemplateId::REPORTING_ATTACHMENT);
    EXPECT_EQ(FindTemplateId("Background"), TemplateId::NONE);
}

// A file whose name differs by one capital would never be found again.
TEST(Assets, TemplateFilesAreSpelledLikeTheirIds) {
    const auto lower = [](std::string text) {
        // std::tolower is undefined for negative values, which a plain char outside ASCII can
        // have, hence the cast to unsigned char.
        for (char& c : text) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
        return text;
    };
    // Keyed by the lower-case path, so a file that differs only in capitals still finds its entry
    // and the exact spelling can then be compared.
    std::map<std::string, std::string> known;
    for (int number = 1; number <= 448; ++number) {
        const std::string path(InfoOf(TemplateId(number)).path);
        known[lower(path)] = path;
    }
    const auto root = AssetPath("templates");
    for (const auto& file : std::filesystem::recursive_directory_iterator(root)) {
        const auto path = std::filesystem::relative(file.path(), root).replace_extension().generic_string();
        const auto found = known.find(lower(path));
        // Folders and files that no id names pass; only another spelling of a known path fails.
        EXPECT_TRUE(found == known.end() || found->second == path) << path;
    }
}

TEST(SoundService, PlaysAsTheSettingAllows) {
    Clock clock;
    World world(clock);
    auto owned = std::make_unique<RecordingSoundDevice>();
    // Taken before the move empties owned; it stays valid only while SoundPlayer keeps the device.
    auto& device = *owned;
    world.System<SoundPlayer>().SetDevice(std::move(owned));
    auto& sounds = world.System<SoundService>();

    struct Case {
        SoundSetting setting;
        float volume;
        int vibrations;
    };
    for (const Case& c : {Case{SoundSetting::SOUND_ONLY, 0.4f, 0}, Case{SoundSetting::VIBRATION, 0, 1},
                          Case{SoundSetting::BOTH, 0.4f, 1}, Case{SoundSetting::MUTE, 0, 0}}) {
        device.vibrations = 0;
        sounds.Configure(c.setting);
        sounds.Play(Sounds::CLICK);
        sounds.Vibrate();
        // A silent setting still sends the sound to the device, at volume 0, so there is an entry
        // to look at in all four cases.
        EXPECT_EQ(device.played.back().sound, "generic/Click");
        EXPECT_EQ(device.played.back().volume, c.volume);
        EXPECT_EQ(device.vibrations, c.vibrations);
    }

    sounds.Configure(SoundSetting::BOTH);
    sounds.PlayLoop(Sounds::SPINSOUND);
    sounds.PlayLoop(Sounds::SPINSOUND); // on the same source
    // The second PlayLoop adds an entry of its own, so the loop it replaces is now the last but
    // one.
    EXPECT_TRUE(device.played[device.played.size() - 2].isStopped);
    sounds.StopLoop(Sounds::SPINSOUND);
    EXPECT_TRUE(device.played.back().isStopped);
}

} // namespace pino
