/*
 * Describes the requests for logins, registrations, claims and the welcome as plain data: a struct
 * holds the values, and its static action names the backend call and how it is to be treated.
 * Fields() hands the values with their keys to whatever visitor the caller passes in, so a key is
 * written down next to the member it belongs to. The commands fill a struct and pass it to Send();
 * a member they leave out is still handed over, with its default.
 */
#pragma once
#include "connection/backend/BackendRequest.h"

namespace pino {

// Logins and registrations. `pw` is a hash or a random password, `secret` names the client: neither is ever logged.

struct SendSaltParameters {
    // The positional form sets name and proof; kind and doneBefore keep their defaults.
    static constexpr BackendAction action{"session/create_standalone", BackendAction::GAME_ID};
    // MailLoginCommand names these members in a designated initializer, which standard C++ accepts
    // only in the order of declaration. Moving one means moving it there, too.
    std::string mail = {}, pw = {}, client = {}, secret = {};
    void Fields(auto&& field) const {
        field("mail", mail), field("pw", pw), field("client", client), field("secret", secret);
    }
};

struct CreateAnonymousParameters {
    static constexpr BackendAction action{"session/create_anonymous", BackendAction::GAME_ID};
    std::string uid = {}, pw = {}, client = {};
    void Fields(auto&& field) const { field("uid", uid), field("pw", pw), field("client", client); }
};

struct RegisterAnonymousParameters {
    static constexpr BackendAction action{"standalone/register_anonymous", BackendAction::GAME_ID}; // behind the login's own cover
    std::string pw = {}, origin = {}, lang = {}, client = {}, deviceInfo = {}, deviceToken = {};
    void Fields(auto&& field) const {
        field("pw", pw), field("origin", origin), field("lang", lang), field("client", client),
            field("deviceInfo", deviceInfo), field("deviceToken", deviceToken);
    }
};

struct RegisterParameters {
    // A second try after a lost answer may find the address taken by the first. Through doneBefore
    // this error can reach RegisterMailRequestCommand as a completed request, which then compares
    // salts to see whose account it is.
    static constexpr BackendAction action{.name = "standalone/register", .proof = BackendAction::GAME_ID, .kind = BackendAction::CHANGE,
                                          .doneBefore = BackendErrorType::ERROR_MAIL_TAKEN};
    std::string mail = {}, pw = {}, salt = {}, origin = {}, lang = {}, client = {}, deviceInfo = {},
                deviceToken = {};
    void Fields(auto&& field) const {
        field("mail", mail), field("pw", pw), field("salt", salt), field("origin", origin),
            field("lang", lang), field("client", client), field("deviceInfo", deviceInfo),
            field("deviceToken", deviceToken);
    }
};

struct ForgotPasswordParameters {
    static constexpr BackendAction action{.name = "standalone/forgot_password", .proof = BackendAction::GAME_ID, .kind = BackendAction::CHANGE};
    std::string salt = {}, mail = {}, languageCode = {};
    void Fields(auto&& field) const {
        field("salt", salt), field("mail", mail), field("languageCode", languageCode);
    }
};

struct FacebookLoginParameters {
    static constexpr BackendAction action{"session/create_fb", BackendAction::GAME_ID};
    std::string access_token = {}, origin = {}, client = {}, lang = "en";
    void Fields(auto&& field) const {
        field("access_token", access_token), field("origin", origin), field("client", client),
            field("lang", lang);
    }
};

// Calls the same endpoint as FacebookLoginParameters. In the fields only the fixed claimAnonymous
// of 1 is added, and the action counts as a change.
struct FacebookLoginClaimParameters {
    static constexpr BackendAction action{.name = "session/create_fb", .kind = BackendAction::CHANGE,
                                          .doneBefore = BackendErrorType::ERROR_CLAIM_ID_ALREADY_REGISTERED};
    std::string access_token = {}, origin = {}, client = {}, lang = "en";
    void Fields(auto&& field) const {
        field("access_token", access_token), field("origin", origin), field("client", client),
            field("claimAnonymous", 1), field("lang", lang);
    }
};

struct WelcomeParameters {
    static constexpr BackendAction action{"welcome"};
    std::string deviceModel = "model", deviceInfo = {}, deviceToken = {}, gv = {};
    void Fields(auto&& field) const {
        field("deviceModel", deviceModel), field("deviceInfo", deviceInfo), field("deviceToken", deviceToken),
            field("gv", gv);
    }
};

// RegisterMailRequestCommand sends this in place of RegisterParameters when claimAnon is set. `pw`
// is the hash of the password followed by `salt`, so both must come from the same form.
struct MailLoginClaimParameters {
    static constexpr BackendAction action{.name = "standalone/claim_anonymous", .kind = BackendAction::CHANGE,
                                          .doneBefore = BackendErrorType::ERROR_CLAIM_ID_ALREADY_REGISTERED};
    std::string mail = {}, pw = {}, salt = {}, lang = "en";
    void Fields(auto&& field) const {
        field("mail", mail), field("pw", pw), field("salt", salt), field("lang", lang);
    }
};

} // namespace pino
