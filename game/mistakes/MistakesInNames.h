#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Field.h"
#include "game/mistakes/reading/Lists.h"

struct AuthoredValue;
struct OpenScene;

/// Checks references by name or id: whether there is something for each, and what none leads to. The names of the fields
/// tell what they refer to.
class MistakesInNames {
public:
    static void TellOfSharedNumbers(const OpenScene& scene);
    void Read(const Engine::Object& object, const std::string& place);
    void Read(const void* owner, const Engine::Fields& fields, const std::string& place);
    /// Warns of action lists and conversations that nothing starts. All that could refer to them must have been read.
    void TellOfUnstartedLists(const OpenScene& scene) const;
    void TellOfUnopenedTalks(const OpenScene& scene) const;

private:
    bool LeadTo(const Engine::Component& component) const;
    static void ReadLine(const AuthoredValue& number, const std::string& place);
    static void ReadSaved(const Engine::Object* object);

    std::set<const Engine::Object*> targets;  // of all references
};
