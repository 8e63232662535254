// A server on the loopback device that sends what the test tells it to.
#pragma once

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <string>

namespace ravel {

// Serves one connection at a time: a test polls hasRequest until the client's request is there,
// then answers with say and hangUp.
class LoopbackServer {
public:
    LoopbackServer() {
        // Port 0 lets the system choose a free one, so tests can run side by side.
        sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof address;
        EXPECT_EQ(::bind(listener_, reinterpret_cast<sockaddr*>(&address), size), 0);
        ::listen(listener_, 4);
        ::getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
    }
    ~LoopbackServer() {
        hangUp();
        ::close(listener_);
    }

    std::string url() const { return "http://127.0.0.1:" + std::to_string(port) + "/"; }
    bool hasRequest() {
        // The listener doesn't block, so this stays -1 until somebody connects, and the next call
        // tries again.
        if (client_ < 0) client_ = ::accept(listener_, nullptr, nullptr);
        char request[1000];
        return ::recv(client_, request, sizeof request, MSG_DONTWAIT) > 0;
    }
    void say(std::string_view bytes) const {
        ::send(client_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    }
    void hangUp() {
        ::close(client_);
        // Lets hasRequest accept another connection.
        client_ = -1;
    }

    int port = 0;

private:
    int listener_ = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
    int client_ = -1;
};

}  // namespace ravel
