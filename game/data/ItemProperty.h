#pragma once

/// The item properties that the game reads, by id or label. They are defined in the inventory manager.
namespace ItemProperty {

constexpr int Text = 0;  // the text of a post, title of a chapter or age of a person
constexpr int Job = 1;
constexpr int Quest = 2;    // the objective that the item belongs to
constexpr int Kind = 3;     // of document, see DocumentKind
constexpr int Scene = 4;    // of a chapter
constexpr int Episode = 5;  // also used to sort posts and to choose the picture of a library entry
constexpr int Slot = 8;     // the photo that a research note belongs to, or the icon of a chapter
constexpr int Counts = 11;  // whether it counts towards its quest
constexpr int Reply = 12;   // 1 for a post that replies to another
constexpr int Order = 13;
constexpr int Timeline = 14;
constexpr int Photo = 15;
constexpr int Person = 16;
constexpr int PersonLine = 17;
constexpr int Title = 18;
constexpr int Body = 19;
constexpr int PopUp = 21;  // shown when the item is added; also marks posts that start a talk
constexpr int IsSearchWord = 22;
constexpr int ShortPopUp = 24;
constexpr int Banner = 25;
constexpr int IsDocument = 26;
constexpr int IsRepost = 27;

constexpr const char* ObjectiveID = "ObjectiveID";  // quest of a search word or hint; 998 for all, and for people
constexpr const char* Hint = "hint";
constexpr const char* NotYet = "notYet";  // said of a hint that can't be solved yet
constexpr const char* Said = "said";      // when Mara finds it
constexpr const char* ViewBadge = "viewBadge";
constexpr const char* MemoID = "memoid";  // used to sort hints
constexpr const char* Details = "details";
constexpr const char* SearchWord = "SearchWord";
constexpr const char* Who = "who";  // who has written a reply
constexpr const char* Line3 = "line3";
constexpr const char* Line4 = "line4";

}

/// The values of the property Kind.
namespace DocumentKind {

constexpr int Person = 998;
constexpr int OpenTask = 1001;
constexpr int DoneTask = 1002;
constexpr int Diary = 1003;
constexpr int Rumour = 1004;  // part of the library, as are the database entries; a new game keeps both
constexpr int Picture = 1005;
constexpr int ResearchNote = 1006;
constexpr int DatabaseEntry = 1007;

}

/// Items with this value of the property Quest, or a higher one, are posts of the social network.
constexpr int questOfPosts = 999;
