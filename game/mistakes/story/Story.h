#pragma once
#include <deque>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "game/mistakes/story/Things.h"

/// All that can happen in a case, as a graph. Its moments are the beginnings of scenes and lists, and the actions. It
/// doesn't refer to objects, since those end with their scene. What isn't understood counts as possible.
class Story {
public:
    using Moment = int;  // its number
    /// A new game; an action that may lead to any scene; what menus and the game's own code may do at any time.
    static constexpr Moment start = 0, anywhere = 1, always = 2;

    /// How sure it is that one moment follows another one, if its need is met.
    enum class Kind {
        Possible,
        Back,    // the same, to where players have been before
        Once,    // the end of a quest: it follows by itself, but only while that quest is the current one
        Chosen,  // players can choose it
        Asked,   // a conversation: it begins by itself, and what comes next follows when it is over
        Called,  // the same with a list
        Next     // it follows by itself
    };
    /// What it depends on.
    struct Terms {
        std::optional<Need> need;
        std::string place;  // of the check or thing that has this need
        Kind kind;          // Possible, unless it is said
    };
    struct Way : Terms {
        Moment from, to;
        bool IsDirect() const { return kind >= Kind::Called; }  // players can't do anything else on it
    };
    /// What a moment makes of a thing.
    struct Effect {
        Thing thing;
        std::optional<int> value;           // nothing if it isn't known, or counted from the present one
        bool isSure = true;                 // otherwise the thing may also stay as it is
        int added = 0;                      // to the present value
        int64_t times = Values::unlimited;  // at most

        static Effect MaySet(Thing thing, int value) { return {thing, value, false}; }
        static Effect MayChange(Thing thing) { return {thing, {}, false}; }
        static Effect Count(Thing thing, int added) { return {.thing = thing, .value = {}, .added = added}; }
        /// All that the thing can become by it, beside what it is.
        Values Results() const;
    };
    /// What follows a moment.
    enum class Then { Ways, EndOfTalk, EndOfGame, Unknown };
    struct Node {
        std::string name;  // of a scene; the place of an action
        std::vector<Effect> effects;
        std::vector<size_t> ways;  // that begin there
        Then then = Then::Ways;
    };

    // ---- Writing it
    Story();
    Moment Add(const std::string& name = "");
    Moment Scene(const std::string& name);  // or its address
    /// Something that several lead to, and that leads on to several: "menu Town", "variable 201".
    Moment Spot(const std::string& name);
    /// What a door back leads to in this scene.
    Moment Before(Moment scene) { return Spot("before " + std::to_string(scene)); }
    /// Lets it lead to all scenes from which players can have come. All others must have been added.
    void LeadBack();
    void Lead(Moment from, Moment to, const Terms& terms = {});
    void Change(Moment at, const Effect& effect);
    void SetThen(Moment at, Then then);
    /// It can happen only so often, which matters where something is counted.
    void Limit(Moment at, int64_t times);
    /// The value in a new game; 0 unless that is said.
    void SetFirst(Thing thing, std::optional<int> value) { first[thing] = Values::Of(value); }
    /// Adds a hotspot or an answer.
    Thing AddChoice(std::optional<int> value);
    /// Numbers the texts that variables can have; 0 is the empty one.
    int NumberOf(const std::string& text);
    /// Notes that somebody asks for a thing, even if it isn't understood how. It isn't needed if having it only ends a list, or
    /// if it may not be asked for there; then another place says more. Without a place, somebody only wants to know it.
    void Ask(Thing thing, const std::string& place, bool isNeeded = true);

    // ---- What it says
    const Node& operator[](Moment moment) const { return nodes[size_t(moment)]; }
    size_t Size() const { return nodes.size(); }  // the number of moments
    const std::vector<Way>& Ways() const { return ways; }
    const std::map<std::string, Moment>& Scenes() const { return scenes; }
    const std::set<Moment>& Ends() const { return ends; }  // of the game
    const std::string& TextOf(int number) const { return texts[size_t(number)]; }
    /// The first place that asks for the thing; nothing if none does.
    std::optional<std::string> AskedAt(Thing thing) const;
    bool HasWayFor(Thing thing) const { return highest.contains(thing); }  // that depends on it
    /// Where it can change.
    const std::set<Moment>& ChangersOf(Thing thing) const;
    std::optional<int> FirstValue(Thing thing) const;
    /// What this effect makes of the value. Beyond those that something asks for, all count as the same.
    std::optional<int> After(const Effect& effect, std::optional<int> value) const;
    /// All that anything can make of it, or what has been reached.
    Values ValuesOf(Thing thing, const std::vector<bool>* reached = nullptr) const;
    bool CanMeet(const Need& need) const { return ValuesOf(need.thing).Meet(need); }

    // ---- Following it

    /// What counts as changed meanwhile.
    struct Changes {
        using Now = std::vector<std::pair<Thing, std::optional<int>>>;
        std::set<size_t> open;       // these ways, whatever they need
        std::set<Thing> any, never;  // these things have any value, or only the one they begin with
        Now now;                     // these have such a value to begin with; nothing if it isn't known
    };
    struct Reached {
        std::vector<bool> moments;
        std::map<Thing, Values> things;  // that matter there
        std::vector<size_t> closed;      // the ways that begin there, but whose need is never met
    };
    Reached Follow(Moment from, const Changes& changes = {}) const;
    /// What can happen before another scene begins, whatever it needs; nothing of that is `always` possible.
    std::set<Moment> Around(Moment from) const;
    /// The other scenes that can come next.
    std::set<Moment> ScenesAfter(Moment from) const;
    /// What follows by itself, and the moment itself.
    std::set<Moment> DirectlyAfter(Moment from) const;

private:
    struct Question {
        std::string place;
        bool isNeeded;
    };
    Values FirstValues(Thing thing) const;

    std::deque<Node> nodes;  // so that references to them last while others are added
    std::vector<Way> ways;
    std::map<std::string, Moment> scenes, spots;
    std::set<Moment> ends;
    std::map<Thing, Values> first;  // where it isn't just 0
    std::map<Thing, std::set<Moment>> changers;
    std::map<Thing, int> highest;  // value that makes a difference to a way
    std::map<Thing, Question> asked;
    std::vector<std::string> texts{""};
    int choices = 0;
};
