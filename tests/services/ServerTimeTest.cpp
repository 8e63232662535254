/*
 * Feeds ServerTime prepared pages and checks what it reports as text and as a number. OnePage
 * gives each request a transfer that is already finished, the stage runs for a moment, and the
 * callbacks fill two optionals that are compared with the row.
 */
#include "engine/Network.h"
#include "services/online/ServerTime.h"
#include "support/TestStage.h"

namespace ravel {
namespace {

struct OnePage final : Network {
    struct Read final : Transfer {
        explicit Read(Response response) : response(std::move(response)) {}
        // The response is there at the first call, so a download needs no waiting.
        std::optional<Response> advance() override { return response; }
        Response response;
    };
    std::unique_ptr<Transfer> download(const Request&) override {
        return std::make_unique<Read>(response);
    }
    Response response;
};

using WebTime = TestStage;

TEST_F(WebTime, IsZeroUnlessThePageContainsATime) {
    const struct {
        Network::Response page;
        std::string text;
        // Rows may leave this out. With status 200 the text is passed on unchanged, even when
        // empty, while 204 and a failed download give "0". The value 9000000000000000000 fits into
        // 64 signed bits and still does not count as a time.
        bool isTime = false;
    } cases[]{{{200, "1780315200\n"}, "1780315200\n", true},
              {{200, "noon"}, "noon"},
              {{200, "99999999999999999999"}, "99999999999999999999"},
              {{200, "9000000000000000000"}, "9000000000000000000"},
              {{200, ""}, ""},
              {{204, "1780315200"}, "0"},
              {{0, "", "There is no network"}, "0"}};
    for (const auto& test : cases) {
        SCOPED_TRACE(test.text);
        OnePage network;
        network.response = test.page;
        // Both start empty, so a callback that never came differs from one that reported 0.
        std::optional<Seconds> time;
        std::optional<std::string> text;
        ServerTime::get(network, scope, "page", [&](Seconds now) { time = now; });
        ServerTime::getText(network, scope, "page", [&](const std::string& told) { text = told; });
        run(2);
        EXPECT_EQ(text, test.text);
        ASSERT_TRUE(time);
        if (test.isTime) {
            EXPECT_LE(std::abs(*time - 1'780'315'200), 14 * HOUR)
                << "the difference between time zones";
        } else {
            EXPECT_EQ(*time, 0);
        }
    }
}

}  // namespace
}  // namespace ravel
