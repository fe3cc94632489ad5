/*
 * Draws the illustrations of the manual: cards, melds, special rules, and texts with links or the
 * version. The components build their content in OnInstantiate from the same rules, card atlas and
 * configuration as the game, so the manual follows these. HelpMeldsView hands its cards to a
 * HelpCardRendererView in each row, which also redraws itself when the deck or the back changes.
 */
#include "help/HelpPictures.h"

#include <algorithm>
#include <functional>
#include <sstream>
#include <stdexcept>

#include "base/AssetFiles.h"
#include "core/assets/Library.h"
#include "core/config/AppVersions.h"
#include "game/cards/CardAtlas.h"
#include "game/cards/CardNames.h"
#include "game/table/GameConfig.h"
#include "game/table/ShowRule.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprite.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/LocalizedText.h"
#include "ui/Labels.h"

namespace pino {

namespace {

// Positions in the two strings are the encoding, so their order must match SUITS and CardValue.
// "ht" finds h at 1 and t at 9, which gives SUITS[1] and the value 10. A word of another length or
// with an unknown letter throws.
CardFace ReadCard(const std::string& name) {
    if (name == "-") return {};
    constexpr std::string_view suits = "dhsc", values = "a23456789tjqk";
    const std::size_t suit = suits.find(name[0]), value = name.size() == 2 ? values.find(name[1]) : values.npos;
    if (suit == suits.npos || value == values.npos) throw std::invalid_argument("no card \"" + name + "\"");
    return {SUITS[suit], static_cast<CardValue>(value + 1)};
}

rules::RuleSet RulesOf(bool isAmerican) { return isAmerican ? rules::RuleSet{PinoRule::AMERICAN} : rules::RuleSet(); }

} // namespace

// --- Cards

void HelpCardRendererView::SetCards(const std::string& names) {
    std::istringstream words(names);
    std::vector<CardFace> read;
    for (std::string name; words >> name;) read.push_back(ReadCard(name));
    SetCards(std::move(read));
}

void HelpCardRendererView::SetCards(std::vector<CardFace> newCards) {
    cards = std::move(newCards);
    // Before OnInstantiate the cards are only stored, and the first drawing happens there;
    // afterwards each change draws at once.
    if (isReady) RenderCards();
}

void HelpCardRendererView::OnInstantiate() {
    isReady = true;
    auto& atlas = GetWorld().System<CardAtlas>();
    atlas.onDeckChanged.AddListener(this, [this] { RenderCards(); });
    atlas.onBackChanged.AddListener(this, &HelpCardRendererView::RenderCards);
    RenderCards();
}

void HelpCardRendererView::RenderCards() {
    // Everything below this object is replaced on each drawing, so nothing else should be kept
    // there.
    for (SceneObject* old : Object().Children()) old->Destroy();
    const auto& atlas = GetWorld().System<CardAtlas>();
    for (const CardFace card : cards) {
        SceneObject* made = GetWorld().System<Templates>().Instantiate("elements/Help_Card", &Object());
        if (!made) return;
        auto& picture = RequireChild(*made, "Picture");
        const SpritePtr sprite = !card.IsKnown() ? atlas.GetBack() : areSmall ? atlas.GetSmallCard(card) : atlas.GetCard(card);
        picture.Require<Image>().SetSprite(sprite);
        // The width follows the picture's proportions: at a height of 60, a sprite of 200 by 300
        // becomes 40 wide. Without a sprite the same 2 to 3 shape holds the place.
        const Vec2 size{sprite ? cardHeight * sprite->size.x / sprite->size.y : cardHeight * 2 / 3, cardHeight};
        picture.Require<LayoutElement>().SetMin(size);
        picture.Require<LayoutElement>().SetPreferred(size);
        SceneObject& worth = RequireChild(*made, "Text_Points");
        worth.SetActive(points != Points::NONE);
        // The number is written even when hidden. Any setting but AMERICAN counts by the rules
        // without AMERICAN.
        SetLabelText(worth, std::to_string(rules::CardPoints(card.value, RulesOf(points == Points::AMERICAN))));
    }
}

// --- Melds

void HelpMeldsView::OnInstantiate() {
    using enum MeldingType;
    static constexpr MeldingType shown[] = {RUN_HEARTS,      RUN_SPADES,     RUN_KING_HEARTS, RUN_QUEEN_HEARTS, RUN_MARRIAGE_HEARTS,
                                            MARRIAGE_HEARTS, MARRIAGE_CLUBS, PINOCHLE,        PINOCHLE_DOUBLE,  SAME_FOUR_ACE,
                                            SAME_FOUR_KING,  SAME_FOUR_QUEEN, SAME_FOUR_JACK, DIX};
    const rules::MeldRules meldRules{CardSuit::HEARTS, RulesOf(isAmerican)};
    for (const MeldingType type : shown) {
        // A meld that is worth nothing under the chosen rules gets no row, so one list serves both
        // variants.
        const int worth = rules::MeldPoints(type, meldRules);
        SceneObject* row = worth > 0 ? GetWorld().System<Templates>().Instantiate("elements/Help_Meld", &Object()) : nullptr;
        if (!row) continue;
        std::vector<CardFace> cards = rules::MeldCards(type, meldRules);
        // Highest rank first; cards of equal rank keep the order in which MeldCards gives them.
        std::ranges::stable_sort(cards, std::greater(), [](CardFace card) { return rules::Rank(card.value); }); // as hands show them
        row->GetInChildren<HelpCardRendererView>()->SetCards(cards);
        // Relies on the sorting above: front() is the highest card, and its value goes into the
        // name together with the number of cards, for SAME_FOUR_ACE the ace and 4.
        SetLabelTerm(*row, "Text_Name", MeldTerm(type), {Term{ValueTerm(cards.front().value, int(cards.size()))}}); // four aces
        SetLabelNumber(*row, "Text_Points", worth);
    }
}

// --- Special rules

void HelpSpecialRulesView::OnInstantiate() {
    for (const PinoRule rule : GameConfig().ruleOrder) {
        SceneObject* cell = Library::Instantiate(TemplateId::SUBCELL_SPECIAL_RULE, Object());
        // Each rule uses the same template, so after one failure the rest is not tried.
        if (!cell) return;
        ShowRule(*cell, rule);
        // Must follow ShowRule, which writes the shorter description into the same label.
        SetLabelTerm(*cell, "Text_Description", RuleHelpDescription(rule)); // tells more
    }
}

// --- Addresses and version

void HelpLinks::OnInstantiate() {
    auto& text = Object().Require<LocalizedText>();
    text.SetValue("mail", Term{"game/links/email"});
    text.SetValue("blog", Term{"game/links/blog"});
}

void HelpCellGit::OnInstantiate() {
    std::string version = Version::OfThisProgram().ToString();
    // The revision file is optional: if it is missing or empty, the version stands alone.
    if (const auto revision = ReadFile(AssetPath("revision.txt")); revision && !revision->empty()) version += " " + *revision;
    SetLabelText(Object(), "Text_Version", "version: " + version);
}

} // namespace pino
