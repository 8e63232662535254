/*
 * Checks that a medal opens once at its count and is reported to the games service.
 */
#include "model/minigames/Medals.h"
#include "services/outside/GamesService.h"
#include "support/TestGame.h"

namespace ravel {
namespace {

// Always connected, so that each report is recorded.
struct Records final : GamesService {
    bool isConnected() const override { return true; }
    void storeAchievement(const std::string& name) override { stored.push_back(name); }
    std::vector<std::string> stored;
};

TEST(Medals, AreWonOnceWhenTheirCountIsReached) {
    Records records;
    Medals medals(shippedFolders().data, records);
    std::vector<int> opened;
    medals.opened.connect([&](int number) { opened.push_back(number); });
    const int enough = medals.medal(4).maxCount;
    // Two more than needed: the count must stop at its maximum and the medal not open again.
    for (int i = 0; i < enough + 2; ++i) medals.addOne(4);
    medals.addOne(150);
    medals.addMedal(150);
    EXPECT_EQ(opened, (std::vector{4, 150}));
    EXPECT_EQ(medals.medal(4).count, enough);
    EXPECT_EQ(records.stored, (std::vector<std::string>{"Achievement4", "Achievement150"}));
    medals.loadData();
    // Loading reports both won medals again, 2 + 2 = 4.
    EXPECT_EQ(records.stored.size(), 4);
    medals.resetMedals();
    EXPECT_EQ(medals.medalsOpened(), 0);
}

}  // namespace
}  // namespace ravel
