// The network through libcurl: HTTP and HTTPS only, certificates checked. It must outlive the
// games that use it.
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
