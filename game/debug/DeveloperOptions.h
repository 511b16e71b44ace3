#pragma once
#include <string_view>
#include <variant>
#include <vector>

/// What who makes the game can switch while it runs, and cheats that bring them further into it. The panel shows it
/// (DeveloperPanel); each entry only reads and writes what belongs to another part of the game.
class DeveloperOptions {
public:
    using Button = void (*)();
    struct Switch {
        bool (*get)();
        void (*set)(bool on);
    };
    struct Number {
        int (*get)();
        void (*set)(int value);
    };
    struct Entry {
        std::string_view member;
        std::string_view category;  // "" for the panel's own
        std::string_view name;      // as it is shown
        std::variant<Button, Switch, Number> does;
    };

    static const DeveloperOptions& Current();
    const std::vector<Entry>& Entries() const { return entries; }

    // By its member. One of another kind, or of no such name, is an error.
    void Press(std::string_view member) const { get<Button>(member)(); }
    template <class Kind>
    const Kind& get(std::string_view member) const;

private:
    DeveloperOptions();
    std::vector<Entry> entries;
};

template <class Kind>
const Kind& DeveloperOptions::get(std::string_view member) const {
    for (const Entry& entry : entries)
        if (entry.member == member) return std::get<Kind>(entry.does);
    throw std::bad_variant_access();
}
