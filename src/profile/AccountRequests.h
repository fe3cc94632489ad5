/*
 * Describes the account requests to the backend as plain data. Each struct couples a compile-time
 * BackendAction, which names the call and its kind, with the values to send and a Fields method
 * that hands them to a visitor as pairs of name and value. Code that takes any of these types can
 * therefore read T::action and walk through the values without knowing the struct. An unset text
 * is still handed over, as an empty string.
 */
#pragma once
#include "connection/backend/BackendRequest.h"

namespace pino {

struct SaltRequestParameters {
    static constexpr BackendAction action{"standalone/get_salt", BackendAction::GAME_ID};
    std::string mail = {}, secret = {};
    // The comma operator keeps the order fixed: mail, then secret. The quoted names are what the
    // visitor receives, so renaming a member does not change them.
    void Fields(auto&& field) const { field("mail", mail), field("secret", secret); }
};

// The same after a change that got no answer: nothing can be pressed until it is known what counts.
struct SaltCheckParameters : SaltRequestParameters {
    // Hides the action of the base, while both fields and Fields are inherited. Which action
    // counts depends on the static type: through a SaltRequestParameters reference it would be the
    // base's, without the kind CHANGE.
    static constexpr BackendAction action{.name = "standalone/get_salt", .proof = BackendAction::GAME_ID, .kind = BackendAction::CHANGE};
};

struct ChangeEmailParameters {
    static constexpr BackendAction action{.name = "account/change_email", .kind = BackendAction::CHANGE};
    // All three have the same type, so positional values in a wrong order still compile. Naming
    // the members when filling the struct avoids this.
    std::string password = {}, lang = {}, email = {};
    void Fields(auto&& field) const {
        field("password", password), field("lang", lang), field("email", email);
    }
};

struct ChangePasswordParameters {
    static constexpr BackendAction action{.name = "standalone/change_password", .kind = BackendAction::CHANGE};
    // The new password stands before the old one, in the members as well as in Fields.
    std::string pw = {}, oldpw = {}, salt = {};
    void Fields(auto&& field) const { field("pw", pw), field("oldpw", oldpw), field("salt", salt); }
};

struct VerificationMailParameters {
    static constexpr BackendAction action{.name = "account/email_resend_verification", .kind = BackendAction::CHANGE};
    std::string lang = {};
    void Fields(auto&& field) const { field("lang", lang); }
};

struct VerificationStatusParameters {
    static constexpr BackendAction action{.name = "account/is_verified", .kind = BackendAction::OPENING};
    // There is nothing to send, so the visitor is not called. The method is still needed for code
    // that calls Fields on any request type.
    void Fields(auto&&) const {}
};

struct UpdateLanguageParameters {
    static constexpr BackendAction action{.name = "account/update_lang", .kind = BackendAction::BACKGROUND};
    std::string lang = {};
    void Fields(auto&& field) const { field("lang", lang); }
};

struct DataSendMailParameters {
    static constexpr BackendAction action{.name = "account/account_data_send_email", .kind = BackendAction::CHANGE};
    std::string email = {}, client = {}, attributionId = {}, amazonAdId = {}, googleAdId = {}, iosAdId = {};
    void Fields(auto&& field) const {
        field("email", email), field("client", client), field("attributionId", attributionId),
            field("amazonAdId", amazonAdId), field("googleAdId", googleAdId), field("iosAdId", iosAdId);
    }
};

struct DeleteDataParameters {
    static constexpr BackendAction action{.name = "account/account_data_delete", .kind = BackendAction::CHANGE};
    std::string client = {}, attributionId = {}, amazonAdId = {}, googleAdId = {}, iosAdId = {};
    void Fields(auto&& field) const {
        field("client", client), field("attributionId", attributionId), field("amazonAdId", amazonAdId),
            field("googleAdId", googleAdId), field("iosAdId", iosAdId);
    }
};

struct CustomerSupportParameters {
    static constexpr BackendAction action{.name = "account/contact_support", .kind = BackendAction::CHANGE};
    std::string mail = {}, subject = {}, message = {};
    void Fields(auto&& field) const {
        field("mail", mail), field("subject", subject), field("message", message);
    }
};

struct SupportReportParameters {
    static constexpr BackendAction action{.name = "support/report", .kind = BackendAction::CHANGE};
    std::string title = {}, body = {}, mail = {};
    // A type of its own lets a visitor tell finished JSON from plain text. Without attachments it
    // is an empty array, not an empty text, which would not be valid JSON.
    JsonText attachments = {"[]"};
    void Fields(auto&& field) const {
        field("title", title), field("body", body), field("mail", mail), field("attachments", attachments);
    }
};

} // namespace pino
