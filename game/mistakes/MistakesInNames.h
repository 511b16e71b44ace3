#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Field.h"
#include "game/mistakes/Components.h"
#include "game/mistakes/Lists.h"

struct AuthoredValue;

/// Checks references by name or id: whether there is something for each, and what none leads to. The names of the fields
/// tell what they refer to.
class MistakesInNames {
public:
    static constexpr int firstOfAuthors = 50001;  // lower line ids belong to the screens

    /// Whether only the log shows the text in this field, which players don't read.
    static bool IsNote(std::string_view field);
    /// Those whose values a text shows, as in "It rings [var:201] times."
    static std::vector<int> VariablesIn(std::string_view text);
    static bool HasScene(const std::string& name);  // by its name or its address
    /// Whether players are there before a game begins: before the title, on it or among the chapters.
    static bool IsTitle(const std::string& scene);
    static void TellOfSharedNumbers(const Components& components);
    void Read(const Engine::Object& object, const std::string& place);
    void Read(const void* owner, const Engine::Fields& fields, const std::string& place);
    /// Warns of action lists and conversations that nothing starts. All that could refer to them must have been read.
    void TellOfUnstartedLists(const Components& components) const;
    void TellOfUnopenedTalks(const Components& components, const ListFiles& lists) const;

private:
    bool LeadTo(const Engine::Component& component) const;
    static void ReadLine(const AuthoredValue& number, const std::string& place);
    static void ReadSaved(const Engine::Object* object);

    std::set<const Engine::Object*> targets;  // of all references
};
