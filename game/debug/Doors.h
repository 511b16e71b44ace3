#pragma once
#include <vector>

namespace Vek {
class ActionList;
}

/// The ways between rooms, as far as scenes have been read.
namespace Doors {

/// Notes where the lists of the open scene lead.
void Read(const std::vector<Vek::ActionList*>& lists);
/// Warns of rooms that nobody can enter or leave.
void TellOfMissing();

}
