#pragma once
#include <string>

namespace Vek {

/// The text of content/actions.md, which documents all actions for authors.
std::string actionsPage();

}
