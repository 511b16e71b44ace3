#pragma once
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

/// The game's persistent folder. Names are plain file names; any that would lead out of it are refused.
namespace Files {

struct Taken : std::runtime_error {
    using std::runtime_error::runtime_error;
};
/// Made if missing; leftovers of interrupted writes are removed. Throws Taken while another game has it.
void setFolder(std::string folder);
const std::string& folder();
bool isFolderUsable();  // else nothing can be kept

bool exists(std::string_view name);
std::optional<std::string> read(std::string_view name);
/// A power cut leaves the old file or the new one, never a part. Safe on a worker thread.
bool write(std::string_view name, std::string_view text);
bool appendLine(std::string_view name, std::string_view line);
bool remove(std::string_view name);
/// Renames a file that is damaged, so that nothing is written over what can perhaps still be rescued. Gives its new
/// name, "" if it couldn't be renamed.
std::string setAside(std::string_view name);
std::vector<std::string> list();                // sorted
int64_t lastWriteTicks(std::string_view name);  // 100 ns since the start of year 1; 0 for a missing file

/// No file that a game keeps comes near this. A larger one is none of its own, and isn't read.
constexpr size_t mostKept = 32 << 20;

/// Any plain file of the system, whole. None for one of more bytes.
std::optional<std::string> readPath(const std::string& path, size_t most = SIZE_MAX);
bool writePath(const std::string& path, std::string_view text);  // as safely as write()
/// Removes what writes have left there whose processes have ended. Others may be writing.
void sweep(const std::string& folder);

}

/// Numbers and texts by key. Changes are kept in memory until save(), which returns once they are on disk.
namespace Preferences {

bool has(std::string_view key);
int number(std::string_view key, int otherwise = 0);
float fraction(std::string_view key, float otherwise = 0);
std::string text(std::string_view key, std::string_view otherwise = {});
void set(std::string_view key, int value);
void set(std::string_view key, float value);
void set(std::string_view key, std::string_view value);
inline void set(std::string_view key, const char* value) {
    set(key, std::string_view(value));
}
void remove(std::string_view key);
void removeAll();
bool save();
/// In play nobody waits for the disk: while one of these lives save() only takes note, and then all is written at
/// once, beside the frames.
struct Later {
    Later();
    ~Later();
    Later(const Later&) = delete;
};
void load();      // by the loop, once the folder is known
bool wereLost();  // damaged once: what is missing may have been there

}

}
