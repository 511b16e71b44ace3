#pragma once
#include <string>
#include <vector>

namespace Vek {
class InvItem;
}

/// What Mara has found out in the present episode, and how it is written down: "txt:A plain note", "sp:A statement",
/// "img:PICTURE:Its caption", and "ti:…" for the heading of a photo's notes. Its words may hold colons, but for those
/// of headings and statements.
namespace ResearchNotes {

std::vector<Vek::InvItem*> Held();          // by their order
std::vector<Vek::InvItem*> Held(int slot);  // those of one photo
Vek::InvItem* HeadingOf(int slot);          // none without one; it need not be held
bool IsUnread(const Vek::InvItem& item);

std::string KindOf(const std::string& text);
std::string Field(const std::string& text, int number);   // between colons; the whole text if there are fewer
std::string Behind(const std::string& text, int colons);  // all that follows so many colons; likewise

}
