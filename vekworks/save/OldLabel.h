#pragma once
#include <optional>

#include "vekworks/save/files/SaveFile.h"

namespace Vek {

/// What the label of a save tells if it has no note: "Waiting room · The missing stop\nSave 3  ★ 2/5 (12/31/2026 1:05 AM)",
/// in the language in which older versions made it, or only what a file is called by default. None if the save was given a
/// label of its own.
std::optional<SaveNote> noteInLabel(const SaveFile& file);

}
