#pragma once

/// The properties of items that the game reads, by number or label. The inventory manager of its content defines
/// them.
namespace ItemProperty {

constexpr int Text = 0;  // of a post; a chapter's title; a person's age
constexpr int Job = 1;
constexpr int Quest = 2;    // the objective it belongs to
constexpr int Kind = 3;     // of document
constexpr int Scene = 4;    // of a chapter
constexpr int Episode = 5;  // also sorts posts, and chooses the picture of library entries
constexpr int Slot = 8;     // the photo of a research note; the icon of a chapter
constexpr int Counts = 11;  // towards its quest
constexpr int Reply = 12;   // 1 for a post that answers another
constexpr int Order = 13;
constexpr int Timeline = 14;
constexpr int Photo = 15;
constexpr int Person = 16;
constexpr int PersonLine = 17;
constexpr int Title = 18;
constexpr int Body = 19;
constexpr int PopUp = 21;  // shown when it is added; a post that is a talk
constexpr int IsSearchWord = 22;
constexpr int ShortPopUp = 24;
constexpr int Banner = 25;
constexpr int IsDocument = 26;
constexpr int IsRepost = 27;

constexpr const char* ObjectiveID = "ObjectiveID";  // the quest of a search word or hint; 998 for all
constexpr const char* Hint = "hint";
constexpr const char* ViewBadge = "viewBadge";
constexpr const char* MemoID = "memoid";  // sorts hints
constexpr const char* Details = "details";
constexpr const char* SearchWord = "SearchWord";
constexpr const char* Who = "who";  // says a reply
constexpr const char* Line3 = "line3";
constexpr const char* Line4 = "line4";

}

/// The kinds of documents.
namespace DocumentKind {

constexpr int Person = 998;
constexpr int OpenTask = 1001;
constexpr int DoneTask = 1002;
constexpr int Diary = 1003;
constexpr int Rumour = 1004;  // this and the entries of the database belong to the library, which outlives a game
constexpr int Picture = 1005;
constexpr int ResearchNote = 1006;
constexpr int DatabaseEntry = 1007;

}
