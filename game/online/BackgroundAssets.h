#pragma once
#include <functional>
#include <string>

#include "engine/files/Assets.h"

namespace Qarn {

/// Requests an asset pack that is downloaded separately from the game.
struct IOSBackgroundAssetsBridge {
    using DownloadCallback = std::function<void(const std::string& identifier, int fd)>;  // `fd` is 0 on failure

    /// Always fails here: this platform has no asset packs.
    static void request(const std::string& assetPackIdentifier, const DownloadCallback& onComplete) {
        if (onComplete) onComplete(assetPackIdentifier, 0);
    }
};

/// Stands for an asset from such a pack:
///
///     {"class": "IOSBackgroundAssetsProvider", "pack": "winter"}
class IOSBackgroundAssetsProvider : public Engine::Asset {
public:
    OBJECT_CLASS(IOSBackgroundAssetsProvider)
    FIELD(std::string, pack);
    void finish() override;
};

}
