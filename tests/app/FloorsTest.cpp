/*
 * Checks the includes under src against the table of floors in docs/architecture.md. ReadFloors
 * turns the table into a place per folder; the test then lets a file include only from floors
 * further down or from its own flat.
 */
#include <filesystem>
#include <gtest/gtest.h>
#include <sstream>

#include "base/AssetFiles.h"

namespace pino {

namespace {

struct Place {
    int floor; // from above
    int flat;  // folders that are one, such as core + ui, share it
};

// From the table in docs/architecture.md: a row is a floor, "," stands between neighbours.
std::map<std::string, Place> ReadFloors() {
    std::map<std::string, Place> floors;
    std::istringstream text(ReadFile("docs/architecture.md").value());
    int floor = 0, flat = 0;
    // The floor is simply the line's number, as only its order counts. The flat grows with each
    // line too, so no two rows share one.
    for (std::string line; std::getline(text, line); ++floor, ++flat) {
        if (!line.starts_with("| `")) continue;
        const std::string cell = line.substr(0, line.find('|', 1));
        // With "| `core` + `ui`, `events` |" as the first line, core and ui get {0, 0}, and the
        // comma puts events at {0, 1}: the same floor but another flat, so neither side may
        // include the other.
        for (std::size_t at = 0; (at = cell.find_first_of("`,", at)) != cell.npos; ++at) {
            if (cell[at] == ',') {
                ++flat;
                continue;
            }
            const std::size_t end = cell.find('`', at + 1);
            floors[cell.substr(at + 1, end - at - 1)] = {floor, flat};
            at = end;
        }
    }
    return floors;
}

} // namespace

// Run from the project's folder, as ./test does.
TEST(Floors, IncludesRunDownwards) {
    const auto floors = ReadFloors();
    constexpr std::string_view include = "\n#include \"";
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
        if (!entry.is_regular_file()) continue;
        // The second part of the path: "core" for src/core/files/A.h.
        const std::string folder = std::next(entry.path().begin())->string();
        ASSERT_TRUE(floors.contains(folder)) << folder << " has no floor in docs/architecture.md";
        const Place from = floors.at(folder);
        // The added line break lets the search find an include on the very first line.
        const std::string code = "\n" + ReadFile(entry.path()).value();
        for (std::size_t at = 0; (at = code.find(include, at)) != code.npos;) {
            at += include.size();
            const auto to = floors.find(code.substr(at, code.find_first_of("/\"", at) - at));
            if (to == floors.end()) continue; // not ours
            EXPECT_TRUE(to->second.floor > from.floor || to->second.flat == from.flat)
                << entry.path() << " includes a file of " << to->first;
        }
    }
}

} // namespace pino
