#pragma once
#include "engine/picture/RenderTexture.h"

/// The picture of each frame: cameras that draw into textures, those that draw to the screen, overlays, and what is
/// drawn at once over all of it.
namespace Engine::Picture {

// For the loop. The window is open from before the beginning until after the end.
void begin();
void draw();
void end();

/// The screen's pixels as last drawn: from the end of a frame on, that frame's.
RenderTexture& screen();
/// A new texture with a part of them, which the caller destroys; all of them by default.
Texture* capture(Rect area = {});
bool save(const std::string& pngFile);

/// Of the last frame.
int drawCalls();

}
