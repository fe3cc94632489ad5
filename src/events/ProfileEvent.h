#pragma once

namespace pino {

// The user's own account and profile. The payload stands beside each.
enum class ProfileEvent {
    PASSWORD_CHANGED_ERROR_DIFFERENT,
    PASSWORD_CHANGED_ERROR_WRONG_OLD,
    EMAIL_CHANGED_ERROR_WRONG_PW, // int: the error
    EMAIL_CHANGED_ERROR_DIFFERENT,
    NAME_NOT_ENOUGH_CHARACTERS,
    AVATAR_CHANGE_REQUEST,
    AVATAR_CHANGED_SUCCESS,
    PASSWORD_CHANGED_SUCCESS,
    NAME_CHANGED_SUCCESS, // std::string: the new one
    NAME_CHANGED_INIT, // std::string
    NAME_CHANGED_FAIL,
    EMAIL_CHANGED_SUCCESS,
    UPDATE_REQUEST,
    LOGOUT_BUTTON_CLICKED, // asks first
    PASSWORD_BUTTON_CLICKED,
    EMAIL_BUTTON_CLICKED,
    PASSWORD_CHANGED, // PasswordChange
    NAME_CHANGE_REQUEST,
    NAME_CHANGED, // std::string
    EMAIL_CHANGED, // MailChange
    LOGOUT, // at once, back to the login
    SHARE,
    STAR_RATING,
    CLAIM_SUGGESTED,
    CLAIM_REQUESTED,
    CLAIM_FB_SELECTED,
    CLAIM_MAIL_SELECTED,
    CLAIM_APPLE_SELECTED,
    VERIFY, // bool: a feature asks for it
    VERIFY_MAIL,
    VERIFY_UPDATE,
    CHAT_FORBIDDEN, // std::string: the term that says why
    CUSTOMIZE, // CustomizeSection
    LEVEL_PROGRESS,
    CHANGES_READ // the profile, where he has a new name or picture, has given way to another place
};

// What the player wants to change the look of.
enum class CustomizeSection { AVATAR, CARDS, TABLES, DECKS };

} // namespace pino
