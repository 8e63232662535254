/*
 * Runs downloads and connection tests with libcurl without blocking the game. A transfer does
 * nothing by itself: its owner calls `advance` repeatedly, and each call handles what the network
 * has ready, until a response reports success, an error or a silent server. A download collects
 * the body in memory or in a draft file, which gets its final name only after a complete and
 * successful answer. A connection test needs just the base class.
 */
#include "backend/Internet.h"

#include <curl/curl.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <utility>

#include "engine/Files.h"

namespace ravel {
namespace {

using Time = std::chrono::steady_clock;

/// Larger downloads must go into a file.
constexpr std::int64_t MAX_BODY = 32 << 20;
constexpr long MAX_REDIRECTS = 5;

class CurlTransfer : public Network::Transfer {
public:
    CurlTransfer(const std::string& url, int timeoutMs) : timeout_(timeoutMs) {
        set(CURLOPT_URL, url.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_NOSIGNAL, 1L);
        // Without this option, cancelling a transfer would wait for the name server, and the game
        // would freeze.
        set(CURLOPT_QUICK_EXIT, 1L);
        // This only registers the handle. The work begins with the first `advance`, so options
        // that `Download` and `connect` set after this constructor still count.
        curl_multi_add_handle(multi_, easy_);
    }

    ~CurlTransfer() override {
        curl_multi_remove_handle(multi_, easy_);
        curl_easy_cleanup(easy_);
        curl_multi_cleanup(multi_);
    }

    std::optional<Network::Response> advance() override {
        int ignored = 0;
        // This comes before the check of the time, so that bytes which arrived during a long pause
        // between two calls count as news.
        curl_multi_perform(multi_, &ignored);
        if (const CURLMsg* done = curl_multi_info_read(multi_, &ignored)) {
            const CURLcode result = done->data.result;
            return conclude(result == CURLE_OK ? "" : curl_easy_strerror(result));
        }
        const Network::Progress current = progress();
        // The time limit applies to silence, not to the whole transfer. With 10000 ms, a download
        // may take minutes, as long as new bytes keep arriving within ten seconds of each other.
        if (current != lastProgress_) lastNews_ = Time::now();
        lastProgress_ = current;
        const bool isWaiting = Time::now() - lastNews_ < timeout_;
        if (isWaiting) return std::nullopt;
        return conclude("The server does not answer");
    }

    Network::Progress progress() const override {
        const auto received = info<curl_off_t>(CURLINFO_SIZE_DOWNLOAD_T);
        const auto total = info<curl_off_t>(CURLINFO_CONTENT_LENGTH_DOWNLOAD_T);
        return {received, std::max<curl_off_t>(0, total)};
    }

    template <class T>
    void set(CURLoption option, T value) {
        curl_easy_setopt(easy_, option, value);
    }

protected:
    virtual Network::Response conclude(std::string error) { return {.error = std::move(error)}; }

    template <class T>
    T info(CURLINFO which) const {
        // `T` must be exactly the type that libcurl writes for `which`, such as long for the
        // response code, since the compiler can't check it. If the call fails, zero remains.
        T value{};
        curl_easy_getinfo(easy_, which, &value);
        return value;
    }

private:
    CURLM* multi_ = curl_multi_init();
    CURL* easy_ = curl_easy_init();
    std::chrono::milliseconds timeout_;
    Time::time_point lastNews_ = Time::now();
    Network::Progress lastProgress_;
};

class Download final : public CurlTransfer {
public:
    explicit Download(const Network::Request& request)
        : CurlTransfer(request.url, request.timeoutMs),
          path_(request.file),
          bytesLeft_(request.file.empty() ? MAX_BODY : request.largest) {
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, MAX_REDIRECTS);
        if (request.url.starts_with("https:")) set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
        set(CURLOPT_WRITEFUNCTION, &Download::receive);
        set(CURLOPT_WRITEDATA, this);
        if (path_.empty()) return;
        std::error_code ignored;  // an error here also shows when the file is written
        std::filesystem::create_directories(std::filesystem::path(path_).parent_path(), ignored);
        // If this fails, the stream refuses the first bytes, which ends the transfer. If the body
        // is empty, `conclude` notices the failure.
        file_.open(draftPath(), std::ios::binary);
    }

    ~Download() override {
        if (!path_.empty()) deleteFile(draftPath());
    }

private:
    static std::size_t receive(char* bytes, std::size_t, std::size_t count, void* self) {
        const bool isAccepted = static_cast<Download*>(self)->append({bytes, count});
        return isAccepted ? count : 0;
    }

    bool append(std::string_view bytes) {
        // A body that just fits is accepted. With 100 bytes left, a piece of 60 leaves 40, and
        // another 60 gives -20. Then `receive` returns 0 instead of the count, and libcurl stops
        // with a write error.
        bytesLeft_ -= std::ssize(bytes);
        if (bytesLeft_ < 0) return false;
        if (!path_.empty()) return !(file_ << bytes).fail();
        body_ += bytes;
        return true;
    }

    Network::Response conclude(std::string error) override {
        const auto status = static_cast<int>(info<long>(CURLINFO_RESPONSE_CODE));
        // 204 / 100 is 2, but 404 / 100 is 4. An error of the transfer itself takes precedence
        // over the status.
        const bool isSuccess = status / 100 == 2;
        if (error.empty() && !isSuccess) error = "The server answers " + std::to_string(status);
        if (error.empty() && !path_.empty()) {
            // Closing writes what is still buffered and can fail if the disk is full, so it must
            // come before the check and the renaming.
            file_.close();
            const bool isStored = !file_.fail() && renameFile(draftPath(), path_);
            if (!isStored) error = path_ + " can't be written";
        }
        return {.status = status, .body = std::move(body_), .error = std::move(error)};
    }

    std::string draftPath() const { return path_ + ".part"; }

    std::string path_;
    std::int64_t bytesLeft_;  // how much may still arrive
    std::ofstream file_;
    std::string body_;
};

}  // namespace

Internet::Internet() { curl_global_init(CURL_GLOBAL_DEFAULT); }

Internet::~Internet() { curl_global_cleanup(); }

std::unique_ptr<Network::Transfer> Internet::download(const Request& request) {
    return std::make_unique<Download>(request);
}

std::unique_ptr<Network::Transfer> Internet::connect(const std::string& host, int port,
                                                     int timeoutMs) {
    auto probe =
        std::make_unique<CurlTransfer>("http://" + host + ":" + std::to_string(port), timeoutMs);
    // libcurl then finishes once it is connected, without sending a request. Since no body
    // arrives, the time limit covers the whole attempt.
    probe->set(CURLOPT_CONNECT_ONLY, 1L);
    probe->set(CURLOPT_PROXY, "");  // a proxy would answer for any host
    return probe;
}

}  // namespace ravel
