#include "ui/AvatarView.h"

#include "base/Encoding.h"
#include "core/text/PlayerNames.h"
#include "people/AvatarService.h"
#include "people/PlayerNews.h"
#include "runtime/draw/Image.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"

namespace pino {

namespace {

constexpr double patience = 0.1; // a list that flies by loads nothing
constexpr double fadeTime = 0.4;
constexpr float letterSize = 0.46f; // of the height

} // namespace

void AvatarView::OnInstantiate() {
    service = &GetWorld().System<AvatarService>();
    news = &GetWorld().System<PlayerNews>();
    picture = &RequireChild(Object(), "Picture").Require<Image>();
    initial = &RequireChild(Object(), "Text_Initial").Require<Text>();
    letter = &RequireChild(Object(), "Letter");
}

void AvatarView::Init(AvatarProvider newProvider) {
    provider = std::move(newProvider);
    name = nullptr;
    heardNews = news->Count();
    if (const auto player = Player()) news->ApplyTo(*player);
    ShowInitial();
    if (provider.Hash() != hash) Follow();
}

void AvatarView::ShowInitial() {
    initial->SetText(GetWorld().System<Localisation>().GetCulture().Upper(FirstCharacters(provider.Name(), 1)));
}

void AvatarView::SetNameLabel(Text* label) {
    name = label;
    if (name && Player()) ShowName(*name, *Player());
}

void AvatarView::HearNews() {
    heardNews = news->Count();
    const auto player = Player();
    if (!player) return;
    news->ApplyTo(*player);
    ShowInitial();
    if (name) ShowName(*name, *player);
}

void AvatarView::SetTint(Color color) {
    picture->SetTint(color);
    initial->SetTint(color);
}

void AvatarView::OnFrame() {
    if (heardNews != news->Count()) HearNews();
    if (provider.Hash() != hash) Follow();
}

void AvatarView::Follow() {
    service->RemoveReference(hash);
    hash = provider.Hash();
    service->AddReference(hash);
    Show(service->GetAvatar(hash));
    if (IsRunning()) OnShown();
}

void AvatarView::Show(const SpritePtr& sprite) {
    Tweens(picture->Object()).Cancel();
    picture->SetSprite(sprite);
    picture->SetAlpha(1);
    picture->Object().SetActive(sprite != nullptr);
    letter->SetActive(!sprite);
}

void AvatarView::OnShown() {
    StopRoutines();
    if (hash != 0 && !picture->GetSprite()) StartRoutine(Load());
}

Routine AvatarView::Load() {
    co_await Seconds(patience);
    service->Load(provider, {this, [this, wanted = hash](const SpritePtr& sprite) {
                                 if (sprite && wanted == hash && !picture->GetSprite()) FadeIn(sprite);
                             }});
}

void AvatarView::FadeIn(const SpritePtr& sprite) {
    Show(sprite);
    letter->SetActive(true); // until it is covered
    picture->SetAlpha(0);
    Tweens(picture->Object()).Fade(1, fadeTime).Then(this, [this] { letter->SetActive(false); });
}

void AvatarView::OnRectChanged() { initial->SetFontSize(Object().Size().y * letterSize); }

void AvatarView::OnDestroyed() { service->RemoveReference(hash); }

} // namespace pino
