#pragma once
#include <stdexcept>

#include "engine/files/Assets.h"
#include "engine/frame/Routine.h"

namespace Qarn::SafeAreas {

/// Awaits the loading of an asset. If cancelled, it releases the asset and throws.
namespace AssetLoadUtil {

template <class T>
Engine::Task<T*> LoadAssetAsync_Qarn(Engine::AssetLoad& self, Engine::Cancellation cancellation) {
    co_await Engine::until([&self] { return self.isDone(); });
    if (cancellation.isCancelled()) {
        self.release();
        throw std::runtime_error("The loading was cancelled");
    }
    co_return self.result<T>();
}

/// The returned pointer doesn't keep the asset loaded.
template <class T>
Engine::Task<T*> LoadAssetAsync(std::string key, Engine::Cancellation cancellation) {
    Engine::AssetLoad loading = Engine::Assets::loadAsync(key);
    co_return co_await LoadAssetAsync_Qarn<T>(loading, cancellation);
}

}

}
