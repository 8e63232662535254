/*
 * Fetches a page and reads its text as a count of seconds since 1970. A failed request becomes the
 * text "0" and so takes the same path as a page without a number.
 */
#include "services/online/ServerTime.h"

#include <charconv>
#include <ctime>

#include "engine/Network.h"

namespace ravel {
namespace {

constexpr int OK = 200;

Seconds utcReadAsLocalTime(const std::string& text) {
    std::time_t moment = 0;
    std::from_chars(text.data(), text.data() + text.size(), moment);
    std::tm utcDate{};
    if (moment <= 0 || !gmtime_r(&moment, &utcDate)) return 0;
    // On a device two hours ahead of UTC, without summer time, the text "1000000" gives 992800.
    return std::mktime(&utcDate);
}

}  // namespace

void ServerTime::getText(Network& network, Scope& scope, const std::string& page,
                         Answer<const std::string&> onAnswer) {
    network.get(scope, {.url = page},
                [onAnswer = std::move(onAnswer)](const Network::Response& response) {
                    onAnswer(response.status == OK ? response.body : "0");
                });
}

void ServerTime::get(Network& network, Scope& scope, const std::string& page,
                     Answer<Seconds> onAnswer) {
    getText(network, scope, page, [onAnswer = std::move(onAnswer)](const std::string& text) {
        onAnswer(utcReadAsLocalTime(text));
    });
}

}  // namespace ravel
