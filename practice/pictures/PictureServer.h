#pragma once
#include "practice/Desk.h"

namespace pino::practice {

class Avatars;
struct House;

// Players' pictures, card decks, card backs and table cloths.
//
//     avatar_get.php                    a player's picture
//     media/<platform>/<bundle>/<version>/catalog_<version>.json
//                                       {"deck_qv_pinochle": ["decks/qv_pinochle.json"], ...}: the files of each
//                                       set of pictures, below media/
//     media/decks/qv_pinochle.json      {"hearts_01": "<svg ...", ...}: a whole deck
//     asset-bundles/v4/                 cardBacks/254x408/cb_1.png, tables/tbl_2.jpg
class PictureServer {
public:
    PictureServer(House& house, const Avatars& avatars);
    ~PictureServer();

private:
    Desk::Http Avatar(const HttpRequest& request);
    Desk::Http Media(const HttpRequest& request);
    Desk::Http Content(const HttpRequest& request);
    HttpResponse Draw(const std::string& path);

    House& house;
    const Avatars& avatars;
    class Drawn;
    static Drawn& Common();
    std::unique_ptr<Drawn> players; // their pictures
};

} // namespace pino::practice
