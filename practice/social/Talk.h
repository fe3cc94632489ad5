#pragma once
#include <set>
#include <vector>

#include "base/Random.h"
#include "practice/Desk.h"

namespace pino::practice {

struct House;

// What players write to each other. Computer players answer, so that nobody writes in vain.
class Talk {
public:
    explicit Talk(House& house);

    // A computer player writes, when he has thought it over.
    void Write(std::string from, std::string to, std::string text);

private:
    struct Letter {
        double time; // to write it
        std::string from, to, text;
        int phrase = -1; // at the table, instead of a letter
    };
    void Step();
    void KeepLetter(const Player& sender, const std::string& to, const std::string& text);
    void HandOverLetters(Player& player);
    void OnRoomMessage(Player& player, const std::string& text);
    void OnQuickChat(Player& player, const TypedObject& parameters);
    void SayPhrase(const Player& player, int phrase);
    void OnPrivateMessage(Player& player, const TypedArray& arguments);
    void Deliver(Player& sender, Player& receiver, const std::string& text);
    void ThinkUpAnswer(const Player& computer, const Player& partner, const std::string& text);

    House& house;
    Random random;
    std::set<std::pair<std::string, std::string>> greeted; // by which computer player
    std::size_t said = 0; // of their answers
    std::vector<Letter> planned;
};

} // namespace pino::practice
