#pragma once
#include <functional>
#include <optional>

#include "engine/frame/Routine.h"
#include "vekworks/options/OptionsFileHandler.h"

namespace Vek {

/// Stores each profile in a file, and profile 0 also in the cloud.
class OptionsFileHandler_Mobile : public OptionsFileHandler_PC {
public:
    static constexpr const char* timestampKey = "option_timestamp";
    static inline bool isSync = false;  // the cloud has been read, so it may be written

    void SaveOptions(int profileID, const std::string& dataString, bool showLog) override;
    SavedText LoadOptions(int profileID, bool showLog) override;

    /// Called if profile 0 turns out to be damaged. Keeps a copy of the file; the next options are written to a new
    /// one.
    static void SetAside();

    /// Merges two texts with separate changes: returns the first, with whatever the second adds to it.
    using Join = std::function<std::string(const std::string& text, const std::string& other)>;
    /// Updates profile 0 from the cloud if that has a newer version, or if there is none here. Returns whether it
    /// was updated. If so, load the options before anything else, even if a later step of the boot fails; until
    /// then they can't be saved. This device's previous version is kept in another file.
    static Engine::Task<bool> sync(Join join = {});
    /// For starting the game without access to the cloud.
    static void forceComplete() { isSync = true; }

private:
    /// The cloud is being read. Until that ends, options are kept here.
    struct Pull {
        Pull() { running = this; }
        ~Pull();
        std::optional<std::string> saved;
    };

    static SavedText Read(bool showLog);
    static void Write(const std::string& dataString, bool showLog);
    static void Replace(const std::string& previous, const std::string& text);

    static inline Join lastJoin;
    static inline Pull* running = nullptr;
    static inline bool isUnread = false;  // the file is newer than the loaded options, or can't be read
};

}
