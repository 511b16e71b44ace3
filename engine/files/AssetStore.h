#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/files/Assets.h"

namespace Engine {

/// The catalogue and the assets that are loaded. Only for the loop and Assets.
class AssetStore {
public:
    struct Entry;

    static void begin(const std::string& contentFolder);
    static void step();  // finishes assets that have been decoded
    static void end();

    static std::map<std::string, Entry, std::less<>>& catalogue();
    static Asset* load(std::string_view address, const Class* expected);
    /// The target of a reference. A template is read from its file only when its objects are needed or there is
    /// time. nullopt if the file has already been reported as unreadable.
    static std::optional<Object*> refer(std::string_view address, const Class& target);
    static bool isBroken(std::string_view address);
    static std::shared_ptr<AssetLoad::State> loadAsync(std::string_view address);
    static void unloadUnused();
    /// No handle holds the asset any more: it is unloaded as soon as no reference does either.
    static void giveBack(const Asset& asset);

private:
    static void begin(Entry& entry);
    static void finish(Entry& entry);
    static void readOneTemplate();
    static void unload(Entry& entry);
};

}
