#pragma once
#include "FeatureHeaders.h" // all of practice/*/*.h
#include "practice/Gateway.h"
#include "practice/House.h"
#include "practice/leagues/Leagues.h"
#include "practice/legal/Legal.h"
#include "practice/lobby/Champions.h"
#include "practice/legal/Legal.h"
#include "practice/lobby/Lobby.h"
#include "practice/login/AccountCare.h"
#include "practice/login/Login.h"
#include "practice/pictures/PictureServer.h"
#include "practice/profile/Avatars.h"
#include "practice/profile/Items.h"
#include "practice/profile/Profile.h"
#include "practice/reports/Reports.h"
#include "practice/settings/Settings.h"
#include "practice/social/Friends.h"
#include "practice/social/Talk.h"
#include "practice/start/Start.h"
#include "practice/login/Login.h"
#include "practice/pictures/PictureServer.h"
#include "practice/profile/Profile.h"
#include "practice/reports/Reports.h"
#include "practice/rewards/Rewards.h"
#include "practice/settings/Settings.h"
#include "practice/shop/Ads.h"
#include "practice/shop/Shop.h"
#include "practice/slots/Slots.h"
#include "practice/social/Friends.h"
#include "practice/social/Talk.h"
#include "practice/start/Start.h"
#include "practice/statistics/Replays.h"
#include "practice/statistics/Statistics.h"
#include "practice/tournaments/Tournaments.h"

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
    Clans clans{house};
    ClanLife clanLife{house, clans};
    Leagues leagues{house, lobby, clans};
    Champions champions{house, leagues};
    Tournaments tournaments{house, lobby};
    Talk talk{house};
    Friends friends{house, talk};
};

} // namespace pino::practice
