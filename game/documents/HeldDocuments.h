#pragma once
#include <vector>

namespace Vek {
class InvItem;
}

/// The player's items that the notebook's pages show.
namespace HeldDocuments {

int Episode();  // the current one
/// One item for each stack of that kind (see DocumentKind), in inventory order.
std::vector<Vek::InvItem*> AsTaken(int kind);
/// The same, in the authored order.
std::vector<Vek::InvItem*> OfKind(int kind, bool lastFirst = false);
void MarkAsRead(int itemID);

}
