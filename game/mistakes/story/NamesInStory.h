#pragma once
#include <string>

#include "game/mistakes/story/Story.h"

// How messages name what the story is about.

/// Such as: item 5, "Key"
std::string NameOf(const Thing& thing);
/// What has happened to it once it is as needed: "given".
std::string ChangeOf(const Thing& thing);
/// What would give it this value: sets variable 201, "Door", to True
std::string SettingOf(const Need& need, const Story& story);
