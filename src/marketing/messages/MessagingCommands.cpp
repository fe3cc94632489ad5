/*
 * Fills the tokens in customer messages and reports returns to the lobby.
 * InitCustomerMessagingCommand gives the messaging service a function that sends each message
 * through MessageWriter::Write. There a token is either a plain name, looked up in the texts from
 * the settings asset, or a set of parameters that asks for a product's price. Failed price tokens
 * are logged to the backend and do not stop the message.
 */
#include "marketing/messages/MessagingCommands.h"

#include <nlohmann/json.hpp>

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "events/ServerEvent.h"
#include "integrations/messaging/ICustomerMessaging.h"
#include "integrations/messaging/IPriceList.h"
#include "marketing/messages/MessageTokens.h"

namespace pino {

void MessageWriter::OnInjected() {
    const Json settings = ParseJson(Library::ReadText(TextAssets::BRAZE_MESSAGE_TOKENS).value_or("{}"));
    // If a token is listed twice, its first text stays.
    if (const Json& tokens = Member(settings, "brazeTokens"); tokens.is_array())
        for (const Json& each : tokens) texts.emplace(ReadText(each, "token"), ReadText(each, "value"));
}

std::string MessageWriter::Write(const std::string& message) {
    return ReplaceTokens(message, [this](const std::string& token) { return Replace(token); });
}

std::string MessageWriter::Replace(const std::string& token) {
    const auto parameters = ReadTokenParameters(token);
    const auto type = parameters.find("type");
    // "type=product&product=chips100&param=price" becomes the price of chips100. Any other type is
    // replaced by nothing.
    if (type != parameters.end()) return type->second == "product" ? WritePrice(token, parameters) : "";
    const auto text = texts.find(token);
    // An unknown name is written as it is, only without "$[" and "]".
    return text == texts.end() ? token : text->second;
}

std::string MessageWriter::WritePrice(const std::string& token, const std::map<std::string, std::string>& parameters) {
    // Logs the error and returns the token's content, which then stands in the message in place of
    // a price.
    const auto report = [&](const char* event, const std::string& error) {
        backend->Log(event, {{"token", token}, {"error", error}}, BackendLogType::ERROR);
        return token;
    };
    // Both must be there before the calls of at() below, which would throw for a missing name.
    for (const char* name : {"product", "param"})
        if (!parameters.contains(name))
            return report("Token_Malformed_Error", std::string("missing ") + name + " parameter");
    const std::string& product = parameters.at("product");
    const auto price = prices->PriceOf(product);
    if (!price) return report("Token_Product_Error", "product " + product + " in token not found");
    if (parameters.at("param") == "price") return *price;
    return report("Token_Product_Error", "Product does not support parameter " + parameters.at("param"));
}

void InitCustomerMessagingCommand::Execute() {
    // The function may be called long after this command, so it holds a Ref and tests it; without
    // a writer the message goes out unfilled.
    messaging->Initialize([writer = Ref<MessageWriter>(&*writer)](const std::string& message) {
        return writer ? writer->Write(message) : message;
    });
}

void EnterLobbyTrackingCommand::Execute() {
    const auto* data = FindData<EnterLobbyEventData>();
    // Without event data the return is logged, too.
    if (data && data->origin == "FadeFromLoginCommand") return; // he has just come
    messaging->LogCustomEvent("Lobby_Return", {{"chip_balance", user->Chips()},
                                               {"premium_time_remaining", user->Premium()}});
}

} // namespace pino
