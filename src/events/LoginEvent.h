#pragma once
#include <string>

namespace pino {

// The way from the login to the lobby, for all contexts. The payload stands beside each.
enum class LoginEvent {
    MAIL_LOGIN,     // LoginEventData
    FACEBOOK_LOGIN, // LoginEventData
    FACEBOOK_CANVAS_LOGIN, // with the session of the page that the client runs in
    LOGIN_POPUP,    // bool, true unless given: whether to log in without asking where that is stored. Else an open form stays
    LOGIN_POPUP_CREATED, // SceneObject*: older ones close
    REGISTER_POPUP_CALLED,
    FORGOT_PASSWORD_POPUP_CALLED, // std::string: the address written so far
    REGISTER_BUTTON_CLICKED,      // RegisterData
    REGISTER_EMAIL_INVALID,
    REGISTER_PASSWORD_DIFFERENT,
    REGISTER_SUCCESS, // bool: the address must be confirmed before the first login
    CLAIMED, // LoginType: the player has read that his anonymous account got this login
    LOGIN_SUCCESS,            // on the game server
    LOGIN_ERROR,              // there was no welcome answer
    REQUEST_PASSWORD_CLICKED, // std::string: the address
    REQUEST_PASSWORD_SUCCESS,
    ANONYMOUS_LOGIN,    // LoginEventData: uid and password
    ANONYMOUS_REGISTER, // makes a new account
    ANONYMOUS_CHECK,    // LoginEventData: without an account, with the one this device knows or a new one
    ASK_FOR_FB_LOGIN_CALLED,
    SALT_REQUEST_COMPLETE,
    SALT_REQUEST_ERROR,
    STANDALONE_REQUEST_COMPLETE, // there is a session
    WELCOME_DATA_RECEIVED,       // WelcomeAnswer: each feature reads its part
    IP_REQUEST_COMPLETE,         // ... and has done so
    CONNECT_TO_SERVER_COMPLETE,
    SERVER_DATA_RECEIVED, // TypedObject: what the game server told at the login; each feature reads its part
    RELOAD_WELCOME_DATA
};

struct LoginEventData {
    std::string username = {}, password = {};
    bool encrypted = true;  // the password is sent as it is: a stored hash, or that of an anonymous account
    bool claimAnon = false; // the anonymous account in use gets this login
    bool autoLogin = false; // log in like this at the next start
    bool renews = false; // a new anonymous account when the service does not know this one
    bool cookiePassword = false; // the stored hash instead of `password`
};

struct RegisterData {
    std::string mail, password; // as typed
    bool claimAnon = false;
    std::string salt = {}; // of the password's hash

    bool operator==(const RegisterData&) const = default;
};

} // namespace pino
