#pragma once
#include <string>
#include <vector>

namespace Vek {
class InvItem;
}

/// What Mara has found out in the current episode. The notes are written as "txt:A plain note", "sp:A statement",
/// "img:PICTURE:Its caption", and "ti:…" for the heading of a photo's notes. Texts may contain colons, except in
/// headings and statements.
namespace ResearchNotes {

std::vector<Vek::InvItem*> Held();          // in their authored order
std::vector<Vek::InvItem*> Held(int slot);  // those of one photo
Vek::InvItem* HeadingOf(int slot);          // null if there is none; the player needn't have it
constexpr int SlotOfHeading(int slot) {
    return slot * 10;
}
bool IsUnread(const Vek::InvItem& item);

std::string KindOf(const std::string& text);
// Both return the whole text if it has no colon, and "" if it has too few.
std::string Field(const std::string& text, int number);   // between colons
std::string Behind(const std::string& text, int colons);  // all after these colons

}
