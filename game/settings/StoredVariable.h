#pragma once
#include <string>

namespace Vek {
class GVar;
}

/// A global variable's value as it stands in the settings file.
namespace StoredVariable {

std::string ValueOf(Vek::GVar& variable);
/// For the variable with this one's id. A text that is no such value changes nothing.
void Restore(const Vek::GVar& authored, const std::string& value);

}
