/*
 * Shows the picture that belongs to a provider's hash and keeps it up to date. Init and OnFrame
 * notice a new hash, take the picture from the service if it is there, and otherwise let the Load
 * routine ask for it. While hash and shown differ, the former picture can still be seen; Show
 * makes them equal and moves the reference held at the service. News is applied to the player or
 * clan before the hashes are compared.
 */
#include "ui/AvatarView.h"

#include "core/text/PlayerNames.h"
#include "people/AvatarService.h"
#include "people/PlayerNews.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprites.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"

namespace pino {

namespace {

constexpr double patience = 0.1; // a list that flies by loads nothing
constexpr double secondChance = 30; // what a bad connection has lost is asked for again
constexpr double fadeTime = 0.5;

} // namespace

void AvatarView::OnInstantiate() {
    service = &GetWorld().System<AvatarService>();
    news = &GetWorld().System<PlayerNews>();
    picture = &RequireChild(Object(), "Picture").Require<Image>();
    defaultPicture = &RequireChild(Object(), "Default_Picture").Require<Image>();
    standIn = &RequireChild(Object(), "Default");
}

void AvatarView::Init(AvatarProvider newProvider) {
    provider = std::move(newProvider);
    // The label belonged to the one before, so SetNameLabel has to come after Init.
    name = nullptr;
    ApplyNews();
    defaultPicture->Object().SetActive(!provider.IsNobody());
    defaultPicture->SetSprite(GetWorld().System<Sprites>().Get(provider.IsClan() ? "icons/avatar_clan" : "icons/avatar_player"));
    if (provider.Hash() == hash) return;
    hash = provider.Hash();
    Show(service->GetAvatar(hash));
    Follow();
}

void AvatarView::SetNameLabel(Text* label) {
    name = label;
    if (!name) return;
    if (const auto player = Player()) return ShowName(*name, *player);
    if (const ClanInfo* clan = provider.Clan()) ShowName(*name, *clan);
}

void AvatarView::HearNews() {
    ApplyNews();
    if (!provider.IsNobody()) SetNameLabel(name.Get());
}

void AvatarView::ApplyNews() {
    heardNews = news->Count();
    if (const auto player = Player()) news->ApplyTo(*player); // leaves a free seat as it is
    if (ClanInfo* clan = provider.Clan()) news->ApplyTo(*clan);
}

void AvatarView::SetTint(Color color) {
    picture->SetTint(color);
    defaultPicture->SetTint(color);
}

void AvatarView::OnFrame() {
    if (heardNews != news->Count()) HearNews();
    if (provider.Hash() == hash) return;
    hash = provider.Hash();
    // The same one with a new picture: until it is there, the former one stays.
    if (const SpritePtr sprite = service->GetAvatar(hash); sprite || !service->CanLoad(provider)) Show(sprite);
    Follow();
}

void AvatarView::Follow() {
    if (name) SetNameLabel(&*name); // premium time is seen at both
    if (IsRunning()) OnShown();
}

void AvatarView::Show(const SpritePtr& sprite) {
    // Added before the old one is given up: when hash equals shown, the count does not touch zero
    // in between.
    service->AddReference(hash);
    service->RemoveReference(shown);
    shown = hash;
    Tweens(picture->Object()).Cancel();
    picture->SetSprite(sprite);
    picture->SetAlpha(1);
    picture->Object().SetActive(sprite != nullptr);
    standIn->SetActive(!sprite);
}

void AvatarView::OnShown() {
    StopRoutines();
    if (hash == 0 || IsLoaded()) return;
    if (const SpritePtr sprite = service->GetAvatar(hash)) Show(sprite); // it came while this one was out of sight
    else StartRoutine(Load());
}

// Asks after 0.1 seconds, then again every 30 until the picture is there or the service can no
// longer load it. When the hash changes in sight, OnShown stops this routine and starts a new one
// if needed.
Routine AvatarView::Load() {
    co_await Seconds(patience);
    do {
        service->Load(provider, {this, [this, wanted = hash](const SpritePtr& sprite) {
                                     // An answer can come after the hash has moved on, or after
                                     // another request has already brought the picture.
                                     if (wanted != hash || IsLoaded()) return;
                                     if (sprite) FadeIn(sprite);
                                     else if (!service->CanLoad(provider)) Show(nullptr); // the former one is no longer his
                                 }});
        co_await Seconds(secondChance);
    } while (!IsLoaded() && service->CanLoad(provider));
}

// Equal hashes are not enough: Show(nullptr) makes them equal without a picture.
bool AvatarView::IsLoaded() const { return shown == hash && picture->GetSprite(); }

void AvatarView::FadeIn(const SpritePtr& sprite) {
    // Read before Show, which sets the sprite. Only a first picture fades in; one that replaces
    // another is swapped at once.
    const bool isFirst = !picture->GetSprite();
    Show(sprite);
    if (!isFirst) return;
    standIn->SetActive(true); // until it is covered
    picture->SetAlpha(0);
    Tweens(picture->Object()).Fade(1, fadeTime).Then(this, [this] { standIn->SetActive(false); });
}

void AvatarView::OnDestroyed() { service->RemoveReference(shown); }

} // namespace pino
