#pragma once
#include <vector>

namespace Vek {

class SaveFile;

/// Keeps what was noted of the active profile's saves, in the preferences: the options have only their labels.
namespace SaveNotes {

/// Gives each save the note that was made with its present label. The next save stores it.
void Assign(std::vector<SaveFile>& files);
/// Forgets those of all other saves. Preferences::save() writes it.
void Store(const std::vector<SaveFile>& files);

}

}
