#pragma once

/// Sets up the process's memory allocator. Only for the loop and the picture.
namespace Engine::Memory {

/// Reserves memory for the pictures of a scene at once, in huge pages, which is many times faster than page by
/// page. Freed memory is kept for later use until giveBack().
void begin();
/// Returns free memory to the system. Gaps between blocks that are still in use would seldom fit what comes next. From
/// then on, blocks of a megabyte, such as backgrounds, are returned as soon as they are freed.
void giveBack();

}
