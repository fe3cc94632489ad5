/*
 * Lets officers and leaders edit how their clan presents itself: its focus, biography and picture.
 * The popup keeps the player's changes apart from the clan's data, so that news from others can
 * refresh whatever he has not touched. A picked photo is cropped, cut out by a mask and covered by
 * an overlay before it is shown. Saving hands everything to a command that uploads the picture
 * first, if there is one, and sends the focus and biography after it.
 */
#include "clans/profile/ClanProfile.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "clans/ClanRequests.h"
#include "clans/ClanRules.h"
#include "clans/ClanTexts.h"
#include "connection/server/Questions.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/files/ImageUploadService.h"
#include "events/ClanEvent.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/Sprites.h"
#include "runtime/input/InputField.h"
#include "ui/AvatarView.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

namespace {

constexpr int clanPictureSide = 128;

// Asks for the sprite at the scale that makes it 128 wide, such as 128 / 64 = 2 for a shape of 64.
// The last scaling makes it exactly 128 by 128, so that mask and overlay have the same size, which
// PaintClanPicture needs to blend them.
Pixels ShapeAt(World& world, DataAssetId list, int index) {
    const SpritePtr shape = Library::GetSprite(list, index, world);
    const SpritePtr sharp = world.System<Sprites>().ForScale(shape, clanPictureSide / shape->size.x);
    return Scaled(PixelsOf(*sharp), clanPictureSide, clanPictureSide);
}

} // namespace

Pixels PaintClanPicture(const Pixels& picked, const Pixels& mask, const Pixels& overlay) {
    // The mask sets the size of the result. Cropping comes before scaling, or a wide photo would
    // be squeezed, and the photo's own alpha is dropped so that only the mask cuts it out.
    Pixels picture = Masked(WithoutAlpha(Scaled(CroppedToSquare(picked), mask.width, mask.height)), mask);
    // The loop below uses one index for both pictures, so an overlay of another size is left out
    // and the masked picture is returned as it is.
    if (overlay.width != picture.width || overlay.height != picture.height) return picture;
    for (std::size_t i = 0; i < picture.data.size(); i += 4) {
        // Four bytes make a pixel, the last being its alpha. An overlay alpha of 51 gives the
        // weight 51 / 255 = 0.2, so a colour of 100 under one of 200 becomes 120.
        const float weight = float(overlay.data.data()[i + 3]) / 255;
        for (std::size_t color = i; color < i + 3; ++color)
            picture.data[color] = std::uint8_t(std::lround(std::lerp(float(picture.data[color]), float(overlay.data.data()[color]), weight)));
        // The stronger alpha wins, so the overlay shows even where the mask has cut the photo
        // away: 0 and 255 give 255.
        picture.data[i + 3] = std::max(picture.data[i + 3], overlay.data.data()[i + 3]);
    }
    return picture;
}

// --- The popup

void ClanProfilePopupView::Init(ClanMembershipPtr newMembership) {
    // Has to be set before Refresh, which reads the clan's name, focus, biography and picture from
    // it.
    membership = std::move(newMembership);
    OnClick(*this, "Button_Focus_Left", [this] { TurnFocus(-1); });
    OnClick(*this, "Button_Focus_Right", [this] { TurnFocus(1); });
    OnClick(*this, "Button_Left", [this] { TurnMask(-1); });
    OnClick(*this, "Button_Right", [this] { TurnMask(1); });
    OnClick(*this, "Button_Rename", [this] { dispatcher->Dispatch(ClanEvent::RENAME_REQUEST); });
    OnClick(*this, "Clan_Avatar", [this] {
        files->CreateDialog({this, &ClanProfilePopupView::SetPicture}, {}, 2 * clanPictureSide); // the middle of a wide photo is sharp, too
    });
    OnClick(*this, "Button_Save", &ClanProfilePopupView::Save);
    Refresh();
}

void ClanProfilePopupView::UpdateListeners(bool toAdd) {
    ClanDialogView::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, ClanEvent::DATA_CHANGED, this, &ClanProfilePopupView::OnDataChanged);
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::NOT_ENOUGH_CHIPS, this, &ClanProfilePopupView::Leave);
}

void ClanProfilePopupView::OnDataChanged(const ClanMembershipPtr& changed) {
    // Goes by the membership object itself, so news about another clan does not touch this popup.
    if (changed == membership) Refresh();
}

// What the player has begun to change stays. The rest is as others leave it, or saving would undo it.
void ClanProfilePopupView::Refresh() {
    SetLabelText(Object(), "Text_Clan_Name", ShortName(membership->clanInfo->name));
    // The first turn of the focus sets isFocusChosen, and from then on the clan's value no longer
    // replaces the player's.
    if (!isFocusChosen) focus = membership->clanData.focus;
    SetLabelTerm(Object(), "Clan_Focus", ToTerm(focus));
    auto& field = RequireChild(Object(), "InputField_Biography").Require<InputField>();
    // If the field still shows what was last filled in, the player has typed nothing and newer
    // text may replace it.
    if (field.GetText() == biography) {
        field.SetText(membership->clanData.biography);
        // Read back from the field, not taken from the clan, since the field may keep less than it
        // was given. Otherwise a cut text would look like one the player has changed.
        biography = field.GetText();
    }
    // Once a picture is painted, the present one is hidden and needs no update.
    if (!painted) RequireChild(Object(), "Present_Picture").Require<AvatarView>().Init(membership->clanInfo);
}

void ClanProfilePopupView::TurnFocus(int places) {
    HoldChoice(Object());
    isFocusChosen = true;
    // Adding the count keeps the remainder from going negative. With four focuses, a step back
    // from 0 gives (0 - 1 + 4) % 4 = 3, the last one.
    focus = ClanFocus((int(focus) + places + CLAN_FOCUS_COUNT) % CLAN_FOCUS_COUNT);
    SetLabelTerm(Object(), "Clan_Focus", ToTerm(focus));
}

void ClanProfilePopupView::SetPicture(const Pixels& picture) {
    HoldChoice(Object());
    // The photo is kept unmasked, so each turn of the mask starts from the whole photo and not
    // from one already cut.
    picked = picture;
    PaintPicture();
}

void ClanProfilePopupView::TurnMask(int places) {
    if (picked.IsEmpty()) return void(TellOfClan(GetWorld(), IconType::NEGATIVE, {"lang/clan/edit_profile/upload_first"}));
    // The masks alone give the count, but PaintPicture uses the same index for the overlays: both
    // lists have to be in the same order.
    const int count = int(Library::GetSpriteNames(DataAssetId::CLAN_MASKS).size());
    maskIndex = (maskIndex + places + count) % count;
    PaintPicture();
}

void ClanProfilePopupView::PaintPicture() {
    // Each painting makes new pixels instead of changing the old ones, so data already handed over
    // by Save keeps its picture. A painted picture also marks for Refresh that the player has
    // chosen one.
    painted = std::make_shared<const Pixels>(PaintClanPicture(picked, ShapeAt(GetWorld(), DataAssetId::CLAN_MASKS, maskIndex),
                                                              ShapeAt(GetWorld(), DataAssetId::CLAN_OVERLAYS, maskIndex)));
    RequireChild(Object(), "Present_Picture").SetActive(false); // it would be seen around the new one
    SceneObject& shown = RequireChild(Object(), "Image_Picked");
    shown.SetActive(true);
    shown.Require<Image>().SetSprite(GetWorld().System<Sprites>().Atlas().Add(*painted));
}

void ClanProfilePopupView::Save() {
    std::string text = RequireChild(Object(), "InputField_Biography").Require<InputField>().GetText();
    if (text == biography) text = membership->clanData.biography; // which may be longer than the field
    // Without a picked photo, painted is null, and the command then skips the upload.
    SendForm(*this, ClanEvent::SAVE_PROFILE, ClanProfilData{membership->clanInfo, focus, std::move(text), painted});
}

void ClanProfilePopupCommand::Execute() {
    const auto& membership = Data<ClanMembershipPtr>();
    // Checked before the popup is made, so others get only the message.
    if (!IsOfficerOrLeader(membership->clanRole)) {
        TellOfClan(*world, IconType::NEGATIVE, {"lang/errors/codes/ERROR_CLAN_NO_PERMISSION"}).SetHeadlineTerm("lang/generic/info");
        return;
    }
    Library::Make<ClanProfilePopupView>(config->ForFlow(TemplateId::POPUP_CLAN_PROFILE, TemplateId::POPUP_CLAN_PROFILE_DESKTOP), *world)
        .Init(membership);
}

// --- Saving it: the picture, then the words, and only then the others hear of it

void ClanProfilSaveCommand::Execute() {
    const auto& data = Data<ClanProfilData>();
    if (!data.clanAvatar) return SendDetails();
    // The upload's answer comes after Execute has returned, so the command has to be kept until
    // then. OnComplete releases it.
    Retain();
    // SendDetails runs only when the upload has succeeded. If it fails, Failure() takes over and
    // neither focus nor biography is sent.
    backend->SendChangeClanAvatar(EncodePng(*data.clanAvatar), {this, &ClanProfilSaveCommand::SendDetails}, Failure());
}

void ClanProfilSaveCommand::SendDetails() {
    const auto& data = Data<ClanProfilData>();
    Send(ClanEditProfilParameters{.focus = int(data.focus), .biography = EncodeBase64(data.biography)});
}

void ClanProfilSaveCommand::OnComplete(const Json&) {
    questions->AwaitNews(ServerCommandTypes::CLAN_DATA_CHANGED, {Int(Data<ClanProfilData>().clanInfo->cid)});
    dispatcher->Dispatch(ClanEvent::FORM_ACCEPTED, TriggeringEvent().Key());
    Release();
}

} // namespace pino
