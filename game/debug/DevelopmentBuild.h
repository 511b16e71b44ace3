#pragma once

/// Whether this is a build for who makes the game, with its cheats: tools/build build play -- -DDEVELOPMENT=ON.
/// Tests switch it on by themselves.
extern bool isDevelopmentBuild;
