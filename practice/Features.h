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
    Login login{house};
    Profile profile{house};
    Settings settings{house};
    Reports reports{house};
    PictureServer pictures{house};
    Legal legal{house};
    Statistics statistics{house};
    Lobby lobby{house};
    Friends friends{house};
    Talk talk{house};
};

} // namespace pino::practice
