#pragma once
#include <string>

namespace Vek {

/// The authors' page of every action that the program knows, content/actions.md.
std::string actionsPage();

}
