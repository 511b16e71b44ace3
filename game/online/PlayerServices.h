#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/frame/Event.h"
#include "engine/frame/Routine.h"

/// What phones offer to games: an account, its achievements, and a few texts that follow the player from device to
/// device. Here all of it lies in a folder that several installations may share; without one nobody can sign in.
/// Answers come later than the call, on the main thread.
namespace Qarn::PlayerServices {

enum class Network { None, Carrier, Local };
enum class AuthStatus { NotAvailable, Authenticating, Authenticated };

/// All that the command line or a test can say about them. Any of it may change while the game runs.
struct Setup {
    std::string folder;
    float delay = 0.3f;  // seconds before an answer
    Network network = Network::Local;
    bool refusesSignIn = false, failsToSynchronize = false;
};
extern Setup setup;

// ---- The account

bool IsAuthenticated();
void Authenticate(bool interactive);
void SignOut();
/// With the text of an error, or "".
extern Engine::Event<AuthStatus, const std::string&> OnAuthStatusChange;

// ---- Its achievements. They throw where they fail.

Engine::Task<bool> ReportAchievement(std::string id, double percent);
Engine::Task<std::vector<std::string>> completedAchievements();

// ---- Texts and switches by key, each kind apart. What is missing is "" or false.

Engine::Routine Synchronize();  // throws where it fails
std::string text(const std::string& key);
bool IsOn(const std::string& key);
void SetText(const std::string& key, const std::string& value);
void SetOn(const std::string& key, bool value);
extern Engine::Event<const std::string&> OnUserChange;  // with the user's id

/// As at a start: signed out, with nobody listening, and without what interrupted writes have left.
void Reset();

}
