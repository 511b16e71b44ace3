#include "vekworks/save/files/SaveFile.h"

#include "engine/core/Numbers.h"
#include "engine/picture/Texture.h"
#include "vekworks/core/AdvGame.h"

namespace Vek {

SaveFile::SaveFile(int saveID, int profileID, std::string label, std::string fileName, Engine::Texture* screenShot,
                   std::string screenshotFilename, int time)
    : saveID(saveID),
      profileID(profileID),
      label(std::move(label)),
      screenShot(screenShot),
      fileName(std::move(fileName)),
      screenshotFilename(std::move(screenshotFilename)),
      updatedTime(time > 0 ? 200'000'000 - time : 0) {}  // negative since 2021, on purpose

std::string SaveFile::GetSafeLabel() const {
    return AdvGame::PrepareStringForSaving(label);
}
void SaveFile::SetLabel(const std::string& safeLabel) {
    label = AdvGame::PrepareStringForLoading(safeLabel);
    note.reset();
}

std::string SaveFile::Record() const {
    std::string record = std::to_string(saveID) + ":" + GetSafeLabel();
    if (!note) return record;
    for (const std::string& text : {note->place, note->objective, note->progress})
        record += ":" + AdvGame::PrepareStringForSaving(text);
    return record + ":" + std::to_string(note->time);
}

void SaveFile::Recall(const std::vector<std::string_view>& record) {
    SetLabel(std::string(record[1]));
    if (record.size() < 6) return;  // a label of its own, or of an older version
    const auto textOf = [&](size_t i) { return AdvGame::PrepareStringForLoading(std::string(record[i])); };
    note = SaveNote{textOf(2), textOf(3), textOf(4), Engine::numberOfText<int64_t>(record[5]).value_or(0)};
}

}
