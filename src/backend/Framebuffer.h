// An OpenGL framebuffer that is bound while this object exists. After that, the previous
// framebuffer is bound again.
#pragma once

#include <GLES3/gl3.h>

namespace ravel {

class Framebuffer {
public:
    Framebuffer() {
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &previous_);
        glGenFramebuffers(1, &id_);
        glBindFramebuffer(GL_FRAMEBUFFER, id_);
    }
    Framebuffer(const Framebuffer&) = delete;
    Framebuffer& operator=(const Framebuffer&) = delete;
    ~Framebuffer() {
        glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(previous_));
        glDeleteFramebuffers(1, &id_);
    }

private:
    GLuint id_ = 0;
    GLint previous_ = 0;
};

}  // namespace ravel
