#pragma once
#include <string>

/// What players can get and what they need, as far as scenes have been read. An item that they need but can't get is a
/// dead end.
namespace Finds {

void Give(int itemID);
void Need(int itemID, const std::string& place);
void TellOfMissing();

}
