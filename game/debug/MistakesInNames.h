#pragma once
#include <map>
#include <set>
#include <string>

#include "engine/core/Field.h"

/// What an author names that lies elsewhere: by the names of the fields that do so.
class MistakesInNames {
public:
    static constexpr int firstOfAuthors = 50001;  // the lines below belong to the screens

    MistakesInNames();
    bool HasScene(const std::string& name) const { return scenes.contains(name); }
    void Read(const void* owner, const Engine::Fields& fields, const std::string& place) const;

private:
    void ReadLine(int lineID, const void* owner, const Engine::Fields& fields, const std::string& place) const;
    void ReadList(const void* list, const Engine::Field& field, const std::string& place) const;

    std::map<int, std::string> lines;
    std::set<std::string> scenes;
};
