/*
 * Builds the entries of save lists and converts their labels to and from the escaped form.
 */
#include "vekworks/save/files/SaveFile.h"

#include "engine/picture/Texture.h"
#include "vekworks/core/AdvGame.h"

namespace Vek {

// With `time` 300'000'000, `updatedTime` is -100'000'000; a later save gets a smaller value, and
// without a time it is 0.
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
// The note goes, because it would be shown in place of the new label.
void SaveFile::SetLabel(const std::string& safeLabel) {
    label = AdvGame::PrepareStringForLoading(safeLabel);
    note.reset();
}

}
