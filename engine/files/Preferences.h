#pragma once
#include <string>
#include <string_view>

/// Numbers and texts by key. Changes stay in memory until save().
namespace Engine::Preferences {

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
/// Doesn't wait for the disk: see Files::writeLater. False if the last time has failed; then it tries again.
bool save();
void load();  // called by the loop once the folder is set
/// True if the file was damaged at some point or can't be read now, so a missing key may once have been there.
bool wereLost();

}
