#pragma once
#include <string_view>
#include <variant>
#include <vector>

/// Switches and cheats for developers, shown by the DeveloperPanel. Each entry only reads and writes values that
/// belong to other parts of the game.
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
        std::string_view category;  // "" for those of the panel itself
        std::string_view name;      // the displayed name
        std::variant<Button, Switch, Number> does;
    };

    static const DeveloperOptions& Current();
    const std::vector<Entry>& Entries() const { return entries; }

    // Access by member name. Throws if there is no such member, or if it is of another kind.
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
