/*
 * Fills the label and the sign of a meld from its type, both where it is only shown and where it
 * stands beside a toggle. The toggle's Init runs the plain one and then adds the points. Nothing
 * is remembered but the toggle's type.
 */
#include "table/phases/MeldingViews.h"

#include "core/assets/Library.h"
#include "game/cards/CardNames.h"
#include "runtime/draw/Image.h"
#include "runtime/text/Text.h"
#include "table/cards/CardIconView.h"
#include "ui/Labels.h"

namespace pino {

void MeldingView::Init(MeldingType type) {
    // Such as "Run", "Four aces".
    SetLabelTerm(Object(), "Label", MeldTerm(type), {Term{MeldCardsTerm(type)}});
    ShowSigns(type);
}

void MeldingView::ShowSigns(MeldingType type) {
    // The category picks the sign: a run shows its suit, four alike or a dix the value, a pinochle
    // the special picture. Each sign is also switched off, so another Init leaves none behind.
    const MeldingCategory category = rules::MeldCategory(type);
    SceneObject& suit = RequireChild(Object(), "Suit_Icon");
    suit.SetActive(category == MeldingCategory::SEQUENCE);
    suit.GetInChildren<CardIconView>()->Init(rules::MeldSuit(type));

    SceneObject& value = RequireChild(Object(), "Value_Icon");
    value.SetActive(category == MeldingCategory::SAME || category == MeldingCategory::DIX);
    if (value.IsActive())
        SetLabelTerm(value, MeldValueTerm(type));

    SceneObject& special = RequireChild(Object(), "Special_Icon");
    special.SetActive(category == MeldingCategory::PINOCHLE);
    if (special.IsActive()) special.Require<Image>().SetSprite(Library::GetSprite(DataAssetId::SPECIAL_MELDS, 0, GetWorld()));
}

void MeldingView::SetPoints(int points) {
    // A template without this text shows no points.
    if (Object().FindDeepChild("Value_Text")) SetLabelNumber(Object(), "Value_Text", points);
}

void MeldingToggleView::Init(MeldingType newType, int points) {
    type = newType;
    MeldingView::Init(type);
    SetPoints(points);
}

} // namespace pino
