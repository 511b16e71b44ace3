#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/files/Assets.h"

namespace Engine {

/// The catalogue and what of it is loaded. For the loop and for Assets.
class AssetStore {
public:
    struct Entry;

    static void begin(const std::string& contentFolder);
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
