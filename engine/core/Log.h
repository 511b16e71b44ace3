#pragma once
#include <functional>
#include <string>
#include <string_view>

/// The engine's log. What it shows depends on a switch; listeners hear every message whatever that says.
namespace Engine::Log {

enum class Level { Info, Warning, Error };

void info(std::string_view text);
void warning(std::string_view text);
void error(std::string_view text);
void warnOnce(std::string_view text);  // however often it is said while the game runs
void forgetSaid();                     // for another game in this process
/// What other threads have said; once a frame, and before any message of the main one.
void tellLate();
const char* markOf(Level level);  // what a line begins with when it is shown: "warning: "

bool isEnabled();
void setEnabled(bool enabled);  // off: nothing reaches standard error

using Listener = std::function<void(Level, std::string_view)>;
int listen(Listener listener);  // a number to stop it with
void stopListening(int number);

}
