#pragma once
#include <array>

namespace pino::practice {

// Players without a name and a picture of their own are called after one of these, and look like it.
struct Animal {
    const char* picture; // assets/portraits/fox.svg
    float crown;         // where a hat sits on it
    const char *german = nullptr, *english = nullptr; // nobody wants to be called one of the last
};
constexpr std::array<Animal, 16> ANIMALS{{{"fox", 34, "Fuchs", "Fox"},
                                          {"owl", 31, "Uhu", "Owl"},
                                          {"panda", 34, "Panda", "Panda"},
                                          {"rabbit", 41, "Hase", "Hare"},
                                          {"lion", 33, "Löwe", "Lion"},
                                          {"penguin", 31, "Pinguin", "Penguin"},
                                          {"cat", 35, "Kater", "Tomcat"},
                                          {"frog", 46, "Frosch", "Frog"},
                                          {"bear", 33, "Bär", "Bear"},
                                          {"raccoon", 36, "Waschbär", "Raccoon"},
                                          {"badger", 35, "Dachs", "Badger"},
                                          {"hedgehog", 28, "Igel", "Hedgehog"},
                                          {"koala", 35, "Koala", "Koala"},
                                          {"sheep", 25},
                                          {"pig", 35},
                                          {"dog", 32}}};
constexpr std::size_t NAMED_ANIMALS = 13;

} // namespace pino::practice
