#pragma once
#include <optional>

#include "game/sns/SNSTabScroller.h"
#include "vekworks/save/remember/RememberRecord.h"

/// Posts are given by their items. Pages are in order, with the words that found them: "1;3:81,82".
class TimelinesData : public Vek::RememberData {
public:
    FIELD(Vek::SavedText, pages);
    FIELD(Vek::SavedText, read);    // "111,112"
    FIELD(Vek::SavedText, looked);  // through the glasses
    FIELD(int, unanswered, -1);     // the post that they have just looked at
    FIELD(int, open, -1);           // the page
    FIELD(Vek::SavedText, flames);  // "1:6721;3:1204", by page
};

/// The pages of the social network that were found, and what has been read there. Belongs beside an SNSTabScroller.
class RememberTimelines : public Vek::RememberRecord<TimelinesData> {
public:
    COMPONENT(RememberTimelines)

private:
    void Save(TimelinesData& data) override;
    void Load(const TimelinesData& data) override;
    Engine::Routine BringBack();

    std::optional<TimelinesData> loaded;  // until it is brought back
};
