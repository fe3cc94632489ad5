/*
 * Sets up a whole client without a service behind it: the test feeds it server commands and moves
 * its clock by hand. Start comes first, as it makes the client and the driver that the rest works
 * on; StartRound then deals, and SetTurn writes phase and player straight into the model. Clicks
 * go through the camera to the place where a card really lies, and what the client answers is
 * counted by command.
 */
#pragma once
#include "devtools/Driver.h"
#include "game/cards/CardCodes.h"
#include "game/flow/TableClient.h"
#include "runtime/draw/Drawing.h"
#include "runtime/layout/Screen.h"
#include "table/GameView.h"

namespace pino {

// A table on the screen at which only the test speaks. The user sits at seat 0; after seat 1 it is his turn.
struct TableStage : testing::Test {
    void Start(int players, rules::RuleSet rules = {}, Vec2 screen = {1280, 800}) {
        client = std::make_unique<TableClient>(practice::TableOptions{players, 3, rules, 0, {false, true, true, true}}, 1, true);
        // The shorter side decides, so a phone counts as mobile upright (390 x 844) and lying (844
        // x 390).
        client->GetWorld().System<Screen>().SetMobile(std::min(screen.x, screen.y) < 500);
        client->GetWorld().System<Screen>().SetSize(screen);
        driver = std::make_unique<Driver>(client->GetWorld(), client->clock);
        driver->Run(0.1);
    }
    // Deals the user these cards, then any.
    void StartRound(const char* cards, int forehand = 0) {
        std::vector<CardFace> hand = Faces(cards);
        // Jacks of clubs fill the hand up to the size of the deal; a longer list is cut to it.
        hand.resize(rules::PlanDeal(client->Form()).HandSize(), {CardSuit::CLUBS, CardValue::JACK});
        client->Receive(ServerCommandTypes::ROUND_START, {WriteCards(std::span<const CardFace>(hand)), Byte(forehand)});
        driver->Run(4);
    }
    void SetTurn(GamePhase phase, int localPlayer) {
        client->model->SetPhase(phase);
        client->model->SetActivePlayer(client->model->localPlayers[localPlayer]);
        driver->Run(0);
    }
    void PlayForOther(const char* card) {
        client->Receive(ServerCommandTypes::PLAY_CARD, WriteCard<Short>(Faces(card)[0]));
    }
    GameView& View() { return *Scene().GetInChildren<GameView>(); }
    SceneObject& Scene() { return *client->GetWorld().Find("GameRoot"); }

    CardPtr OwnCard(const char* face) {
        // Of two equal cards the first one is taken. A card that is not in the hand throws, which
        // tests also use as a check.
        for (const CardPtr& card : client->model->hands[0].GetCards())
            if (card->Face() == Faces(face)[0]) return card;
        throw std::runtime_error(std::string("no ") + face);
    }
    // On the screen, where the next card does not cover it.
    Vec2 PlaceOf(const char* face) {
        const SceneObject& card = View().FindStack(&client->model->hands[0])->GetCardView(OwnCard(face))->Object();
        const Camera& camera = *client->GetWorld().System<Drawing>().MainCamera();
        return camera.ToScreen(card.ToWorld().Point({-1.1f, 1.5f}));
    }
    void ClickCard(const char* face) { driver->ClickAt(PlaceOf(face)); }
    int Played() { return client->Sent(ServerCommandTypes::PLAY_CARD); }

    std::unique_ptr<TableClient> client;
    std::unique_ptr<Driver> driver;
};

} // namespace pino
