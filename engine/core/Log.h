#pragma once
#include <functional>
#include <string>
#include <string_view>

/// The engine's log. setEnabled() decides whether it is shown; listeners get every message either way.
namespace Engine::Log {

enum class Level { Info, Warning, Error };

void info(std::string_view text);
void warning(std::string_view text);
void error(std::string_view text);
void warnOnce(std::string_view text);  // however often it is called while the game runs
bool hasWarned();                      // whether there was any warning or error yet
void forgetSaid();                     // both, for another game in the same process
/// Writes the messages of other threads. Called once a frame, and before any message of the main thread.
void tellLate();
const char* markOf(Level level);  // the prefix of a shown line, such as "warning: "

bool isEnabled();
void setEnabled(bool enabled);  // off: nothing is written to standard error
bool isHeard();                 // by somebody: it is enabled or has listeners

using Listener = std::function<void(Level, std::string_view)>;
int listen(Listener listener);  // returns a number to remove it with
void stopListening(int number);

}
