#pragma once
#include <deque>
#include <functional>
#include <string>

#include "engine/files/Assets.h"

namespace Vek {

/// What a save names by address, but isn't loaded yet. It is put in place as it arrives, in the order in which it was
/// named.
class Arrivals {
public:
    using Use = std::function<void(Engine::Asset* asset)>;  // null if it can't be loaded

    /// At once if it is loaded.
    void Await(const std::string& address, Use use);
    void Take();     // those that have come
    void TakeAll();  // loads the rest now
    void Forget() { due.clear(); }

private:
    struct Arrival {
        std::string address;
        Engine::AssetLoad load;
        Use use;
    };
    void TakeFirst();

    std::deque<Arrival> due;
};

}
