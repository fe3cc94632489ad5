#pragma once
#include <optional>

#include "practice/Desk.h"

namespace pino::practice {

struct House;

// What people do with the account they have: another mail address or password, a letter that confirms the address, a copy
// of all that is kept about them, and the end of it.
class AccountCare {
public:
    explicit AccountCare(House& house);

    // Writes to an address that has just been given. It counts when its owner has opened the link.
    void AskToConfirm(const Account& account, const std::string& mail);
    // Where somebody of the stand-in for the social network gets his letters.
    static std::string SocialMail(const std::string& name) { return name + "@social.example"; }

private:
    using Json = nlohmann::json;
    void Complete(Account& account) const;
    std::string MailOf(const Account& account) const; // or none
    void IsVerified(const GatewayRequest& request, Json& answer);
    void SendLetterAgain(const GatewayRequest& request, Json& answer);
    Desk::Http Confirm(const HttpRequest& request);
    void SetConfirmed(int uid);

    void ChangeMail(const GatewayRequest& request, Json& answer);
    void ChangePassword(const GatewayRequest& request, Json& answer);

    void SendData(const GatewayRequest& request, Json& answer);
    void Delete(const GatewayRequest& request, Json& answer);
    std::optional<std::int64_t> DaysLeft(int uid); // until the end that he has asked for
    void Remind(Player& player);
    void Step();
    bool Forget(int uid);

    House& house;
    double nextLook = 0;
};

} // namespace pino::practice
