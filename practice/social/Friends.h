#pragma once
#include "practice/Desk.h"

namespace pino::practice {

struct House;
class Talk;

// Lists of players with what they are doing, and who is whose friend.
class Friends {
public:
    Friends(House& house, Talk& talk);

private:
    void LogIn(Player& player, TypedObject& answer);

    // Clients tell of a change on both ways; what counts is what the gateway answers to.
    void OnRelationship(Player&, const TypedArray&) {}
    void Add(const GatewayRequest& request, nlohmann::json& answer);
    void Remove(const GatewayRequest& request, nlohmann::json& answer);
    void Get(const GatewayRequest& request, nlohmann::json& answer);

    void OnUsers(Player& player, const TypedArray& arguments);
    void OnUsersByUid(Player& player, const TypedArray& arguments);
    void OnUser(Player& player, const TypedArray& arguments);
    TypedArray Status(const Player* player) const; // none: somebody who is away

    void Answer(const std::string& computer, const Account& asker);

    House& house;
    Talk& talk;
};

} // namespace pino::practice
