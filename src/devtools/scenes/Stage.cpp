/*
 * Builds the lobby or a table as a running game whose server, backend and web are fakes, and lets
 * a scene's script act in it. The stage first creates the layers, then starts a context that maps
 * the features of that place and logs in a test user; once shown, it waits for the card pictures
 * and runs the script. Web requests are answered from the program's own files while OnFrame steps
 * the client. Buttons and templates of the scene share one canvas, which is made when first
 * needed.
 */
#include "devtools/scenes/Stage.h"

#include <nlohmann/json.hpp>

#include "base/AssetFiles.h"
#include "clans/ClanBindings.h"
#include "connection/ConnectionBindings.h"
#include "connection/backend/BackendErrorPopupCommand.h"
#include "connection/backend/BackendResponseEvent.h"
#include "connection/backend/Payments.h"
#include "connection/preferences/PreferenceStore.h"
#include "connection/server/Pinger.h"
#include "connection/server/Questions.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "core/CoreServices.h"
#include "core/assets/Library.h"
#include "core/backgrounds/BackgroundView.h"
#include "core/config/AppVersions.h"
#include "core/config/ClientSetup.h"
#include "core/popups/PopupBindings.h"
#include "core/popups/PopupCommands.h"
#include "core/popups/PopupLayers.h"
#include "core/popups/PopupModel.h"
#include "core/scenes/RoomModel.h"
#include "core/scenes/SceneLoader.h"
#include "core/screens/ScreenModel.h"
#include "core/screens/TransitionService.h"
#include "events/AppEvent.h"
#include "events/SharedEvents.h"
#include "game/GameBindings.h"
#include "game/cards/CardAtlas.h"
#include "game/table/GameConfig.h"
#include "help/HelpBindings.h"
#include "integrations/NoOutsideServices.h"
#include "legal/LegalBindings.h"
#include "lobby/LobbyBindings.h"
#include "login/LoginBindings.h"
#include "marketing/MarketingBindings.h"
#include "net/Http.h"
#include "profile/ProfileBindings.h"
#include "profile/Settings.h"
#include "profile/inventory/Inventory.h"
#include "profile/levels/Leveling.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Sprites.h"
#include "runtime/input/Button.h"
#include "runtime/input/Input.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/Groups.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Templates.h"
#include "settings/SettingsBindings.h"
#include "shop/ShopBindings.h"
#include "shop/rewards/RewardBindings.h"
#include "shop/slots/SlotBindings.h"
#include "social/SocialBindings.h"
#include "statistics/StatisticsBindings.h"
#include "table/TableBindings.h"
#include "tournaments/TournamentBindings.h"
#include "tutorial/TutorialBindings.h"
#include "ui/Labels.h"

namespace pino::devtools {

void LogInAs(KavrinUser& user, const std::shared_ptr<PlayerInfo>& player) {
    const bool hasPremium = player->status == PlayerStatusType::PREMIUM;
    // The record carries the player's uid as dbid and a premium amount that is zero unless his
    // status is PREMIUM, so that both tell the same.
    user.Init(player->name, player, TypedObject{{"dbid", player->uid}, {"roundsPlayed", Int(player->roundsPlayed)},
                                                {"chips", Int(10000)}, {"premium", Long(hasPremium ? 86400 : 0)}});
}

// --- All features in one context

namespace {

// A plain picture for the table, drawn from this text instead of a file; LogIn registers it as the
// sprite "cloth".
constexpr const char* tableCloth = "<svg xmlns='http://www.w3.org/2000/svg' width='192' height='120'>"
                                   "<rect width='192' height='120' rx='14' fill='#7a2838'/></svg>";

// Maps what the game asks for and logs the test user in. Setup, preferences and secrets belong to
// the context; the web client belongs to the stage and is only referred to, so the stage has to
// outlive its use here.
class TestBaseContext : public BaseContext {
public:
    TestBaseContext(Stage::Place aPlace, IHttpClient& aWeb) : BaseContext(ContextType::TEST), place(aPlace), web(aWeb) {}
    void mapBindings() override;

private:
    void MapOutside();
    void LogIn();

    const Stage::Place place;
    IHttpClient& web;
    ClientSetup setup;
    MemoryStore<IPreferenceStore> preferences;
    MemoryStore<ISecretStore> secrets;
};

// The fakes are bound under the interface and their own type together, so that the game and a
// script that sets answers meet the same object.
void TestBaseContext::MapOutside() {
    Bind<ClientSetup>().ToValue(setup).CrossContext();
    Bind<IHttpClient>().ToValue(web).CrossContext();
    Bind<IPreferenceStore>().ToValue(preferences).CrossContext();
    Bind<ISecretStore>().ToValue(secrets).CrossContext();
    BindNoOutsideServices(*this);

    RegisterCrossContextEvents<ServerCommandTypes>();
    RegisterCrossContextEvents<SocketEvent>();
    RegisterCrossContextEvents<BackendResponseEvent>();
    Bind<IServer, FakeServer>().To<FakeServer>().ToSingleton().CrossContext();
    Bind<IBackend, FakeBackend>().To<FakeBackend>().ToSingleton().CrossContext();
    BindCrossContextSingleton<Payments>();
    BindCrossContextSingleton<Questions>();
    BindCrossContextSingleton<Pinger>();
    commandBinder.Bind(BackendResponseEvent::ERROR).To<BackendErrorPopupCommand>();
}

// LogIn fetches instances, so it stands at the end, when everything it asks for has been bound.
// Events are shared first, before features bind commands to them.
void TestBaseContext::mapBindings() {
    for (const TypeKey events : SharedEvents()) ShareEvents(events);
    MapOutside();
    BindCoreServices(*this);
    BindCrossContextSingleton<AppVersions>();
    BindCrossContextSingleton<RoomModel>();
    BindCrossContextSingleton<SceneLoader>();
    BindCrossContextSingleton<ScreenModel>();
    BindCrossContextSingleton<TransitionService>();
    MapFeatures(*this, MapAccount, MapClans, MapComeback, MapConnection, MapHeldRewards, MapHelp, MapLegal, MapLobbyNews,
                MapMarketing, MapPopups, MapProfile, MapSettings, MapShop, MapSlotMachineModel, MapSocial, MapStatistics,
                MapTournaments, MapTutorial, MapLevelBar);
    // MapTableModels is in both branches; the views, commands and popups of a table are mapped
    // only there, and the lobby's screens only in the lobby.
    if (place == Stage::Place::TABLE)
        MapFeatures(*this, MapTableModels, MapTableCommands, MapTableViews, MapTablePopups, MapTableChat);
    else
        MapFeatures(*this, MapTableModels, MapLobby, MapLevelUp, MapOwnProfile, MapItems, MapPrivacy,
                    MapRewards, MapSlotMachine, MapShopScreen, MapFriends, MapLobbyClans, MapCompetition);
    Bind<IAnalyticsService>().To<DummyAnalyticsService>().ToSingleton().CrossContext();
    commandBinder.Bind(AppEvent::BACK_BUTTON).To<ClosePopupCommand>();
    LogIn();
}

void TestBaseContext::LogIn() {
    if (place == Stage::Place::LOBBY) GetInstance<GameConfig>()->tutorialAvailable = false;
    const PlayerInfo user{.uid = "7", .name = FakeServer::testUser, .client = "sa", .status = PlayerStatusType::PREMIUM,
                          .skill = 21, .roundsPlayed = 1234, .trust = 0.97, .level = 12};
    LogInAs(*GetInstance<KavrinUser>(), std::make_shared<PlayerInfo>(user));
    GetInstance<LoginData>()->verified = true;
    // Gives the user one of each free deck in the JSON form that Inventory reads, before a deck is
    // chosen below.
    Json decks = Json::array();
    for (const CardDeck deck : FreeDecks()) decks.push_back({{"item", DeckItemId(deck)}, {"amount", 1}});
    GetInstance<Inventory>()->Read(decks);
    GetInstance<Settings>()->SetDeck(CardDeck::QV_FRENCH); // in every language
    GetInstance<Settings>()->SetQuality(QualitySetting::HIGH);
    GetInstance<Settings>()->SetTermsConfirmed(true); // he may chat at once
    auto& leveling = *GetInstance<Leveling>();
    leveling.SetLevel(12, 100);
    leveling.SetCurrentXp(40);
    // The three ids have to be keys of the atlas set below, which leads from them to sprites:
    // tbl_3 goes to "cloth", the picture registered on the next line.
    leveling.selectedCardBackId = "cb_4", leveling.selectedTableId = "tbl_3", leveling.selectedShape = "avts_0";
    GetWorld().System<Sprites>().AddFile("cloth", GetWorld().System<Sprites>().Read(tableCloth));
    leveling.SetItemAtlas({{"cb_4", "decks/french/card_back"}, {"tbl_3", "cloth"}, {"avts_0", "portraits/bear"}});
    // These three questions get the same answer, one table and one card back with the ids selected
    // above. It comes back as an event of the question's own type; the question is captured by
    // value because the loop is over when somebody asks.
    for (const auto question : {ServerCommandTypes::UNLOCKS_LEVELING_ALL, ServerCommandTypes::UNLOCKS_TABLES, ServerCommandTypes::UNLOCKS_CARD_BACKS})
        GetInstance<FakeServer>()->answers[question] = [this, question](const TypedArray&) {
            const auto item = [](const char* id, LevelItemType type) { return Value(TypedArray{id, Short(3), Short(type), Byte(0)}); };
            dispatcher.Dispatch(question, TypedArray{item("tbl_3", LevelItemType::TABLE), item("cb_4", LevelItemType::CARD_BACK)});
        };
    GetInstance<RoomModel>()->currentRoom = place == Stage::Place::TABLE ? RoomType::GAME : RoomType::LOBBY;
    if (place == Stage::Place::TABLE) GetInstance<ScreenModel>()->SetScreen(AppScreen::GAME);
}

} // namespace

// --- The stage

void Stage::OnInstantiate() {
    // The layers stand before the context starts, so that the features find them.
    if (place == Place::TABLE) {
        GetWorld().System<Templates>().Instantiate("Game_Templates/Game_Scene", &Object(), "Game_Scene");
    } else {
        AddLobbyLayers(Object());
    }
    StartContext<TestBaseContext>(*this, place, web);
    if (place == Place::LOBBY)
        Library::Instantiate(TemplateId::CAMERA_SYSTEM, Object())
            ->GetInChildren<BackgroundView>()
            ->Show(BackgroundView::Background::PLAIN);
}

// Without cards there is nothing to see.
Routine Stage::Begin() {
    const auto& cards = GetWorld().System<CardAtlas>();
    while (!cards.GetBack()) co_await NextFrame();
    // The script runs inside this routine and gets a stage whose context and card pictures are
    // ready.
    co_await script(*this);
}

// A small deck, and cards of the program as pictures from the web: "http://stage/decks/french/clubs_01.svg"
HttpResponse Stage::Answer(const HttpRequest& request) const {
    const std::string path = request.Path();
    // A picture that cannot be read becomes an empty text, so the deck is served all the same.
    const auto read = [](const char* picture) { return ReadFile(AssetPath(picture)).value_or(""); };
    // The catalog names deck.json, which the next branch serves under /media with the texts of two
    // card pictures.
    if (path.ends_with("/card_decks/0.0.1/catalog_0.0.1.json")) return {200, R"({"deck_ass_french_de": ["deck.json"]})"};
    if (path == "/media/deck.json") {
        const Json deck{{"clubs_01", read("decks/french/clubs_01.svg")}, {"clubs_11", read("decks/french/clubs_11.svg")}};
        return {200, deck.dump()};
    }
    // Drops the leading slash, so /decks/french/clubs_01.svg becomes an asset path. The SVG is
    // drawn at 400 by 620 and sent as PNG; a missing file and one that cannot be drawn both give
    // 404.
    const auto file = ReadFile(AssetPath(path.substr(1)));
    const auto pixels = file ? DrawSvg(*file, 400, 620) : std::nullopt;
    return pixels ? HttpResponse{200, EncodePng(*pixels)} : HttpResponse{404};
}

// The first call makes the canvas, later ones add to it. The template has to exist, since the
// result is dereferenced.
SceneObject& Stage::Show(const std::string& name) {
    if (!front) {
        front = &Object().AddChild("Canvas_Scene");
        auto& canvas = front->AddComponent<Canvas>();
        canvas.SetLayer(Layer::POPUP);
        canvas.SetOrder(place == Place::LOBBY ? -3 : -1); // at the table the buttons work while its dialogs are open
        front->AddComponent<CanvasScaler>();
    }
    return *GetWorld().System<Templates>().Instantiate("test/" + name, front.Get());
}

SceneObject& Stage::AddButton(const char* text, std::function<void()> action) {
    // The first button brings the row's template with it; later ones join its Flow, whose object
    // is kept in buttons.
    if (!buttons) buttons = &Show(place == Place::TABLE ? "buttons_table" : "buttons_lobby").GetInChildren<Flow>()->Object();
    SceneObject& button = *GetWorld().System<Templates>().Instantiate("test/button", buttons.Get(), text);
    SetLabelText(button, "Text", text);
    // An empty function adds no listener.
    if (action) button.Require<Button>().onClick.AddListener(this, std::move(action));
    return button;
}

void Stage::OnFrame() {
    // Comes before the early returns below, so web requests go on in the lobby and without
    // buttons, too.
    web.Step();
    auto& screen = GetWorld().System<Screen>();
    if (place == Place::LOBBY || !buttons) return;
    // The table makes room for them as for a banner. What fills the screen covers them.
    if (Get<PopupModel>().HasActiveFullScreen()) return screen.SetBanner(0);
    // AddButton fills the row right after making it, so there is a last child. The banner reaches
    // from the top of the screen to this button's lower edge: on a screen 800 high, an edge at 740
    // makes a banner of 60.
    const SceneObject& last = *buttons->Children().back();
    screen.SetBanner(screen.Size().y - last.ToWorld().Point(last.LocalRect().Min()).XY().y);
}

Wait Stage::AnyKey() {
    // Ends in the frame in which the key goes down, so the caller can ask PressedKey at once which
    // one it was.
    return Until([this] { return PressedKey() != Key::NONE; });
}

Key Stage::PressedKey() { return GetWorld().System<Input>().FirstKeyDown(); }

} // namespace pino::devtools
