/*
 * Feeds Leveling with the player's items, pictures and choices, and sends his choices out. Lists
 * from the game server are parsed and added; a choice counts locally at once and, unless it is a
 * frame, is kept as unheard until the answer to a later question shows that the server has read
 * it. The atlas and the raw picture arrive in callbacks, for which the command is retained. The
 * two upload commands check their conditions, call Upload and name in OnUploaded the event that
 * follows.
 */
#include "profile/items/ItemCommands.h"

#include "connection/server/Questions.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "core/assets/ImageService.h"
#include "core/files/ImageUploadService.h"
#include "core/popups/MessagePopupView.h"
#include "core/screens/TransitionService.h"
#include "events/LevelEvent.h"
#include "events/ProfileEvent.h"
#include "profile/ProfileRequests.h"
#include "runtime/draw/Picture.h"
#include "wiring/BaseContext.h"

namespace pino {

namespace {

std::vector<LevelItem> ReadItems(const TypedArray& list) {
    std::vector<LevelItem> items;
    for (std::size_t i = 0; i < list.Size(); ++i) items.push_back(LevelItem::Read(list.Get<TypedArray>(i)));
    return items;
}

// Answers write addresses with backslashes before the slashes.
std::string ReadAddress(const Json& answer) {
    std::string address = ReadText(answer, "imageUrl");
    std::erase(address, '\\');
    return address;
}

} // namespace

// --- Lists

void ReceiveLevelItemCommand::Execute() {
    // Once true it stays true, since a later answer with fewer items must not undo it. It is set
    // before the items are added, so that whoever reacts to them finds it right.
    leveling->hasAllItems |= TriggeringEvent().Key() == ServerCommandTypes::UNLOCKS_LEVELING_ALL;
    leveling->AddLevelItems(ReadItems(Data<TypedArray>()));
}

void ReceiveLevelAvatarsCommand::Execute() {
    for (std::size_t i = 0; i < 3; ++i) leveling->AddLevelItems(ReadItems(Data<TypedArray>().Get<TypedArray>(i)));
}

void SelectLevelItemCommand::Execute() {
    const auto& item = Data<LevelItem>();
    if (!item.isUnlocked) return;
    const bool isPublishedLater = item.type == LevelItemType::AVATAR_FRAME;
    // Must come before SelectItem, while Selected still gives the former item. A second choice
    // made before the first is heard keeps that former one: with A selected, choosing B and then C
    // leaves former A and item C.
    if (!isPublishedLater) leveling->unheard.try_emplace(item.type, Leveling::Choice{leveling->Selected(item.type)}).first->second.item = item;
    leveling->SelectItem(item);
    server->Send(ServerCommandTypes::UNLOCK_ITEM_SET, TypedArray{Short(item.type), item.id});
    // Nobody confirms a choice. But the game server reads in order: once it answers what comes behind, it has got it.
    if (!isPublishedLater) questions->Ask(ServerCommandTypes::REQUEST_USER, {user->Uid()}, {this, &SelectLevelItemCommand::OnHeard});
}

void SelectLevelItemCommand::OnHeard() {
    const auto& item = Data<LevelItem>();
    const auto last = leveling->unheard.find(item.type);
    if (last == leveling->unheard.end()) return;
    // With B and C both under way, the answer for B finds C waiting and makes B the former; the
    // answer for C finds its own id and removes the entry.
    if (last->second.item.id == item.id) leveling->unheard.erase(last);
    else last->second.former = item.id;
}

// --- Pictures

void LoadItemAtlasCommand::Execute() {
    if (leveling->HasItemAtlas()) return;
    Retain(Until::CONNECTION);
    content->LoadAtlas(Atlases::LEVEL_ITEMS, {this, &LoadItemAtlasCommand::OnLoaded});
}

void LoadItemAtlasCommand::OnLoaded(const ContentService::Pictures& pictures) {
    leveling->SetItemAtlas(pictures);
    // Who has gone to a table meanwhile finds in the lobby what waits for him there when he comes back.
    Context().IsDestroyed() ? Fail() : Release();
}

void RequestAvatarSettingsCommand::Execute() {
    Retain(Until::CONNECTION); // the next player has another picture
    Send(AvatarSettingsParameters{});
}

void RequestAvatarSettingsCommand::OnComplete(const Json& answer) {
    const std::string address = ReadAddress(Member(answer, "data"));
    // Each way out has to release the command: here without an address, or OnLoaded with or
    // without a picture.
    if (address.empty()) return Release();
    images->Load(address, {this, &RequestAvatarSettingsCommand::OnLoaded});
}

void RequestAvatarSettingsCommand::OnLoaded(const SpritePtr& picture) {
    if (picture) leveling->SetRawAvatar(picture);
    Release();
}

// --- A new picture or frame

void AvatarUploadCommand::Upload(const Pixels* picture) {
    const std::string& frame = leveling->selectedFrame;
    // Remembered for OnComplete. The pixels themselves are encoded before this method returns, so
    // the caller need not keep them any longer.
    isNewPicture = picture;
    Retain(Until::LOGOUT);
    backend->SendAvatarAndSettings(picture ? EncodePng(*picture) : "", ShapeOf(frame), frame, Answer(), Failure());
}

void AvatarUploadCommand::OnComplete(const Json& answer) {
    if (const std::string address = ReadAddress(answer); !address.empty()) user->SetPicture(address);
    if (isNewPicture) leveling->SetRawAvatar(nullptr); // it is the former one's
    Release();
    OnUploaded();
}

void OpenAvatarImageDialogCommand::Execute() {
    // Asked first, so that an anonymous player is told to register and not sent to verify.
    if (loginData->loginType == LoginType::ANONYMOUS) {
        ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::POSITIVE, "lang/generic/info",
                         "lang/login/register/image_requires_register");
        return;
    }
    // He need not look for a photo that the service would refuse.
    if (!loginData->verified) return dispatcher->Dispatch(ProfileEvent::VERIFY, true);
    files->CreateDialog({this, &OpenAvatarImageDialogCommand::OnImage}, {}, 200);
}

void OpenAvatarImageDialogCommand::OnImage(const Pixels& chosen) { Upload(&chosen); }

void OpenAvatarImageDialogCommand::OnUploaded() { dispatcher->Dispatch(ProfileEvent::AVATAR_CHANGED_SUCCESS); }

void SaveAvatarSettingsCommand::Execute() {
    if (!loginData->verified) return dispatcher->Dispatch(ProfileEvent::VERIFY, true);
    transition->InstantDefault();
    // Without a picture the pointer is null: only the frame is new, and the raw avatar stays.
    Upload(Data<std::shared_ptr<const Pixels>>().get());
}

void SaveAvatarSettingsCommand::OnUploaded() { dispatcher->Dispatch(LevelEvent::AVATAR_PUBLISHED); }

} // namespace pino
