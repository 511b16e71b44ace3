#include "vekworks/save/files/SaveFileHandler.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/save/SaveSystem.h"

namespace Vek {

void iSaveFileHandler::Finish(const SaveFile& saveFile, const std::string& /*dataToSave*/, bool wasSuccessful) {
    KickStarter::saveSystem().OnFinishSaveRequest(saveFile, wasSuccessful);
}

}
