#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "vekworks/actions/Conditions.h"

/// Something that players or lists change: a global variable; an item, whose value is 1 while players hold it; a
/// hotspot or an answer, whose value is 1 while it can be chosen; a number of a lock, which is 1 once players can know it.
struct Thing {
    enum Kind { Variable, Item, Choice, Number };
    Kind kind = Variable;
    int id = 0;
    bool IsItem() const { return kind == Item; }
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
    /// How sure it is that one moment follows another one, if its need is met.
    enum class Kind {
        Possible,
        Chosen,  // players can choose it
        Asked,   // a conversation: it begins by itself, and what comes next follows when it is over
        Called,  // the same with a list
        Next     // it follows by itself
    };
    struct Way {
        Moment from, to;
        std::optional<Need> need;
        std::string place;  // of the check or thing that it depends on
        Kind kind;
        bool IsDirect() const { return kind >= Kind::Called; }  // players can't do anything else on it
    };
    struct Effect {
        Thing thing;
        std::optional<int> value;  // nothing if it may be any
        bool isSure;               // otherwise the thing may also stay as it is
        int added = 0;             // to the value that it has, in place of a certain one
    };
    /// The values that a thing can have. Without a number, it is any.
    using Values = std::set<std::optional<int>>;
    struct Reached {
        std::vector<bool> moments;
        std::map<Thing, Values> things;
        std::vector<size_t> closed;  // the ways that begin there, but whose need is never met
    };
    struct Changes {
        std::set<size_t> open, closed;            // these ways, whatever they need
        std::set<Thing> any, never;               // these things have any value, or only the one they begin with
        std::map<Thing, std::optional<int>> now;  // these have such a value to begin with
    };

    Story();
    Moment Add();
    Moment Scene(const std::string& name);
    void Lead(Moment from, Moment to, std::optional<Need> need = {}, const std::string& place = "",
              Kind kind = Kind::Possible);
    /// Adds a hotspot or an answer.
    Thing AddChoice(std::optional<int> value);
    void Change(Moment at, Thing thing, std::optional<int> value, bool isSure = true);
    void Count(Moment at, Thing thing, int added) {
        effects[size_t(at)].push_back({thing, std::nullopt, true, added});
    }
    /// Notes where the game ends.
    void End(Moment at, const std::string& place) { ends.emplace(at, place); }
    /// Notes that something depends on a thing, even if it isn't understood how. It is needed unless having it only ends
    /// a list.
    void Ask(Thing thing, const std::string& place, bool isNeeded = true);
    /// Notes that a hint can be solved somewhere.
    void Solve(int hint) { solved.insert(hint); }
    /// Notes that one scene leads to another: "" if it isn't known which, `over` if the game ends there.
    void Join(const std::string& from, const std::string& to) { doors.emplace(from, to); }
    void Begin(Thing thing, std::optional<int> value) { first[thing] = {value}; }
    /// Lets players know a number as soon as they hold the item; from the beginning if it isn't known when that is.
    void Tell(Thing number, Thing item);
    /// Notes that the conversation that players are in ends there.
    void Leave(Moment at) { exits.insert(at); }
    void Name(Moment at, const std::string& place) { places.emplace(at, place); }

    const std::vector<Way>& Ways() const { return ways; }
    const std::vector<size_t>& WaysFrom(Moment moment) const { return waysFrom[size_t(moment)]; }
    const std::vector<Effect>& EffectsOf(Moment moment) const { return effects[size_t(moment)]; }
    const std::map<std::string, Moment>& Scenes() const { return scenes; }
    const std::map<Moment, std::string>& Ends() const { return ends; }
    const std::map<Thing, std::string>& Asked() const { return asked; }  // with the first place
    bool CanSolve(int hint) const { return solved.contains(hint); }
    const std::set<std::pair<std::string, std::string>>& Doors() const { return doors; }
    const std::map<Thing, Values>& First() const { return first; }
    bool IsExit(Moment moment) const { return exits.contains(moment); }
    std::string PlaceOf(Moment moment) const;
    int FirstValue(Thing thing) const;
    /// What this effect makes of the value. Beyond those that something asks for, all count as the same.
    int Counted(const Effect& effect, int value) const;
    /// Whether anything at all can give the thing such a value.
    bool CanMeet(const Need& need) const;
    /// Whether something that has been reached does; anything at all if that is empty.
    bool HasMet(const Need& need, const Reached& reached) const;
    /// Whether it can change back to its first value.
    bool IsReset(Thing thing) const;
    Reached Follow(Moment from, const Changes& changes = {}) const;
    /// Whether one of these moments follows by itself.
    bool LeadsDirectly(Moment from, const std::set<Moment>& to) const;

    static bool IsMet(const Need& need, const Values& values);

    static constexpr const char* over = "The end";
    /// A new game; an action that may lead to any scene; what menus and the game's own code may do at any time.
    static constexpr Moment start = 0, anywhere = 1, always = 2;

private:
    int choices = 0;
    std::map<std::string, Moment> scenes;
    std::map<Moment, std::string> ends;
    std::map<Thing, std::string> asked;
    std::set<Thing> needed;
    std::map<Thing, int> highest;  // that makes a difference
    std::set<int> solved;
    std::set<std::pair<std::string, std::string>> doors;
    std::vector<Way> ways;
    std::vector<std::vector<size_t>> waysFrom;
    std::vector<std::vector<Effect>> effects;
    std::map<Thing, Values> first;
    std::set<Moment> exits;
    std::map<Moment, std::string> places;
};
