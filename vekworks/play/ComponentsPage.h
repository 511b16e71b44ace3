#pragma once
#include <string>

namespace Vek {

/// The text of content/components.md, which documents all components for authors.
std::string componentsPage();

}
