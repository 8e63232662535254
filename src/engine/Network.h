// The internet as the game sees it. Nothing here waits: the answer comes once, in a later frame, on
// the game thread, and not at all if the scope has ended or the handle was cancelled, which also
// breaks off the transfer. This class itself is the one of a machine that is offline.
#pragma once

#include <cstdint>
#include <string>

#include "engine/Scope.h"

namespace ravel {

class Network {
public:
    struct Progress {
        std::int64_t received = 0;
        std::int64_t expected = 0;  ///< bytes; 0 if the server has not said

        bool operator==(const Progress&) const = default;
    };

    struct Request {
        std::string url;  ///< http or https
        /// Where the body goes, whole or not at all; empty: into the response.
        std::string file{};
        /// The most bytes that a file may have; more than that is a failure.
        std::int64_t largest = 1LL << 30;
        /// For how long the server may send nothing.
        int timeoutMs = 30'000;
        /// At most once a frame, when more has come.
        std::function<void(Progress)> onProgress{};
    };

    struct Response {
        int status = 0;  ///< of HTTP; 0 if no server has answered
        std::string body{};
        std::string error{};  ///< why it failed, also for a status that is no success

        bool isOk() const { return error.empty(); }
    };

    virtual ~Network() = default;

    Handle get(Scope& scope, Request request, std::function<void(const Response&)> onAnswer);
    /// Whether a TCP connection can be made in that time.
    Handle probe(Scope& scope, const std::string& host, int port, int timeoutMs,
                 std::function<void(bool isReachable)> onAnswer);

    /// What a kind of network makes of a request. Destroying it breaks the transfer off.
    class Transfer {
    public:
        virtual ~Transfer() = default;
        /// Does what can be done without waiting; has a response when it is over.
        virtual std::optional<Response> advance() = 0;
        virtual Progress progress() const { return {}; }
    };

protected:
    /// Null if the machine is offline.
    virtual std::unique_ptr<Transfer> download(const Request&) { return nullptr; }
    virtual std::unique_ptr<Transfer> connect(const std::string& /*host*/, int /*port*/,
                                              int /*timeoutMs*/) {
        return nullptr;
    }
};

}  // namespace ravel
