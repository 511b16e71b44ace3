#pragma once
#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Numbers.h"
#include "vekworks/actions/Conditions.h"

/// Something that players or lists change. It has a number as its value.
struct Thing {
    enum Kind {
        Variable,  // a global one; its texts are numbered
        Item,      // how many of it players hold
        Choice,    // a hotspot or an answer: 1 while it can be chosen
        Number,    // of a lock: 1 once players can know it
        Quest,     // 1 once it is complete
        Begun,     // 1 once this quest has begun
        Player     // 1 while this one is played
    };
    Kind kind = Variable;
    int id = 0;
    bool IsItem() const { return kind == Item; }
    auto operator<=>(const Thing&) const = default;
};

/// A way is open only while a thing has such a value.
struct Need {
    enum class Answer { None, Yes, No };

    Thing thing;
    Vek::IntCondition condition = Vek::IntCondition::EqualTo;
    int value = 1;
    Answer answer = Answer::None;  // which one of a check's it is

    static Need Held(int item) { return {{Thing::Item, item}, Vek::IntCondition::MoreThan, 0}; }
    bool IsMetBy(int other) const { return Vek::holds(other, condition, value); }
    Need Opposite() const;
};

/// What a thing can be: one of these, and all that can be counted from them.
struct Values {
    std::set<int> known;
    int64_t up = 0, down = 0;
    bool isAny = false;  // it isn't known

    /// True if there are more than before.
    bool Add(const Values& others);
    bool Meet(const Need& need) const;
    int64_t Most() const { return known.empty() ? up : *known.rbegin() + up; }
};

/// All that can happen in a case, as a graph. Its moments are the beginnings of scenes and lists, and the actions. It
/// doesn't refer to objects, since those end with their scene. What isn't understood counts as possible.
class Story {
public:
    using Moment = int;                              // its number
    static constexpr int64_t often = 1'000'000'000;  // nobody knows how often

    /// How sure it is that one moment follows another one, if its need is met.
    enum class Kind {
        Possible,
        Back,    // the same, to where players have been before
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
    struct Effect {
        Thing thing;
        std::optional<int> value;  // nothing if it may be any
        bool isSure = true;        // otherwise the thing may also stay as it is
        int added = 0;             // to the value that it has, in place of a certain one
        int64_t times = often;     // at most
    };
    /// What follows a moment.
    enum class Then { Ways, EndOfTalk, EndOfGame, Unknown };
    struct Node {
        std::string name;  // of a scene; the place of an action
        std::vector<Effect> effects;
        std::vector<size_t> ways;  // that begin there
        Then then = Then::Ways;
    };

    /// What counts as changed while the story is followed.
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

    /// A new game; an action that may lead to any scene; what menus and the game's own code may do at any time.
    static constexpr Moment start = 0, anywhere = 1, always = 2;

    // ---- Writing it
    Story();
    Moment Add(const std::string& name = "");
    Moment Scene(const std::string& name);  // or its address
    /// Something that several lead to, and that leads on to several: "menu Town", "variable 201".
    Moment Spot(const std::string& name);
    void Lead(Moment from, Moment to, const Terms& terms = {});
    void Change(Moment at, const Effect& effect);
    void SetThen(Moment at, Then then);
    /// What a door back leads to in this scene.
    Moment Before(Moment scene) { return Spot("before " + Engine::textOfNumber(scene)); }
    /// Lets it lead to all scenes from which players can have come. All others must have been added.
    void LeadBack();
    /// The value in a new game; 0 unless that is said.
    void SetFirst(Thing thing, std::optional<int> value);
    /// Adds a hotspot or an answer.
    Thing AddChoice(std::optional<int> value);
    /// Numbers the texts that variables can have; 0 is the empty one.
    int NumberOf(const std::string& text);
    /// Notes that something depends on a thing, even if it isn't understood how. It is needed unless having it only ends
    /// a list. Without a place, somebody only wants to know it.
    void Ask(Thing thing, const std::string& place, bool isNeeded = true);
    /// Finds out how far players can count. Everything must have been added.
    void Limit();

    // ---- What it says
    const Node& operator[](Moment moment) const { return nodes[size_t(moment)]; }
    size_t Size() const { return nodes.size(); }  // the number of moments
    const std::vector<Way>& Ways() const { return ways; }
    const std::map<std::string, Moment>& Scenes() const { return scenes; }
    const std::set<Moment>& Ends() const { return ends; }  // of the game
    const std::string& TextOf(int number) const { return texts[size_t(number)]; }
    /// The first place that depends on the thing; nothing if none does.
    std::optional<std::string> AskedAt(Thing thing) const;
    /// Whether a way depends on it.
    bool IsNeeded(Thing thing) const { return highest.contains(thing); }
    /// Where it can change.
    const std::set<Moment>& ChangersOf(Thing thing) const;
    std::optional<int> FirstValue(Thing thing) const;
    /// What this effect makes of the value. Beyond those that something asks for, all count as the same.
    std::optional<int> After(const Effect& effect, std::optional<int> value) const;
    /// All that anything can make of it, or what has been reached.
    Values ValuesOf(Thing thing, const std::vector<bool>* reached = nullptr) const;
    bool CanMeet(const Need& need) const { return ValuesOf(need.thing).Meet(need); }

    // ---- Following it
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
    std::map<Thing, int> highest;  // value that makes a difference
    std::map<Thing, Question> asked;
    std::vector<std::string> texts{""};
    int choices = 0;
};
