#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "vekworks/actions/Conditions.h"

/// An item, whose value is 1 while players hold it, or a global variable.
struct Thing {
    bool isItem = false;
    int id = 0;
    auto operator<=>(const Thing&) const = default;
};

ENUMERATION(Answer, None, Yes, No)

/// A way is open only while a thing has such a value.
struct Need {
    Thing thing;
    Vek::IntCondition condition = Vek::IntCondition::EqualTo;
    int value = 1;
    Answer answer = Answer::None;  // which one of a check's it is

    bool IsMetBy(int other) const { return Vek::holds(other, condition, value); }
    Need Opposite() const;
};

/// All that can happen in a case, as a graph. Its moments are the beginnings of scenes and lists, and the actions. It
/// doesn't refer to objects, since those end with their scene. What isn't understood counts as possible.
class Story {
public:
    using Moment = int;
    struct Way {
        Moment from, to;
        std::optional<Need> need;
        std::string place;  // of the check or thing that it depends on
        bool isDirect;      // players can't do anything else on it
    };
    /// The values that a thing can have. Without a number, it is any.
    using Values = std::set<std::optional<int>>;
    struct Reached {
        std::vector<bool> moments;
        std::map<Thing, Values> things;
        std::vector<size_t> closed;  // the ways that begin there, but whose need is never met
    };
    struct Changes {
        std::set<size_t> open, closed;  // these ways, whatever they need
        std::set<Thing> any, never;     // these things have any value, or only the one they begin with
    };

    Moment Add();
    Moment Scene(const std::string& name);
    void Lead(Moment from, Moment to, std::optional<Need> need = {}, const std::string& place = "");
    void LeadDirectly(Moment from, Moment to, std::optional<Need> need = {}, const std::string& place = "");
    void Change(Moment at, Thing thing, std::optional<int> value);
    /// Notes where the game ends.
    void End(Moment at, const std::string& place) { ends.emplace(at, place); }
    /// Notes that something depends on a thing, even if it isn't understood how.
    void Ask(Thing thing, const std::string& place) { asked.emplace(thing, place); }
    /// Notes that a hint can be solved somewhere.
    void Solve(int hint) { solved.insert(hint); }
    /// Notes that one scene leads to another: "" if it isn't known which, `over` if the game ends there.
    void Join(const std::string& from, const std::string& to) { doors.emplace(from, to); }
    void Begin(Thing thing, std::optional<int> value) { first[thing] = {value}; }

    const std::vector<Way>& Ways() const { return ways; }
    const std::map<std::string, Moment>& Scenes() const { return scenes; }
    const std::map<Moment, std::string>& Ends() const { return ends; }
    const std::map<Thing, std::string>& Asked() const { return asked; }  // with the first place
    bool CanSolve(int hint) const { return solved.contains(hint); }
    const std::set<std::pair<std::string, std::string>>& Doors() const { return doors; }
    int FirstValue(Thing thing) const;
    /// Whether anything at all can give the thing such a value.
    bool CanMeet(const Need& need) const;
    /// Whether something that has been reached does.
    bool HasMet(const Need& need, const Reached& reached) const;
    /// Whether it can change back to its first value.
    bool IsReset(Thing thing) const;
    Reached Follow(Moment from, const Changes& changes = {}) const;
    /// Whether one of these moments follows by itself.
    bool LeadsDirectly(Moment from, const std::set<Moment>& to) const;

    static bool IsMet(const Need& need, const Values& values);

    static constexpr const char* over = "The end";
    static constexpr Moment start = 0, anywhere = 1;  // a new game; an action that may lead to any scene

private:
    struct Effect {
        Thing thing;
        std::optional<int> value;
    };

    Moment count = 2;
    std::map<std::string, Moment> scenes;
    std::map<Moment, std::string> ends;
    std::map<Thing, std::string> asked;
    std::set<int> solved;
    std::set<std::pair<std::string, std::string>> doors;
    std::vector<Way> ways;
    std::multimap<Moment, size_t> waysFrom;
    std::multimap<Moment, Effect> effects;
    std::map<Thing, Values> first;
};
