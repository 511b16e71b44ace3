#pragma once
#include <string_view>
#include <vector>

namespace Vek {
class InvItem;
}

/// What the player holds of the items that the notebook's pages list.
namespace HeldDocuments {

int Episode();  // the present one
/// One for each stack, as they lie in the inventory. The label is that of the kind (ZevCommonFunc::GetDocType).
std::vector<Vek::InvItem*> AsTaken(std::string_view kindLabel);
/// The same by the order that authors gave them.
std::vector<Vek::InvItem*> OfKind(std::string_view kindLabel, bool lastFirst = false);
void MarkAsRead(int itemID);

}
