#pragma once
#include <functional>
#include <string>

#include "engine/files/Assets.h"

namespace Qarn {

/// Asks the device for a pack of assets that is downloaded apart from the game.
struct IOSBackgroundAssetsBridge {
    using DownloadCallback = std::function<void(const std::string& identifier, int fd)>;  // 0 if it failed

    /// Fails at once: this system has no such packs.
    static void request(const std::string& assetPackIdentifier, const DownloadCallback& onComplete) {
        if (onComplete) onComplete(assetPackIdentifier, 0);
    }
};

/// Stands in the content for an asset that lies in a pack:
///
///     {"class": "IOSBackgroundAssetsProvider", "pack": "winter"}
class IOSBackgroundAssetsProvider : public Engine::Asset {
public:
    OBJECT_CLASS(IOSBackgroundAssetsProvider)
    FIELD(std::string, pack);
    void finish() override;
};

}
