// Interface for HTTP requests and connection tests. Calls never block. The answer arrives once, in
// a later frame, on the game thread. If the scope ends or the handle is cancelled first, the
// transfer is aborted and no answer arrives. This base class is used on machines without a network.
#pragma once

#include <cstdint>
#include <string>

#include "engine/Scope.h"

namespace ravel {

class Network {
public:
    struct Progress {
        std::int64_t received = 0;
        std::int64_t expected = 0;  ///< in bytes; 0 if the server hasn't sent the size

        bool operator==(const Progress&) const = default;
    };

    struct Request {
        std::string url;  ///< http or https
        /// Path for the response body, which is written only when complete. If empty, the body is
        /// stored in the response.
        std::string file{};
        /// Maximum size of the file in bytes. Larger downloads fail.
        std::int64_t largest = 1LL << 30;
        /// The request fails if the server sends nothing for this long.
        int timeoutMs = 30'000;
        /// Called at most once a frame, if more data has arrived.
        std::function<void(Progress)> onProgress{};
    };

    struct Response {
        int status = 0;  ///< HTTP status; 0 if no server has answered
        std::string body{};
        std::string error{};  ///< why the request failed, also for HTTP error codes

        bool isOk() const { return error.empty(); }
    };

    virtual ~Network() = default;

    Handle get(Scope& scope, Request request, std::function<void(const Response&)> onAnswer);
    /// Tests whether a TCP connection can be made within `timeoutMs`.
    Handle probe(Scope& scope, const std::string& host, int port, int timeoutMs,
                 std::function<void(bool isReachable)> onAnswer);

    /// A running request. Destroying it aborts the transfer.
    class Transfer {
    public:
        virtual ~Transfer() = default;
        /// Continues the transfer without blocking. Returns the response once the response is
        /// complete.
        virtual std::optional<Response> advance() = 0;
        virtual Progress progress() const { return {}; }
    };

protected:
    /// Starts a download. Returns null if the machine has no network.
    virtual std::unique_ptr<Transfer> download(const Request&) { return nullptr; }
    virtual std::unique_ptr<Transfer> connect(const std::string& /*host*/, int /*port*/,
                                              int /*timeoutMs*/) {
        return nullptr;
    }
};

}  // namespace ravel
