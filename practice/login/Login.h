/*
 * Declares the handlers that the constructor hangs into the desk: each reads a request or an
 * account and fills the answer, while Endow and OpenSession are the steps that several of them
 * share.
 */
#pragma once
#include "practice/Desk.h"

namespace pino::practice {

class AccountCare;
struct House;

// How people get an account, prove that it is theirs, and open a session.
class Login {
public:
    Login(House& house, AccountCare& aCare);

private:
    using Json = nlohmann::json;

    void GetSalt(const GatewayRequest& request, Json& answer);
    void LogIn(const GatewayRequest& request, Json& answer);
    void LogInAnonymous(const GatewayRequest& request, Json& answer);
    void LogInSocial(const GatewayRequest& request, Json& answer);
    void Register(const GatewayRequest& request, Json& answer);
    void RegisterAnonymous(const GatewayRequest& request, Json& answer);
    void Claim(const GatewayRequest& request, Json& answer);
    void ForgotPassword(const GatewayRequest& request, Json& answer);
    void Welcome(const Account& account, Json& answer);

    // Belongs in the transaction that creates the account.
    void Endow(int uid);
    void OpenSession(int uid, Json& answer);

    // Both are references and have to outlive this object.
    House& house;
    AccountCare& care;
};

} // namespace pino::practice
