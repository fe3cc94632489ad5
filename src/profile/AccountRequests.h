#pragma once
#include "connection/backend/BackendRequest.h"

namespace pino {

struct ChangeEmailParameters {
    static constexpr BackendAction action{"account/change_email"};
    std::string password = {}, lang = {}, email = {};
    void Fields(auto&& field) const {
        field("password", password), field("lang", lang), field("email", email);
    }
};

struct ChangePasswordParameters {
    static constexpr BackendAction action{"standalone/change_password"};
    std::string pw = {}, oldpw = {}, salt = {};
    void Fields(auto&& field) const { field("pw", pw), field("oldpw", oldpw), field("salt", salt); }
};

struct VerificationMailParameters {
    static constexpr BackendAction action{"account/email_resend_verification"};
    std::string lang = {};
    void Fields(auto&& field) const { field("lang", lang); }
};

struct VerificationStatusParameters {
    static constexpr BackendAction action{"account/is_verified"};
    void Fields(auto&&) const {}
};

struct UpdateLanguageParameters {
    static constexpr BackendAction action{"account/update_lang"};
    std::string lang = {};
    void Fields(auto&& field) const { field("lang", lang); }
};

struct DataSendMailParameters {
    static constexpr BackendAction action{"account/account_data_send_email"};
    std::string email = {}, client = {}, attributionId = {}, amazonAdId = {}, googleAdId = {}, iosAdId = {};
    void Fields(auto&& field) const {
        field("email", email), field("client", client), field("attributionId", attributionId),
            field("amazonAdId", amazonAdId), field("googleAdId", googleAdId), field("iosAdId", iosAdId);
    }
};

struct DeleteDataParameters {
    static constexpr BackendAction action{"account/account_data_delete"};
    std::string client = {}, attributionId = {}, amazonAdId = {}, googleAdId = {}, iosAdId = {};
    void Fields(auto&& field) const {
        field("client", client), field("attributionId", attributionId), field("amazonAdId", amazonAdId),
            field("googleAdId", googleAdId), field("iosAdId", iosAdId);
    }
};

struct CustomerSupportParameters {
    static constexpr BackendAction action{"account/contact_support"};
    std::string mail = {}, subject = {}, message = {};
    void Fields(auto&& field) const {
        field("mail", mail), field("subject", subject), field("message", message);
    }
};

struct SupportReportParameters {
    static constexpr BackendAction action{"support/report"};
    std::string title = {}, body = {}, mail = {};
    JsonText attachments = {"[]"};
    void Fields(auto&& field) const {
        field("title", title), field("body", body), field("mail", mail), field("attachments", attachments);
    }
};

} // namespace pino
