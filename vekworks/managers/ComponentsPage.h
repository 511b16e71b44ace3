#pragma once
#include <string>

namespace Vek {

/// The authors' page of every component that the program knows, content/components.md.
std::string componentsPage();

}
