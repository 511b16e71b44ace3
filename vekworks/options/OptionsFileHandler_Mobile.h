#pragma once
#include <optional>

#include "engine/frame/Routine.h"
#include "vekworks/options/OptionsFileHandler.h"

namespace Vek {

/// In a file each; that of profile 0 is also kept in the cloud.
class OptionsFileHandler_Mobile : public OptionsFileHandler_PC {
public:
    static constexpr const char* timestampKey = "option_timestamp";
    static inline bool isSync = false;  // the cloud has been looked at, so it may be written

    void SaveOptions(int profileID, const std::string& dataString, bool showLog) override;
    SavedText LoadOptions(int profileID, bool showLog) override;

    /// Takes profile 0 from the cloud if that has a newer one, and says whether it did. Then its text has to be
    /// loaded before anything else, also when a later step of the boot fails: until then nothing is written over
    /// it.
    static Engine::Task<bool> sync();
    /// For a boot that could not look at the cloud. What a new device writes first then gets no time: it would
    /// count as newer than all that the player has there.
    static void forceComplete();

private:
    struct Pull;

    static void write(const std::string& dataString, bool showLog);

    static inline bool isPulling = false;
    static inline bool isFirstText = false;             // of a new device, before it has seen the cloud
    static inline bool isUnread = false;                // the newer text that was taken
    static inline std::optional<std::string> heldText;  // written while the cloud was being asked
};

}
