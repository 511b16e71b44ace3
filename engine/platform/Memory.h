#pragma once

/// How the process gets its memory. For the loop and the picture alone.
namespace Engine::Memory {

/// Takes room for a scene's pictures in one piece and in large pages; page by page it costs many times as much.
/// What is freed is kept for what comes next.
void begin();
/// What lies free between things that stay would seldom fit what comes next.
void giveBack();

}
