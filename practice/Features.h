#pragma once
#include "FeatureHeaders.h" // all of practice/*/*.h
#include "practice/Gateway.h"
#include "practice/House.h"

namespace pino::practice {

// All that the service offers, a line for each. Who needs another feature gets it after the house.
struct Features {
    House& house;

    Gateway gateway{house};
    Admin admin{house};
    Start start{house};
    Campaigns campaigns{house};
    AccountCare accountCare{house};
    Login login{house, accountCare};
    Slots slots{house};
    Rewards rewards{house}; // before whoever tells the balance
    Items items{house};
    Avatars avatars{house};
    Profile profile{house, slots, avatars};
    Settings settings{house};
    Reports reports{house};
    PictureServer pictures{house, avatars};
    Shop shop{house, rewards};
    Ads ads{house}; // which the shop pays for
    Legal legal{house};
    Statistics statistics{house};
    Replays replays{house}; // of what the statistics keep
    Lobby lobby{house};
    Clans clans{house, campaigns};
    ClanLife clanLife{house, clans};
    Leagues leagues{house, lobby, clans};
    Champions champions{house, leagues};
    Tournaments tournaments{house, lobby};
    Talk talk{house};
    Friends friends{house, talk};
};

} // namespace pino::practice
