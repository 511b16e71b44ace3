#pragma once
#include <string>
#include <vector>

/// The data of one chapter's card.
class ChapterViewData {
public:
    ChapterViewData(int itemId, std::string title, int iconIndex, std::string pictureKey)
        : _itemId(itemId), _title(std::move(title)), _iconIndex(iconIndex), _pictureKey(std::move(pictureKey)) {}

    int ItemId() const { return _itemId; }
    const std::string& Title() const { return _title; }
    int iconIndex() const { return _iconIndex; }                   // -1 for none
    const std::string& PictureKey() const { return _pictureKey; }  // the picture's address

private:
    int _itemId;
    std::string _title;
    int _iconIndex;
    std::string _pictureKey;
};

/// Counts the chapters of all episodes, from 1. 0 if that item is none.
int NumberOfChapter(int itemId);
/// The quest of the chapter with that item; 0 if it has none.
int QuestOfChapter(int itemId);
/// The item of the chapter that the autosave is from: the last one that it is named after, or whose quest has begun in
/// it. -1 if there is none.
int ChapterOfAutosave();

/// The chapters of an episode, in order. Each chapter is an item.
class ChapterSelectData {
public:
    explicit ChapterSelectData(int episode);  // counted from 1
    const std::vector<ChapterViewData>& ChapterViews() const { return _chapterViews; }

private:
    std::vector<ChapterViewData> _chapterViews;
};
