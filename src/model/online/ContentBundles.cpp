#include "model/online/ContentBundles.h"

#include "engine/Network.h"
#include "engine/Unzip.h"
#include "model/map/LevelsManager.h"
#include "services/Localization.h"
#include "services/events/ScreenEvents.h"
#include "services/online/BackEndClient.h"
#include "services/online/CloudManager.h"
#include "services/saves/LoadSave.h"
#include "services/saves/SaveValue.h"

namespace ravel {
namespace {

constexpr std::int64_t LARGEST_FILE = 128 << 20;
/// If no new data has arrived for this number of seconds, the player needn't wait any longer.
constexpr int PATIENCE = 10;
constexpr int TRIES = 5;
constexpr std::size_t MAX_CODE = 64;

/// A code becomes part of a file's name, so it may not contain characters that have a meaning in a
/// path.
bool isCode(const std::string& text) {
    const auto isAllowed = [](unsigned char letter) {
        return std::isalnum(letter) || letter == '_' || letter == '-';
    };
    return !text.empty() && text.size() <= MAX_CODE && std::ranges::all_of(text, isAllowed);
}

std::vector<std::string> codesAt(const BackEndReply& reply, std::string_view key) {
    using Codes = std::vector<std::string>;
    Codes codes = reply.field<Codes>(key).value_or(Codes{});
    std::erase_if(codes, [](const std::string& code) { return !isCode(code); });
    return codes;
}

void addOnce(std::vector<std::string>& list, const std::string& entry) {
    if (std::ranges::count(list, entry) == 0) list.push_back(entry);
}

/// Asks the server for the link to an archive.
Wait askForLink(Game& game, const std::string& code, BackEndReply& reply) {
    return Wait([&game, code, &reply](Scope& waiting, const Callback& done) {
        game.backEnd.getDownloadableRequest(waiting, code,
                                            [&reply, done](const BackEndReply& answer) {
                                                reply = answer;
                                                done();
                                            });
    });
}

/// Returns how long to wait before the next attempt: 1 second at first, then 2, 4 and so on.
Duration pauseAfter(int tries) { return ms(1000 << std::min(tries, 6)); }

}  // namespace

ContentBundles::ContentBundles(Game& game) : game_(game), scope_(game.scope) {
    // `updates_` and `zips_` describe the files on this device, so nothing is removed from them if
    // another game is started or loaded.
    const auto write = [this](Json& record) {
        Json& save = objectAt(record, "save");
        save["updates"] = updates_;
        save["zips"] = zips_;
    };
    const auto read = [this](const Json& record) {
        const Json& save = member(record, "save");
        for (const std::string& code : textsAt(save, "updates")) addOnce(updates_, code);
        for (const std::string& code : textsAt(save, "zips")) {
            if (isCode(code) && fileExists(archiveOf(code))) addOnce(zips_, code);
        }
    };
    game.saves.addSection({write, read, [] {}});
    game.texts.reload(folder());
    scope_.every(ms(1000), [this] { ++quietSeconds_; });
}

std::string ContentBundles::folder() const { return game_.folders.documents + "/content"; }

std::string ContentBundles::archiveOf(const std::string& code) const {
    return game_.folders.documents + "/downloads/" + code + ".zip";
}

bool ContentBundles::isAnyMissing() const {
    return std::ranges::any_of(mainFiles_, [this](const std::string& code) {
        return std::ranges::count(updates_, code) == 0;
    });
}

/// Waits until there is a connection to the internet. Meanwhile the curtain shows that it is
/// missing.
Wait ContentBundles::network() {
    return Wait([this](Scope& waiting, const Callback& done) {
        const auto onReachable = [this, done] {
            game_.observer.dispatchEvent(INTERNET_OK);
            done();
        };
        game_.cloud.checkInternet(waiting, onReachable,
                                  [this] { game_.observer.dispatchEvent(INTERNET_FAIL); });
    });
}

// ---- what the curtain waits for

Wait ContentBundles::whileComing(std::function<bool()> isLoading) {
    const auto hasEnded = [this, isLoading = std::move(isLoading)] {
        return !isLoading() || quietSeconds_ >= PATIENCE;
    };
    return until(hasEnded, frames(1));
}

Wait ContentBundles::mainFiles() {
    return whileComing([this] { return isLoading_; });
}

Task ContentBundles::onStart() {
    if (game_.flags.isTestMode || game_.folders.documents.empty() || isLoading_) co_return;
    isLoading_ = true;
    quietSeconds_ = 0;
    scope_.start(check());  // downloads everything that is new in the background
    const bool needsMainFiles = game_.levels.isConditionMet("cloud");
    if (needsMainFiles) co_await mainFiles();
}

Task ContentBundles::onShowMap() {
    if (game_.flags.isTestMode) co_return;
    const bool needsMainFiles = game_.levels.isConditionMet("cloud");
    if (needsMainFiles && isAnyMissing()) co_await mainFiles();
    if (zips_.empty()) co_return;
    co_await unzipAll();
    if (!isAnyMissing()) game_.texts.reload(folder());
}

// ---- fetching

Task ContentBundles::check() {
    BackEndReply reply;
    co_await game_.backEnd.publishEvent("ADD_BUNDLE_GET", {}, reply);
    for (int tries = 0; reply.status == BackEndReply::Status::Failed; ++tries) {
        co_await network();
        co_await pauseAfter(tries);
        co_await game_.backEnd.publishEvent("ADD_BUNDLE_GET", {}, reply);
    }
    mainFiles_ = codesAt(reply, "MAIN");
    co_await upload(mainFiles_);
    isLoading_ = false;
    game_.observer.dispatchEvent(LOADING_COMPLETE);
    co_await upload(codesAt(reply, "UPDATES"));
}

Task ContentBundles::upload(Codes codes) {
    std::erase_if(
        codes, [this](const std::string& code) { return std::ranges::count(updates_, code) > 0; });
    int left = static_cast<int>(codes.size());
    for (const std::string& code : codes) {
        // The number chooses a text on the curtain. Text 1 is for unpacking, so downloads count
        // down to 2.
        game_.observer.dispatchEvent(UPDATE_LOADING_TEXT, 1 + left);
        --left;
        bool isThere = false;
        co_await uploadFile(code, isThere);
        if (isThere) addToUploaded(code);
    }
}

Task ContentBundles::uploadFile(std::string code, bool& isThere) {
    for (int tries = 0; tries < TRIES; ++tries) {
        if (tries > 0) {
            co_await network();
            co_await pauseAfter(tries - 1);
        }
        BackEndReply link;
        co_await askForLink(game_, code, link);
        const auto url = link.field<std::string>("url");
        if (link.isError() || !url) continue;

        Network::Response response;
        co_await Wait([&](Scope& waiting, const Callback& done) {
            const auto onProgress = [this](Network::Progress now) {
                quietSeconds_ = 0;
                if (now.expected <= 0) return;
                const double share =
                    static_cast<double>(now.received) / static_cast<double>(now.expected);
                game_.observer.dispatchEvent(UPLOAD_PROGRESS, std::min(share, 1.0));
            };
            game_.network.get(waiting,
                              {.url = *url,
                               .file = archiveOf(code),
                               .largest = LARGEST_FILE,
                               .onProgress = onProgress},
                              [&response, done](const Network::Response& answer) {
                                  response = answer;
                                  done();
                              });
        });
        isThere = response.isOk();
        if (isThere) co_return;
        game_.log.info(code + " was not fetched: " + response.error);
    }
}

void ContentBundles::addToUploaded(const std::string& code) {
    addOnce(updates_, code);
    addOnce(zips_, code);
    game_.saves.save();
}

// ---- unpacking

Task ContentBundles::unzipAll() {
    const auto total = static_cast<double>(zips_.size());
    while (!zips_.empty()) {
        const std::string code = zips_.front();
        game_.observer.dispatchEvent(UPDATE_LOADING_TEXT, 1);
        const double unpacked = total - static_cast<double>(zips_.size());
        game_.observer.dispatchEvent(UPLOAD_PROGRESS, 0.01 + unpacked / total);
        co_await frames(1);  // so that the curtain can show it
        const std::optional<std::string> failure = unzip(archiveOf(code), folder());
        deleteFile(archiveOf(code));
        std::erase(zips_, code);
        if (failure) {
            game_.log.warning("ZipError " + *failure);
            std::erase(updates_, code);
        }
        game_.saves.save();
        if (failure) co_await fetchAgain(code);
    }
}

/// Downloads an archive again that was damaged. Each archive gets only one such attempt until the
/// program ends.
Task ContentBundles::fetchAgain(std::string code) {
    if (std::ranges::count(fetchedAgain_, code) > 0) co_return;
    fetchedAgain_.push_back(code);
    quietSeconds_ = 0;
    const Handle fetching = scope_.start(upload({code}));
    co_await whileComing([fetching] { return fetching.isActive(); });
}

}  // namespace ravel
