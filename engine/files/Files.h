#pragma once
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

template <class T>
class Job;

/// The game's folder for saved data. Names are plain file names; any that would lead outside the folder are
/// refused.
namespace Files {

struct Taken : std::runtime_error {
    using std::runtime_error::runtime_error;
};
/// Creates the folder if necessary and removes what interrupted writes left. Throws Taken while another game uses
/// it.
void setFolder(std::string folder);
const std::string& folder();
bool isFolderUsable();  // if not, nothing can be saved

bool exists(std::string_view name);
std::optional<std::string> read(std::string_view name);
/// True if the file is there but access is denied or the storage device fails. It may be whole, and readable later.
bool isUnreadable(std::string_view name);
/// Atomic: after a power cut there is the old file or the new one, never a part. Safe on a worker thread.
bool write(std::string_view name, std::string_view text);
/// The same, but the game doesn't wait for the disk. Until it is written, read() gives the new text already. All these are
/// written in order, and before anything that changes the folder later.
Job<bool> writeLater(std::string_view name, std::string_view text);
void finishWriting();  // waits for them
bool appendLine(std::string_view name, std::string_view line);
bool remove(std::string_view name);
/// Renames a damaged file, so that it isn't overwritten and can perhaps still be rescued. Returns its new name, ""
/// if that failed.
std::string setAside(std::string_view name);
std::vector<std::string> list();                // sorted
int64_t lastWriteTicks(std::string_view name);  // 100 ns since the start of year 1; 0 for a missing file
void setLastWriteTicks(std::string_view name, int64_t ticks);  // for a copy; never later than now

/// No file that a game saves comes near this size. A larger one isn't ours, and isn't read.
constexpr size_t mostKept = 32 << 20;

/// Reads any file of the system; nullopt if it has more than `most` bytes.
std::optional<std::string> readPath(const std::string& path, size_t most = SIZE_MAX);
bool writePath(const std::string& path, std::string_view text);  // as safely as write()
/// Removes temporary files there whose processes have ended. Other processes may still be writing theirs.
void sweep(const std::string& folder);

}

}
