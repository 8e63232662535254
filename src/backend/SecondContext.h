// A second GL context that shares its textures with the current one. Another thread uses it for
// work that would delay a frame.
#pragma once

#include <functional>
#include <future>

struct SDL_Window;

namespace ravel {

class SecondContext {
public:
    SecondContext();
    SecondContext(const SecondContext&) = delete;
    SecondContext& operator=(const SecondContext&) = delete;
    ~SecondContext();

    /// Runs `job` on another thread. Only one job may run at a time, and it must end before this
    /// object is destroyed. If the driver has no second context, the job doesn't run, and the
    /// result is 0.
    std::future<unsigned> start(std::function<unsigned()> job);

private:
    SDL_Window* window_ = nullptr;  // never visible, but some drivers need a window
    void* context_ = nullptr;
};

}  // namespace ravel
