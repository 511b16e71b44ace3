#pragma once

/// How the process gets its memory. For the loop alone.
namespace Engine::Memory {

/// Takes room for a scene's pictures in one piece and in large pages; page by page it costs many times as much.
/// What is freed is kept for what comes next.
void begin();

}
