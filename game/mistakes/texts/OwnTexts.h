#pragma once
#include <map>
#include <set>
#include <string>

/// Which texts of the case have a number, and so translations.
class OwnTexts {
public:
    static constexpr const char* title = "0_Title";

    /// Notes a text that players read. A lineID below 1 means that it has no number.
    void Read(const std::string& text, int lineID, const std::string& place);
    /// Whether the case's author has written it, not the game's.
    static bool IsOwn(int lineID);
    /// Begins with the texts of another scene. Only those of the story count: its title and rooms, and whatever game.json
    /// lists.
    void Open(const std::string& scene);
    /// Warns of texts without a number, unless most of the case is still written in one language only.
    void TellOfMissing() const;

private:
    std::map<std::string, std::string> withoutNumber;  // places with their texts
    std::set<int> numbers;
    bool isRoom = true,
         isOfStory = true;  // the title and menus belong to the story, too, but most of it is the game's own
};
