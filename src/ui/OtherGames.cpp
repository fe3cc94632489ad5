/*
 * Reads the names of the other games from the texts and makes one item for each. Title, icon and
 * link are all found through terms built from the name, so a game is added by texts alone.
 */
#include "ui/OtherGames.h"

#include <sstream>

#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/links/Links.h"
#include "core/links/WebService.h"
#include "ui/ImageView.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"

namespace pino {

std::vector<std::string> OtherGames(const Localisation& texts) {
    std::istringstream names(texts.Translate("game/family"));
    std::vector<std::string> games;
    // Names are split at white space. Of "a b c", with b as this game and no title for c, only a
    // is left.
    for (std::string name; names >> name;)
        if (name != thisGame && texts.Has("lang/games/" + name + "/title")) games.push_back(name);
    return games;
}

void OtherGamesView::OnInstantiate() {
    const auto games = OtherGames(GetWorld().System<Localisation>());
    for (const std::string& game : games) Add(game);
    Object().SetActive(!games.empty());
}

void OtherGamesView::Add(const std::string& game) {
    SceneObject& item = *Library::Instantiate(TemplateId::OTHER_GAME_ITEM, Object());
    World& world = GetWorld();
    SetLabelTerm(item, "Text_Appname", "lang/games/" + game + "/title");
    RequireChild(item, "Image_Appicon").Require<ImageView>().Init(world.System<Localisation>().Translate("lang/games/" + game + "/icon"));
    // The lambda keeps its own copy of the name, since the list ends with OnInstantiate. The
    // address is translated at the click, in the language of that moment.
    item.Require<KavrinButton>().onLinkClick.AddListener(this, [&world, game] {
        const std::string link = GameLinkTerm(world.System<AppConfig>().client, game);
        world.System<WebService>().OpenUrl(world.System<Localisation>().Translate(link));
    });
}

} // namespace pino
