#include "backend/SecondContext.h"

#include <GLES3/gl3.h>
#include <SDL.h>

namespace ravel {

SecondContext::SecondContext() {
    SDL_Window* const firstWindow = SDL_GL_GetCurrentWindow();
    void* const firstContext = SDL_GL_GetCurrentContext();
    SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
    window_ = SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    if (window_) context_ = SDL_GL_CreateContext(window_);
    SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
    SDL_GL_MakeCurrent(firstWindow, firstContext);
}

SecondContext::~SecondContext() {
    if (context_) SDL_GL_DeleteContext(context_);
    if (window_) SDL_DestroyWindow(window_);
}

std::future<unsigned> SecondContext::start(std::function<unsigned()> job) {
    return std::async(std::launch::async, [this, job = std::move(job)] {
        unsigned result = 0;
        if (context_ && SDL_GL_MakeCurrent(window_, context_) == 0) {
            result = job();
            glFinish();  // the first context may use the result only after this
            SDL_GL_MakeCurrent(window_, nullptr);
        }
        SDL_TLSCleanup();  // SDL does this by itself only for threads that it has created
        return result;
    });
}

}  // namespace ravel
