#pragma once
#include <map>
#include <string>
#include <vector>

struct OpenScene;

/// Finds people who stand at the height of another room's floor, for they have been copied from there, or whose height lacks
/// its minus. Any other height may be meant.
class PeopleBesideFloor {
public:
    void Read(const OpenScene& scene);
    /// All scenes must have been read.
    void Tell() const;

private:
    struct Person {
        std::string place;
        float height, floor;
    };
    std::vector<Person> besideFloor;
    std::map<std::string, float> floors;  // their heights, by scene
};
