/*
 * Turns a copy of the game's data into one text and hands that to the file handler. BeginOperation
 * has to come first: it either leaves the data in the members or moves it into a background job,
 * and SendSaveToFile goes by whether that job exists.
 */
#include "vekworks/save/SaveOperation.h"

#include "engine/core/ClassOf.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"

namespace Vek {

namespace {

std::string textOf(const SaveData& saveData, const std::vector<SingleLevelData>& allLevelData) {
    return SaveSystem::MergeData(Serializer::SerializeObject(saveData, true),
                                 SaveSystem::FileFormatHandler().SerializeAllRoomData(allLevelData));
}

}

SaveOperation::SaveOperation(SaveData saveData, std::vector<SingleLevelData> allLevelData, SaveFile requestedSave)
    : saveData(std::move(saveData)),
      allLevelData(std::move(allLevelData)),
      requestedSave(std::move(requestedSave)) {}

void SaveOperation::BeginOperation() {
    hasBegun = true;
    iSaveFileHandler& handler = SaveSystem::SaveFileHandler();
    handler.MakeRoomFor(requestedSave);
    // The data then stays in the members, and SendSaveToFile does the work.
    if (!KickStarter::settingsManager().saveWithThreading) return;
    const std::string fileName = handler.GetSaveFilename(requestedSave.saveID, requestedSave.profileID);
    // From here on the job owns the data, and the members no longer have it. For a handler that
    // can't write on another thread, `writer` is null: the job just makes the text, and
    // SendSaveToFile has it written.
    writing = Engine::Jobs::start([saveData = std::move(saveData), allLevelData = std::move(allLevelData), fileName,
                                   writer = handler.SupportsSaveThreading() ? &handler : nullptr]() mutable {
        Written written{textOf(saveData, allLevelData)};
        allLevelData = {};  // frees the memory on this thread
        written.wasSuccessful = writer && writer->TryToWrite(fileName, written.allData);
        return written;
    });
}

void SaveOperation::SendSaveToFile() {
    // Set before the handler is called, as no member may be touched after its report.
    isSent = true;
    iSaveFileHandler& handler = SaveSystem::SaveFileHandler();
    const SaveFile file = requestedSave;  // copied: the handler's report destroys this operation
    if (!writing.isValid()) return handler.Save(file, textOf(saveData, allLevelData));
    const Written written = writing.take();
    if (handler.SupportsSaveThreading())
        handler.Finish(file, written.allData, written.wasSuccessful);
    else
        handler.Save(file, written.allData);
}

}
