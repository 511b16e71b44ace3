#pragma once
#include <string>

/// What players can get and what they need, as far as scenes have been read. An item that they need but can't get is a
/// dead end. The same goes for the author's variables: what they are set to, and where that matters.
namespace Finds {

void Give(int itemID);
void Need(int itemID, const std::string& place);
/// Notes that something may change a variable.
void Set(int variableID);
/// Notes that something depends on its value.
void Check(int variableID, const std::string& place);
void TellOfMissing();

}
