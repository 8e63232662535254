// Network access with libcurl, only by HTTP and HTTPS with checked certificates. This object must
// exist longer than the games that use it.
#pragma once

#include "engine/Network.h"

namespace ravel {

class Internet : public Network {
public:
    Internet();
    ~Internet() override;

private:
    std::unique_ptr<Transfer> download(const Request& request) override;
    std::unique_ptr<Transfer> connect(const std::string& host, int port, int timeoutMs) override;
};

}  // namespace ravel
