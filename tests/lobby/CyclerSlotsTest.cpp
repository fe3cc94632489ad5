/*
 * Feeds hand-made champions and awards into CyclerSlots of a running client and checks which
 * entries it keeps and in which order. Order reduces the entries to their types, so one comparison
 * shows what was added, removed or moved. The later calls build on the entries that the earlier
 * ones left.
 */
#include "lobby/champions/CyclerSlots.h"

#include <gtest/gtest.h>

#include "base/Encoding.h"
#include "core/assets/AssetIds.h"
#include "core/config/AppConfig.h"
#include "events/AppEvent.h"
#include "people/PlayerInfo.h"
#include "practice/House.h"
#include "runtime/text/Localisation.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

using enum CyclerSlotType;

// Each test begins as a guest in the lobby, when the client has already loaded champions from the
// practice service.
struct Champions : testing::Test {
    Champions() {
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        driver.WaitFor("Button_Quickjoin", 20);
        driver.Run(1);
    }
    std::vector<CyclerSlotType> Order() {
        std::vector<CyclerSlotType> types;
        for (const CyclerSlot& slot : driver.Shared<CyclerSlots>().Entries()) types.push_back(slot.type);
        return types;
    }
    ClientDriver driver{{.language = "en"}};
};

TEST_F(Champions, TurnInTheirOrder) {
    auto& slots = driver.Shared<CyclerSlots>();
    EXPECT_TRUE(slots.IsReady()) << "the service knows somebody";
    EXPECT_TRUE(driver.FindShown("Text_Headline"));
    int told = 0;
    driver.client.Context().dispatcher.AddListener(AppEvent::CHAMPIONS_LOADED, this, [&] { ++told; });

    auto& people = driver.Service().House().people;
    // This is a copy, so the new uid below does not touch the player in the service.
    practice::Account somebody = *people.Online().front()->account;
    // Has to be built before the uid is changed: it stands for the player himself, and info for
    // somebody else.
    const TypedArray myself{Value(people.Info(somebody))};
    somebody.uid += 1000;
    const TypedArray info = people.Info(somebody);
    const TypedArray score{Int(120), Int(9)};
    const TypedObject blog{{"de", TypedArray{Utf("Neu"), Utf(""), Utf(""), Utf("")}},
                           {"*", TypedArray{Utf("New"), Utf(""), Utf(""), Utf("")}}};
    const TypedArray champion{Value(info), score}, newest{Value(info)}, round{Value(info), TypedArray{Int(90), Byte(200)}},
        wins{Value(info), TypedArray{Int(4)}};
    const TypedArray clan{Value(TypedArray{Int(7), EncodeBase64("Seven"), Utf("SVN"), Utf("")}), score};
    slots.CreateChampions({Value(champion), champion, champion, clan});
    slots.CreateLiveAwards({blog, newest, round, wins, champion});
    EXPECT_EQ(Order(), (std::vector{DAILY, MONTHLY, QUATERLY, CLAN, BLOG, NEWEST, ROUND, WINS, SCORE}));
    // The number travels in one byte and has to be read without a sign; otherwise 200 would become
    // -56.
    EXPECT_EQ(slots.Entries()[6].rounds, 200);
    // The client speaks English and the blog has no "en", so the text under "*" is taken.
    EXPECT_EQ(slots.Entries()[4].blog.title, "New");
    // One event for each of the two calls.
    EXPECT_EQ(told, 2);

    slots.CreateLiveAwards({TypedObject(), myself});
    EXPECT_EQ(Order(), (std::vector{DAILY, MONTHLY, QUATERLY, CLAN, ROUND, WINS, SCORE})) << "nobody greets himself";
    // Puts NEWEST behind SCORE, as the next comparison relies on.
    slots.CreateLiveAwards({TypedObject(), newest});

    // What is empty or broken leaves the old one; what comes again goes to the end.
    const TypedArray nobody{Value(TypedArray()), score};
    slots.CreateChampions({Value(nobody), nobody, nobody, nobody});
    // Before this call the awards are ROUND, WINS, SCORE, NEWEST. The empty newest and the broken
    // wins change nothing, and the new round moves ROUND from the front to the end.
    slots.CreateLiveAwards({TypedObject(), TypedArray(), round, TypedArray{Utf("?")}});
    EXPECT_EQ(Order(), (std::vector{DAILY, MONTHLY, QUATERLY, CLAN, WINS, SCORE, NEWEST, ROUND}));

    slots.CreateLiveAwards({blog});
    driver.Dispatch(AppEvent::UNLOAD_SCENE, Scenes::LOBBY_SCENE); // at the table one may choose another language, too
    driver.Dispatch(AppEvent::LANGUAGE_SELECTED, std::string("de"));
    driver.Run(0.5);
    // The blog keeps its other languages, so the title changes without a new message from the
    // service.
    EXPECT_EQ(slots.Entries().back().blog.title, "Neu");
}

} // namespace
} // namespace pino
