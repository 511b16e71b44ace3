#pragma once
#include <vector>

namespace Vek {
class InvItem;
}

/// What the player holds of the items that the notebook's pages list.
namespace HeldDocuments {

int Episode();  // the present one
/// One for each stack of that kind (DocumentKind), as they lie in the inventory.
std::vector<Vek::InvItem*> AsTaken(int kind);
/// The same by the order that authors gave them.
std::vector<Vek::InvItem*> OfKind(int kind, bool lastFirst = false);
void MarkAsRead(int itemID);

}
