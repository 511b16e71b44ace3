#pragma once
#include <functional>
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

    /// For whoever finds that profile 0 is damaged: what is written next begins anew.
    static void SetAside();

    /// Makes one text of two that don't come from one another: the first, with whatever the second has to add.
    using Join = std::function<std::string(const std::string& text, const std::string& other)>;
    /// Takes profile 0 from the cloud if that has a newer one, which any is where there is none here, and says
    /// whether it did. Then its text has to be loaded before anything else, also when a later step of the boot
    /// fails: until then nothing is written over it. What this device had is kept one file back.
    static Engine::Task<bool> sync(Join join = {});
    /// For a boot that could not look at the cloud.
    static void forceComplete() { isSync = true; }

private:
    struct Pull;

    static SavedText Read(bool showLog);
    static void Write(const std::string& dataString, bool showLog);
    static void Replace(const std::string& previous, const std::string& text);

    static inline Join lastJoin;
    static inline bool isPulling = false;
    static inline bool isUnread = false;                // what lies in the file, since it is newer or can't be read
    static inline std::optional<std::string> heldText;  // written while the cloud was being asked
};

}
