#pragma once
#include <set>
#include <string>

#include "game/mistakes/MistakesInMenus.h"
#include "game/mistakes/rooms/PeopleBesideFloor.h"
#include "game/mistakes/rooms/WaysBack.h"
#include "game/mistakes/story/MistakesInStory.h"
#include "game/mistakes/talks/SpeakersInFiles.h"
#include "game/mistakes/texts/OwnTexts.h"

class MistakesInNames;
struct OpenScene;
struct TextBoxes;

/// Runs all checks, scene after scene.
class CaseReader {
public:
    /// Either the whole case is read, or only the scenes that somebody plays.
    explicit CaseReader(bool isWholeCase) : isWholeCase(isWholeCase) {}

    /// Warns of what is wrong in the open scene.
    void ReadScene();
    /// Warns of what belongs to no scene, and of what only all scenes together show. If some couldn't be read, these may have
    /// what the others seem to lack.
    void TellOfCase(bool areAllRead);

    const bool isWholeCase;

private:
    void ReadLists(const OpenScene& scene, const TextBoxes& boxes, MistakesInNames& names);

    OwnTexts texts;
    MistakesInStory story;
    MistakesInMenus menus;
    WaysBack waysBack;
    PeopleBesideFloor people;
    SpeakersInFiles speakers;
    std::set<std::string> readFiles;  // of lists; what they say is told once, not in every scene again
};
