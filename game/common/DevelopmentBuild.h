#pragma once

/// Whether this is a development build, with cheats: tools/build build play -- -DDEVELOPMENT=ON. Tests set it
/// themselves.
extern bool isDevelopmentBuild;
