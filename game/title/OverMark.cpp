#include "game/title/OverMark.h"

#include "game/title/ChapterList.h"

bool OverMark::IsPresent() const {
    const int saved = ChapterOfAutosave();
    return saved < 0 ? Reached() == least - 1 : saved == chapter;
}

/// What was found there tells that the chapter is over, too.
void OverMark::onStart() {
    const bool isPresent = IsPresent();
    if (mark) mark->setActive(IsOver() && !isPresent);
    if (nextMark) nextMark->setActive(isPresent);
    if (aheadMark) aheadMark->setActive(Reached() < least - 1);
}
