#pragma once
#include <string>

#include "engine/core/Field.h"

/// Checks references by name or id. The names of the fields tell what they refer to.
class MistakesInNames {
public:
    static constexpr int firstOfAuthors = 50001;  // lower line ids belong to the screens

    static bool HasScene(const std::string& name);  // by its name or its address
    void Read(const void* owner, const Engine::Fields& fields, const std::string& place) const;

private:
    void ReadLine(int lineID, const void* owner, const Engine::Fields& fields, const std::string& place) const;
    void ReadList(const void* list, const Engine::Field& field, const std::string& place) const;
};
