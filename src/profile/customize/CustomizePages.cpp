/*
 * Drives the pages on which the player chooses a picture, a frame and a deck. The avatar mediator
 * keeps the chosen photo and frame itself while events from leveling, login and the lobby redraw
 * the view. If a guest saves, needsAccount remembers it, and the save is repeated when he comes
 * back to the lobby with an account. The deck page keeps no state of its own: it rebuilds its
 * tiles from the inventory at each change, and a click on a tile only asks for the selection.
 */
#include "profile/customize/CustomizePages.h"

#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "core/files/ImageUploadService.h"
#include "events/AppEvent.h"
#include "events/InventoryEvent.h"
#include "events/LevelEvent.h"
#include "events/ProfileEvent.h"
#include "events/UserEvent.h"
#include "people/AvatarService.h"
#include "profile/levels/Leveling.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Sprites.h"
#include "runtime/input/Button.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

namespace {

constexpr int pictureSide = 256; // of the square that is uploaded

} // namespace

// --- Picture and frame

void CustomizeAvatarView::OnInstantiate() {
    OnClick(*this, "Button_Select_Image", onSelectImage);
    OnClick(*this, "Button_Save", onSave);
}

void CustomizeAvatarView::SetFrame(const Leveling& leveling, const std::string& frameId) {
    // The shape derived from the frame cuts the picture and picks the overlay: a shape named
    // "round" would fetch the sprites "round" and "round_efx". The frame's own sprite is fetched
    // by its full id.
    const std::string shape = ShapeOf(frameId);
    RequireChild(Object(), "Image_Mask").Require<Image>().SetSprite(leveling.GetThumbNail(shape)); // until there is a picture
    RequireChild(Object(), "Image_Avatar").Require<Image>().SetMask(leveling.GetThumbNail(shape));
    RequireChild(Object(), "Image_Overlay").Require<Image>().SetSprite(leveling.GetThumbNail(shape + "_efx"));
    SceneObject& frame = RequireChild(Object(), "Image_Frame");
    // With no frame the image is switched off, but mask and overlay above still follow the shape,
    // so the picture stays cut.
    frame.SetActive(frameId != Leveling::noFrame);
    frame.Require<Image>().SetSprite(leveling.GetThumbNail(frameId));
}

void CustomizeAvatarView::SetPicture(SpritePtr picture) {
    RequireChild(Object(), "Image_Avatar").Require<Image>().SetSprite(std::move(picture));
}

void CustomizeAvatarMediator::OnRegister() {
    originalFrame = leveling->selectedFrame;
    ShowFrame();
    ShowRawAvatar();
}

void CustomizeAvatarMediator::UpdateListeners(bool toAdd) {
    // The two events come from different enums, and EnumValue gives them one type for the list.
    // ShowFrame takes no payload and reads the selected frame afresh, so it serves both.
    for (const EnumValue change : {EnumValue(LevelEvent::ITEM_ATLAS_LOADED), EnumValue(UserEvent::PREMIUM_CHANGED)})
        dispatcher->UpdateListener(toAdd, change, this, &CustomizeAvatarMediator::ShowFrame);
    dispatcher->UpdateListener(toAdd, LevelEvent::FRAME_SELECTED, this, &CustomizeAvatarMediator::OnFrameSelected);
    dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_LOBBY, this, &CustomizeAvatarMediator::OnNewLogin);
    dispatcher->UpdateListener(toAdd, LevelEvent::RAW_AVATAR_RECEIVED, this, &CustomizeAvatarMediator::ShowRawAvatar);
    dispatcher->UpdateListener(toAdd, LevelEvent::AVATAR_PUBLISHED, this, &CustomizeAvatarMediator::KeepFrame);
    view->onSelectImage.UpdateListener(toAdd, this, &CustomizeAvatarMediator::SelectImage);
    view->onSave.UpdateListener(toAdd, this, &CustomizeAvatarMediator::Save);
    view->onRevert.UpdateListener(toAdd, this, &CustomizeAvatarMediator::Revert);
}

void CustomizeAvatarMediator::ShowFrame() { view->SetFrame(*leveling, leveling->selectedFrame); }

void CustomizeAvatarMediator::OnFrameSelected(const LevelItem& item) {
    // Kept here besides the selection in leveling, so that OnNewLogin can ask for the same frame
    // again after a login.
    chosenFrame = item.id;
    ShowFrame();
}

void CustomizeAvatarMediator::SelectFrame(const std::string& frameId) {
    // A frame that is selected already, or that FindItem does not know, sends nothing. The event
    // carries a copy of the item instead of the pointer.
    const LevelItem* item = frameId == leveling->selectedFrame ? nullptr : leveling->FindItem(frameId);
    if (item) dispatcher->Dispatch(LevelEvent::SELECT_ITEM, LevelItem(*item));
}

// Until it is there he sees himself as everybody does, frame and all.
void CustomizeAvatarMediator::ShowRawAvatar() {
    // A photo just chosen wins: a raw avatar that arrives late would otherwise replace it on the
    // screen while Save still sent the photo.
    if (picture) return;
    const SpritePtr& raw = leveling->RawAvatar();
    view->SetPicture(raw ? raw : Object().GetWorld().System<AvatarService>().GetAvatar(AvatarProvider(user->Info()).Hash()));
}

// Who has no account hears so before he looks for a photo, not when everything is chosen.
void CustomizeAvatarMediator::SelectImage() {
    // Choosing anew withdraws a save that was waiting for an account, so a login from here on does
    // not save by itself.
    needsAccount = false; // he is not done yet
    if (loginData->LacksAccount()) return dispatcher->Dispatch(ProfileEvent::VERIFY, true);
    files->CreateDialog({this, &CustomizeAvatarMediator::OnImage}, {}, 2 * pictureSide); // the middle of a wide photo is sharp, too
}

void CustomizeAvatarMediator::OnImage(const Pixels& chosen) {
    // Cropped before it is scaled, so the proportions stay: a photo of 512 by 384 is cut to 384 by
    // 384 and then brought down to 256 by 256. The same pixels are shown below and sent by Save.
    picture = std::make_shared<const Pixels>(WithoutAlpha(Scaled(CroppedToSquare(chosen), pictureSide, pictureSide)));
    constexpr int smallest = 32;
    view->SetPicture(Object().GetWorld().System<Sprites>().AddWithSmaller("chosen_avatar", *picture, smallest));
}

void CustomizeAvatarMediator::OnNewLogin() {
    SelectFrame(chosenFrame);
    // The order of the two tests counts. For a player who is still a guest the exchange is not
    // reached and the wish to save survives; with an account it is taken back as it is read, so
    // one waiting save runs once.
    if (loginData->loginType != LoginType::ANONYMOUS && std::exchange(needsAccount, false)) Save();
}

void CustomizeAvatarMediator::Save() {
    // The event goes out for a guest, too; the flag only notes that it has to be repeated. The
    // picture is null when no photo was chosen, which leaves just the frame to save.
    needsAccount = loginData->loginType == LoginType::ANONYMOUS;
    dispatcher->Dispatch(LevelEvent::SAVED_AVATAR_SETTINGS, picture);
}

// Once the avatar is published, the frame noted in OnRegister is no longer the one to go back to.
void CustomizeAvatarMediator::KeepFrame() { originalFrame.clear(); }

// --- Decks

void DeckItemView::OnInstantiate() {
    // The id is read at the click, not when the listener is added, so a tile that has been given
    // another deck selects the one it shows. SetData must have run by then.
    Object().Require<Button>().onClick.AddListener(this, [this] { dispatcher->Dispatch(InventoryEvent::SELECT_DECK, item->item.id); });
}

void DeckItemView::SetData(DataItemPtr newItem) {
    // The list must hand over DeckTile items: the cast gives null for another type, and the result
    // is used at once.
    item = std::dynamic_pointer_cast<const DeckTile>(newItem);
    const InventoryItem& deck = item->item;
    RequireChild(Object(), "Image_Item").Require<Image>().SetSprite(ToInventoryIcon(deck, GetWorld()));
    SetLabelTerm(Object(), "Text_Item_Name", deck.NameTerm());
    RequireChild(Object(), "Demo").SetActive(deck.IsDemo());
    RequireChild(Object(), "Image_Lock").SetActive(!deck.IsUsable());
    // The plain background and the two marks of the selected deck exclude each other, and both
    // sides are set each time, so a tile filled again keeps nothing from its former deck.
    RequireChild(Object(), "Image_BG").SetActive(!deck.selected);
    for (const char* mark : {"Image_BG_Active", "Image_Shine"}) RequireChild(Object(), mark).SetActive(deck.selected);
}

void CustomizeDeckMediator::OnRegister() {
    view->Init(TemplateId::DECK_ITEM);
    Refresh();
}

void CustomizeDeckMediator::UpdateListeners(bool toAdd) {
    for (const InventoryEvent change : {InventoryEvent::CHANGED, InventoryEvent::ITEM_SELECTED})
        dispatcher->UpdateListener(toAdd, change, this, &CustomizeDeckMediator::Refresh);
}

void CustomizeDeckMediator::Refresh() {
    std::vector<DataItemPtr> tiles;
    // The decks are moved into the tiles, which needs GetDecks to return a list of its own; moved
    // out of the inventory itself, they would be left hollow there.
    for (InventoryItem& deck : inventory->GetDecks()) tiles.push_back(std::make_shared<DeckTile>(std::move(deck)));
    view->UpdateItems(std::move(tiles));
}

} // namespace pino
