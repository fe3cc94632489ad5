/*
 * Stores the picture, shape and frame that a player picks, and serves the picture over HTTP. An
 * upload arrives in Save, which checks the account, the unlocks and the image before it writes one
 * row to avatars, updates the account in memory and tells the others. Complete puts that row back
 * on an account when it is taken into use. Whoever has no picture of his own gets a drawn
 * portrait, whose name stays fixed once it is in portraits.
 */
#include "practice/profile/Avatars.h"

#include <charconv>
#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "practice/House.h"
#include "practice/pictures/Pictures.h"
#include "practice/profile/Items.h"
#include "runtime/draw/Picture.h"

namespace pino::practice {

using enum BackendErrorType;

namespace {

// 2 MiB for the upload. The picture in it is Base64, 4 characters for 3 bytes, so the file itself
// has to stay below about 1.5 MiB.
constexpr std::size_t largestUpload = 2 << 20;
// Limits the unpacked picture, as a small file can hold a huge one: 4194304 pixels, whatever the
// proportions.
constexpr std::int64_t mostPixels = 2048 * 2048;
constexpr int side = 256; // of what is kept

} // namespace

Avatars::Avatars(House& aHouse) : house(aHouse) {
    house.database.Build("avatars", {"CREATE TABLE avatars (uid INTEGER PRIMARY KEY, png TEXT NOT NULL, shape TEXT NOT NULL, "
                                     "frame TEXT NOT NULL, version INTEGER NOT NULL)",
                                     "CREATE TABLE portraits (uid INTEGER PRIMARY KEY, name TEXT NOT NULL)"});
    house.accounts.OnUse([this](Account& account) { Complete(account); });
    house.desk.OnAction("user/image_settings_get", this, &Avatars::SendSettings);
    house.desk.OnAddress("/entry_points/account/account_image_upload.php", this, &Avatars::Save, largestUpload);
    house.desk.OnAddress("/pictures/", this, &Avatars::Raw);
}

// The version makes others load it anew.
std::string Avatars::AddressOf(int uid, int version) const {
    return fmt::format("{}pictures/{}.png?v={}", house.options.webAddress, uid, version);
}

// The queries run at once, and the returned function owns copies of what they found. It touches
// neither the database nor the account, which is what lets another thread run it later.
std::function<Pixels()> Avatars::PictureOf(const Account& account) const {
    auto row = house.database.Query("SELECT png FROM avatars WHERE uid = ? AND png != ''", account.uid);
    const std::string png = row.Next() ? row.Text(0) : "";
    auto first = house.database.Query("SELECT name FROM portraits WHERE uid = ?", account.uid);
    const std::string name = first.Next() ? first.Text(0) : account.name;
    return [png, name, number = unsigned(account.uid) + 1000] {
        const auto own = png.empty() ? std::nullopt : DecodePicture(DecodeBase64(png));
        return own ? *own : pictures::Portrait(number, name);
    };
}

// IGNORE keeps the first name stored: a player who goes from A to B to C still has the portrait of
// A. This must run before account.name changes.
void Avatars::KeepPortrait(const Account& account) const {
    house.database.Run("INSERT OR IGNORE INTO portraits VALUES (?, ?)", account.uid, account.name);
}

void Avatars::Complete(Account& account) const {
    auto row = house.database.Query("SELECT shape, frame, version FROM avatars WHERE uid = ?", account.uid);
    if (!row.Next()) return;
    account.look.shape = row.Text(0), account.look.frame = row.Text(1);
    account.picture = AddressOf(account.uid, int(row.Number(2)));
}

// Without a saved row the picture is empty and version 0 is sent. Saved versions start at 1, so
// the address changes with the first save.
void Avatars::SendSettings(const GatewayRequest& request, nlohmann::json& answer) {
    const Account& account = *request.account;
    answer["data"] = {{"shape", account.look.shape},
                      {"frame", account.look.frame},
                      {"imageUrl", account.picture.empty() ? AddressOf(account.uid, 0) : account.picture}};
}

Desk::Http Avatars::Save(const HttpRequest& request) {
    const auto refuse = [](BackendErrorType error) { return ToResponse({{"error", std::to_string(int(error))}}); };
    const auto uid = house.sessions.Find(request.Query("session"));
    const auto account = uid ? house.accounts.Find(*uid) : nullptr;
    if (!account) return refuse(ERROR_LOGIN_REQUIRED);
    if (!account->isVerified) return refuse(ERROR_IMAGE_UPLOAD_REQUIRES_EMAIL_VALIDATION);
    const std::string shape = request.Form("shape"), frame = request.Form("frame");
    if (!pictures::IsShape(shape) || !IsUnlocked(frame, account->level)) return refuse(ERROR_UNKNOWN);

    // Without a new image the stored one is written back, or an empty text if there was none. The
    // version rises even when just the shape or frame differs.
    auto row = house.database.Query("SELECT png, version FROM avatars WHERE uid = ?", *uid);
    const bool isKnown = row.Next();
    std::string png = isKnown ? row.Text(0) : "";
    const int version = isKnown ? int(row.Number(1)) + 1 : 1;
    if (const std::string sent = request.Form("image"); !sent.empty()) {
        std::optional<Pixels> picture;
        try {
            picture = DecodePicture(DecodeBase64(sent), mostPixels);
        } catch (const std::invalid_argument&) {
        }
        if (!picture || picture->IsEmpty()) return refuse(ERROR_IMAGE_INVALID);
        png = EncodeBase64(EncodePng(Scaled(CroppedToSquare(*picture), side, side)));
    }
    // The row comes before the account in memory, and TellLook last, because it passes on what the
    // account holds by then.
    house.database.Run("INSERT OR REPLACE INTO avatars VALUES (?, ?, ?, ?, ?)", *uid, png, shape, frame, version);
    account->look.shape = shape, account->look.frame = frame;
    account->picture = AddressOf(*uid, version);
    house.people.TellLook(*account);
    return ToResponse({{"error", "0"}, {"imageUrl", account->picture}});
}

// Without its frame, for who wants to give it another one.
Desk::Http Avatars::Raw(const HttpRequest& request) {
    const std::string path = request.Path().substr(std::size("/pictures/") - 1);
    int uid = 0;
    // Parsing stops at the first character that is no digit, so "12.png" gives 12. Without digits,
    // or with a number too large for int, uid stays 0 and the answer is 404.
    std::from_chars(path.data(), path.data() + path.size(), uid);
    const auto account = uid > 0 ? house.accounts.Find(uid) : nullptr;
    if (!account) return HttpResponse{404};
    return HttpResponse{200, EncodePng(PictureOf(*account)())};
}

} // namespace pino::practice
