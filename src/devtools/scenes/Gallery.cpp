/*
 * Fills the widgets of the gallery template with sample values as soon as it is instantiated.
 * OnInstantiate links the tabs with the pages and then fills one group of widgets after another;
 * the groups don't depend on each other. Widgets are found by the names of their objects or by
 * type, so renaming an object in the template means changing it here too. What stays in motion
 * afterwards runs through listeners and the routine of the chips counter.
 */
#include "devtools/scenes/Gallery.h"

#include "core/assets/Library.h"
#include "runtime/input/Toggle.h"
#include "runtime/templates/Theme.h"
#include "ui/AvatarView.h"
#include "ui/ChipsCounterView.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/graphs/LineGraph.h"
#include "ui/graphs/PieGraph.h"
#include "ui/inputs/KavrinDropDown.h"
#include "ui/lists/FoldOutPage.h"
#include "ui/lists/PageItemScrollerView.h"
#include "ui/lists/PlayerItem.h"
#include "ui/pickers/ConfigurableValueView.h"
#include "ui/pickers/SpinnerView.h"
#include "ui/pickers/StepperView.h"
#include "ui/players/SkillRatingView.h"
#include "ui/players/SkillSelectorView.h"
#include "ui/scrolling/DragSnapper.h"

namespace pino::devtools {

// Again and again.
static Routine Win(ChipsCounterView* counter) {
    // Never ends: it starts with 1000, the value the counter already has, and adds 250 every three
    // seconds. It is started on the counter that it changes.
    for (int chips = 1000;; chips += 250) {
        counter->SetChips(chips);
        co_await Seconds(3);
    }
}

void Gallery::OnInstantiate() {
    ConnectPages();
    FillPlayers();
    FillPickers();
    FillLists();
    FillGraphs();
}

void Gallery::FillPlayers() {
    SceneObject& card = RequireChild(Object(), "Players");
    int number = 0;
    for (AvatarView* avatar : card.GetAllInChildren<AvatarView>()) {
        auto player = std::make_shared<PlayerInfo>(PlayerInfo{.name = "Anna", .roundsPlayed = 1234, .trust = 0.98, .level = 12});
        // The first three avatars get bot1 to bot3; then number stays at 3 and the uid is left
        // empty.
        if (number < 3) player->uid = "bot" + std::to_string(++number); // the last one has no picture
        avatar->Init(std::move(player));
    }
    card.GetInChildren<SkillRatingView>()->SetStars(3);
    auto* counter = card.GetInChildren<ChipsCounterView>();
    counter->SetChips(1000);
    counter->StartRoutine(Win(counter));
}

void Gallery::ConnectPages() {
    auto& pages = RequireChild(Object(), "Pages").Require<DragSnapper>();
    auto* tabs = &RequireChild(Object(), "Tabs").Require<ToggleGroup>();
    const auto toggles = tabs->Toggles();
    // Tabs and pages are linked both ways: a click on tab i opens page i, and a change of page, by
    // dragging too, activates its tab below. They are matched by index alone, so there must be a
    // tab for each page, in the same order.
    for (int i = 0; i < int(toggles.size()); ++i)
        toggles[std::size_t(i)]->onClick.AddListener(&pages, [&pages, i] { pages.SetScreen(i); });
    pages.onScreenChanged.AddListener(tabs, [tabs](int page) { tabs->Activate(tabs->Toggles()[std::size_t(page)]); });
}

void Gallery::FillPickers() {
    auto& rounds = RequireChild(Object(), "Stepper_Rounds").Require<StepperView>();
    // The values come before the choice, here and below, and each chosen value is one of those
    // offered.
    rounds.CreateValueList(1, 1000);
    rounds.SetValue(12);
    auto& bet = RequireChild(Object(), "Stepper_Bet").Require<StepperView>();
    bet.SetValues({0, 10, 25, 50, 100, 250, 500, 1000, 2500, 5000, 10000});
    bet.SetValue(1000);
    auto& trust = RequireChild(Object(), "Number_Trust").Require<ConfigurableValueView>();
    // Set before the values, so that any text made from them already has the sign: 50 becomes "50
    // %".
    trust.valueToString = [](int percent) { return std::to_string(percent) + " %"; };
    trust.SetValues({0, 25, 50, 75, 100});
    trust.SetValue(50);
    RequireChild(Object(), "Skill_Selector").Require<SkillSelectorView>().SetValue(2);
    RequireChild(Object(), "Dropdown_Country")
        .Require<KavrinDropDown>()
        .SetOptions({"Argentina", "Australia", "Austria", "Belgium", "Brazil", "Canada", "Denmark", "Finland", "France",
                     "Germany", "Great Britain", "Greece", "Ireland", "Italy", "Japan", "Mexico", "Netherlands", "Norway",
                     "Poland", "Portugal", "Spain", "Sweden", "Switzerland", "United States"});
    auto& button = RequireChild(Object(), "Button_Spinner").Require<KavrinButton>();
    // Each click makes a new spinner, which starts with the number chosen last, at first 20.
    button.onClick.AddListener(&button, [&button, this] {
        auto& spinner = Library::Make<SpinnerView>(TemplateId::SUBPOPUP_SPINNER, Object());
        spinner.SetIcon(TextIcon::CHIP);
        spinner.Init({5, 10, 20, 50, 100, 250, 500, 1000, 2500}, chips);
        spinner.onOkay.AddListener(&button, [&button, this](const std::string& text) {
            // The spinner hands back text, so it is read by the rules of the player's language. If
            // it is no number, chips keeps its value.
            chips = GetWorld().System<Localisation>().GetCulture().ReadNumber(text).value_or(chips);
            button.SetText(text);
        });
    });
}

void Gallery::FillLists() {
    const auto players = [](std::initializer_list<const char*> names, bool areOnline) {
        std::vector<DataItemPtr> items;
        for (const char* name : names) {
            auto info = std::make_shared<PlayerInfo>();
            info->name = name;
            // The two characters are added as numbers, not joined: for Anna 65 + 110 gives bot175.
            info->uid = "bot" + std::to_string(name[0] + name[1]);
            info->skill = 7.f * float(items.size());
            info->roundsPlayed = 1234;
            info->client = "ios";
            info->trust = 0.98;
            // The size before the item is added serves as its index, so the levels run 3, 10, 17
            // and the skills 0, 7, 14.
            info->level = int(items.size()) * 7 + 3;
            RequestedPlayer player{info};
            player.status->isOnline = areOnline;
            items.push_back(std::make_shared<PlayerItem>(player));
        }
        return items;
    };
    const auto online = players({"Anna", "Bernd", "Clara", "David", "Emma"}, true), offline = players({"Fritz", "Greta"}, false);
    enum class Friends { ONLINE, OFFLINE };
    auto& page = RequireChild(Object(), "FoldOuts").Require<FoldOutPage>();
    // Both keys are made known here before SetFoldOut refers to them, which it does in another
    // order.
    page.Init({Friends::ONLINE, Friends::OFFLINE});
    page.SetFoldOut(Friends::OFFLINE, {.items = offline, .term = "Offline", .itemTemplate = TemplateId::FRIENDS_BROWSER_FRIEND});
    page.SetFoldOut(Friends::ONLINE, {.items = online, .term = "Online", .itemTemplate = TemplateId::FRIENDS_BROWSER_FRIEND});
    auto& results = RequireChild(Object(), "Results").Require<PageItemScrollerView>();
    results.SetData(players({"Hanna", "Ivo", "Jana"}, true), TemplateId::FRIENDS_BROWSER_FRIEND);
}

void Gallery::FillGraphs() {
    const auto color = [&](const char* role) { return GetWorld().System<Theme>().GetColor(role); };
    std::vector<Vec2> own, average;
    float sum = 12000;
    for (int i = 1; i <= 30; ++i) {
        // Steps that look random but are the same on each visit, from -800 to 899: the first is
        // 1119 - 800, which leads to 12319, the second 538 - 800, which leads to 12057.
        sum += float(i * 7919 % 1700) - 800;
        own.push_back({float(i), sum});
        average.push_back({float(i), 12000 + float(i) * 30});
    }
    Object().GetInChildren<LineGraph>()->SetLines({{own, color("accent"), "Chips"}, {average, color("positive"), "Everybody", 2, 0}});
    // The slices add up to 100, so each value can be read as a percentage.
    Object().GetInChildren<PieGraph>()->SetSlices({{45, color("accent"), "Suit\ngames"},
                                                   {24, color("positive"), "Durch"},
                                                   {16, color("negative"), "Bettel"},
                                                   {8, color("quiet"), "Passed"},
                                                   {7, color("felt-light"), "Others"}});
}

} // namespace pino::devtools
