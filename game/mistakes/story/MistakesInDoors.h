#pragma once
#include "game/mistakes/story/Story.h"

/// The scenes of the case, each with those that its doors lead to; not those back.
using Doors = std::map<std::string, std::set<Story::Moment>>;

/// Warns of rooms without a way in or out, and lets the game lead there all the same. Once all doors are known, those back lead
/// to wherever players can have come from.
Doors TellOfMissingDoors(Story& story, const std::set<std::string>& scenes);
