#include "game/title/OverMark.h"

#include "game/title/ChapterList.h"
#include "game/title/ChapterSelectManager.h"
#include "vekworks/variables/GlobalVariables.h"

int OverMark::ToGo() const {
    const int number = NumberOfChapter(chapter);
    return (number > 0 ? number : least) - Vek::GlobalVariables::GetIntegerValue(variableID, true);
}

bool OverMark::IsPresent() const {
    auto* screen = object().getAbove<ChapterSelectManager>();
    const int saved = screen ? screen->SavedChapter() : -1;
    return saved < 0 ? ToGo() == 1 : saved == chapter;
}

/// What was found there tells that the chapter is over, too.
void OverMark::onStart() {
    const bool isPresent = IsPresent();
    if (mark) mark->setActive(IsOver() && !isPresent);
    if (nextMark) nextMark->setActive(isPresent);
    if (aheadMark) aheadMark->setActive(IsAhead());
}
