#pragma once

/// Sets up the process's memory allocator. Only for the loop and the picture.
namespace Engine::Memory {

/// Reserves memory for the pictures of a scene at once, in huge pages, which is many times faster than page by
/// page. Freed memory is kept for later use until giveBack().
void begin();
/// Call it when a scene is over. The first time it returns all free memory to the system; from then on, blocks of a
/// megabyte, such as backgrounds, are returned as soon as they are freed. Smaller gaps are then kept for what comes
/// next, since returning them would take longer than a frame.
void giveBack();

}
