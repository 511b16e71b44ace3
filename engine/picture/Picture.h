#pragma once
#include "engine/picture/RenderTexture.h"

namespace Engine {
class Camera;
}

/// Draws each frame: first cameras with a texture as target, then those that draw to the screen, then overlays and
/// immediate-mode drawing.
namespace Engine::Picture {

// For the loop. The window is open before begin() and until after end().
void begin();
void draw();
void end();

/// The screen as last drawn; from the end of a frame on, it is that frame's picture.
RenderTexture& screen();
/// Copies it, or an area in pixels from the bottom left, to a new texture that the caller destroys.
Texture* capture(Rect area = {});
bool save(const std::string& pngFile);

/// Something opaque will cover all that this base camera shows in this frame, with its overlays. So their pictures are
/// only loaded, a few at a time.
void hide(const Camera& camera);
bool isHidden();  // for drawing code: what is collected now won't be seen

/// In the last frame.
int drawCalls();

}
