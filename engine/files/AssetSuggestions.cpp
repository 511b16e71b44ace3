// What an author may have meant by an address that doesn't exist.
#include <filesystem>

#include "engine/core/Similar.h"
#include "engine/files/AssetStore.h"

namespace Engine {

namespace {

/// The file that an address without an entry belongs to; "" if there is none.
std::string unknownKindOf(std::string_view missing) {
    const std::filesystem::path sought = std::filesystem::path(AssetStore::contentFolder) / missing;
    std::error_code error;
    for (std::filesystem::directory_iterator at(sought.parent_path(), error);
         !error && at != std::filesystem::directory_iterator(); at.increment(error)) {
        const std::string file = at->path().filename().string();
        const std::filesystem::path address = std::filesystem::path(missing).parent_path() / at->path().stem();
        if (file.starts_with(sought.stem().string() + ".") && at->is_regular_file(error) &&
            !AssetStore::catalogue().contains(address.string()))
            return file;
    }
    return "";
}

}

std::string AssetStore::suggest(std::string_view missing) {
    const auto other = catalogue().find(missing);
    if (other != catalogue().end() && other->second.asset)
        return "; that is a " + std::string(other->second.asset->type().name);
    const std::string_view withoutEnding = missing.substr(0, missing.rfind('.'));
    if (catalogue().contains(withoutEnding))
        return "; it is written \"" + std::string(withoutEnding) + "\", without the ending of its file";
    if (const std::string file = unknownKindOf(missing); !file.empty())
        return "; " + file + " is a kind of file that the game can't read";
    Similar similar(missing);
    const auto kind = kinds().find(std::filesystem::path(missing).extension().string());
    for (const auto& [address, entry] : catalogue())
        if (kind == kinds().end() || entry.type == kind->second) similar.add(address);
    return similar.suggestion();
}

}
