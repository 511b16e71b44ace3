#pragma once
#include <set>
#include <string>

#include "game/mistakes/reading/Lists.h"

class OwnTexts;

/// Finds menus that aren't shown or have no way out, and controls that do nothing.
class MistakesInMenus {
public:
    /// Notes which menus the actions of a list open and close.
    void Read(const Actions& actions);
    /// All lists must have been read.
    void Tell(OwnTexts& texts) const;

private:
    std::set<std::string> opened, closed;
};
