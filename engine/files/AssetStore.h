#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/files/Assets.h"
#include "engine/frame/Job.h"

namespace Engine {

struct AssetLoad::State {
    Status status = Status::Loading;
    Ref<Asset> result;
    int64_t begun = 0;  // the frame

    ~State();
};

/// The catalogue and what of it is loaded. For the loop and for Assets.
class AssetStore {
public:
    /// One address of the catalogue. Its asset is there from the moment it is filled, so assets may refer to each
    /// other.
    struct Entry {
        std::string address, file;
        const Class* type = nullptr;  // none for a JSON file, which names its class itself
        std::unique_ptr<Asset> asset;
        bool isFinished = false;
        bool isBroken = false;  // which is said once, however many refer to it
        Job<void> decoding;     // of one that somebody waits for
        std::vector<std::shared_ptr<AssetLoad::State>> waiting;
    };

    static inline std::string contentFolder;

    static void addKind(const Class& type, std::initializer_list<const char*> endings);
    static std::unique_ptr<Asset> make(const Class& type);

    static void begin(const std::string& folder);
    static void step();  // finishes what has been decoded
    static void end();

    static std::map<std::string, Entry, std::less<>>& catalogue();
    static Asset* load(std::string_view address, const Class* expected);
    /// For a reference, behind which a template waits in its file until its objects are needed, or there is time. Without
    /// a value the file has been named as one that can't be read.
    static std::optional<Object*> refer(std::string_view address, const Class& target);
    static bool isBroken(std::string_view address);
    static std::shared_ptr<AssetLoad::State> loadAsync(std::string_view address);
    static void unloadUnused();
    /// No handle holds it any more: it is unloaded as soon as nothing refers to it either.
    static void giveBack(const Asset& asset);

private:
    static void begin(Entry& entry);
    static void finish(Entry& entry);
    static void readOneTemplate();
    static void unload(Entry& entry);
};

}
