#pragma once

namespace Qarn::Bootup {

/// What the game has one of, whatever scene is open. The table in Singletons.cpp holds them all, in the order of
/// their making.
struct Singletons {
    static void MakeMissing();
    /// They end with the present scene.
    static void Release();
};

}
