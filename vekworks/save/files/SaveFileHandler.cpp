/*
 * Wraps up saving for the handlers: exceptions from writing become a logged failure, and the
 * result is passed to the save system.
 */
#include "vekworks/save/files/SaveFileHandler.h"

#include "engine/core/Log.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/save/SaveSystem.h"

namespace Vek {

bool iSaveFileHandler::TryToWrite(const std::string& fileName, const std::string& dataToSave) {
    try {
        return Write(fileName, dataToSave);
    } catch (const std::exception& error) {
        // A failure must return normally, or `Save` would never reach `Finish` to report it.
        Engine::Log::error("\"" + fileName + "\" could not be written: " + error.what());
        return false;
    }
}

void iSaveFileHandler::Finish(const SaveFile& saveFile, const std::string& /*dataToSave*/, bool wasSuccessful) {
    KickStarter::saveSystem().OnFinishSaveRequest(saveFile, wasSuccessful);
}

}
