#include "game/online/BackgroundAssets.h"

#include <stdexcept>

void Qarn::IOSBackgroundAssetsProvider::finish() {
    IOSBackgroundAssetsBridge::request(pack, [](const std::string& identifier, int fd) {
        if (!fd) throw std::runtime_error("BackgroundAssets Download Failed for ID '" + identifier + "'");
    });
}
