#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/frame/Event.h"
#include "engine/frame/Routine.h"

/// The services that phones offer to games: an account, achievements, and some texts that are synchronised between
/// devices. Here they are simulated in a folder that several installations can share; without one, signing in
/// fails. Results arrive later, on the main thread.
namespace Qarn::PlayerServices {

enum class Network { None, Carrier, Local };
enum class AuthStatus { NotAvailable, Authenticating, Authenticated };

/// Settings for the command line and tests. They can change while the game runs.
struct Setup {
    std::string folder;
    float delay = 0.3f;  // seconds before a result arrives
    Network network = Network::Local;
    bool refusesSignIn = false, failsToSynchronize = false;
};
extern Setup setup;

// ---- The account

bool IsAuthenticated();
void Authenticate(bool interactive);  // `interactive` has no effect here: nobody has to be asked
void SignOut();
/// The text is an error message, or "".
extern Engine::Event<AuthStatus, const std::string&> OnAuthStatusChange;
extern Engine::Event<const std::string&> OnUserChange;  // with the user's id

// ---- Achievements. These functions throw on failure.

Engine::Task<bool> ReportAchievement(std::string id, double percent);  // stored only at 100
Engine::Task<std::vector<std::string>> completedAchievements();

// ---- Texts and switches by key, stored separately. A missing one is "" or false.

Engine::Routine Synchronize();  // throws on failure
std::string text(const std::string& key);
bool IsOn(const std::string& key);
void SetText(const std::string& key, const std::string& value);
void SetOn(const std::string& key, bool value);

/// Returns to the initial state: signed out, without listeners. Also removes what interrupted writes have left.
void Reset();

}
