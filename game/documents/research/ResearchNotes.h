#pragma once
#include <string>
#include <vector>

namespace Vek {
class InvItem;
}

/// What Mara has found out in the current episode. The notes are written as "txt:A plain note", "sp:A statement",
/// "img:PICTURE:Its caption", and "ti:…" for the heading of a photo's notes. With "mg:", a picture can't be enlarged.
/// Texts may contain colons, except in headings and statements.
namespace ResearchNotes {

std::vector<Vek::InvItem*> Held();          // in their authored order
std::vector<Vek::InvItem*> Held(int slot);  // those of one photo
Vek::InvItem* HeadingOf(int slot);          // null if there is none; the player needn't have it
constexpr int SlotOfHeading(int slot) {
    return slot * 10;
}
bool IsUnread(const Vek::InvItem& item);
std::string Shown(Vek::InvItem& note);  // as above; a note without a "body" says its "details"

// The parts of "img:moon:Drawn at 0:25". Without any colon, each is the whole text.
std::string KindOf(const std::string& text);              // "img"
std::string Field(const std::string& text, int number);   // 1: "moon"; "" if there are too few
std::string Behind(const std::string& text, int colons);  // 2: "Drawn at 0:25"; "" if there are too few

}
