#pragma once

/// What pictures share of the graphics device.
namespace Engine::Device {

void deleteTexture(unsigned handle);  // harmless once the device is gone

/// Reads from a texture for as long as it stands.
class Reading {
public:
    explicit Reading(unsigned texture);
    ~Reading();
    Reading(const Reading&) = delete;

private:
    unsigned framebuffer = 0;
};

}
