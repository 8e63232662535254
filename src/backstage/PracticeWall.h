// An offer wall for tests. It answers each request after a second, and pays coins at every second
// `collect`.
#pragma once

#include "model/Game.h"
#include "services/outside/OfferWallService.h"
#include "services/state/GameData.h"

namespace ravel {

class PracticeWall final : public OfferWallService {
public:
    explicit PracticeWall(Game& game) : game_(game), scope_(game.scope) {}

    void load() override {
        scope_.after(ms(1000), [this] {
            isLoaded_ = true;
            loaded.emit();
        });
    }
    bool isLoaded() override { return isLoaded_; }
    void show() override {
        isLoaded_ = false;
        scope_.after(ms(1000), [this] { closed.emit(); });
    }
    void collect() override {
        scope_.after(ms(1000), [this] {
            ++transactions_;
            if (transactions_ % 2 == 0) {
                earned.emit(10,
                            std::to_string(game_.data.getTime()) + std::to_string(transactions_));
            }
        });
    }

private:
    Game& game_;
    Scope scope_;
    bool isLoaded_ = false;
    int transactions_ = 0;
};

}  // namespace ravel
