/*
 * Deletes textures while the window is open, and attaches a texture to a temporary framebuffer so
 * that its pixels can be read.
 */
#include "engine/picture/Device.h"

#include <GLES3/gl3.h>

#include "engine/platform/Window.h"

namespace Engine::Device {

void deleteTexture(unsigned handle) {
    if (Window::isOpen()) glDeleteTextures(1, &handle);
}

Reading::Reading(unsigned texture) {
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    // Rows are read without padding, even if their length is no multiple of four bytes.
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
}

Reading::~Reading() {
    glDeleteFramebuffers(1, &framebuffer);
}

}
