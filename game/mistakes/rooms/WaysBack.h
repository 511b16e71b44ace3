#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/mistakes/reading/Components.h"

/// Finds doors through which players come back to another end of the room.
class WaysBack {
public:
    /// Notes the doors of the open scene, and where players can appear.
    void Read(const Components& components);
    /// All scenes must have been read.
    void Tell() const;

private:
    struct Door {
        std::string to, place;
        float distance;  // from where players appear unless a PlayerStart is meant for those who come from there
    };
    struct Room {
        std::vector<Door> doors;
        std::set<std::string> expected;  // scenes from which players come to a place of their own
    };
    std::map<std::string, Room> rooms;
};
