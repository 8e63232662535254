// A second GL context that shares its textures with the current one, so that another thread can do
// what would hold up a frame.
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

    /// One job at a time, and its future must go before this object does. Where the driver has no
    /// second context, the job is not done and the result is 0.
    std::future<unsigned> start(std::function<unsigned()> job);

private:
    SDL_Window* window_ = nullptr;  // never shown; not every driver does without one
    void* context_ = nullptr;
};

}  // namespace ravel
