#pragma once
#include <map>
#include <string>

namespace Vek {

/// A save is named in the language in which it was made. This tells the same name in another one.
class SaveNames {
public:
    /// For "Save 3  ★ 1/3 (12/31/2026 1:05 AM)", with or without a place before it. Whatever else a save is called
    /// stays as it is. Valid until the next call.
    const std::string& In(int language, const std::string& name);

private:
    std::map<std::string, std::string> known;
    int knownLanguage = -1;
};

}
