#pragma once
#include "engine/motion/Tween.h"
#include "engine/text/Typewriter.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Toggle.h"
#include "game/sns/SNSCellView.h"

namespace Vek {
class Cutscene;
class InvItem;
}

/// An older version of the social network on a single screen: threads side by side, a panel to search for more, and
/// the count of finds. A scene needs only this component for it; try `./play --scene threads`.
class SNSManager : public Engine::Component, public Engine::ListSource {
public:
    COMPONENT(SNSManager)
    FIELD(int, QuestID);
    FIELD(int, thread_num);          // how many entries of SNSid and scroller are used
    FIELD(std::vector<int>, SNSid);  // the timeline of each thread
    FIELD(Engine::Ref<Vek::Cutscene>, onStart2);
    FIELD(Engine::Ref<Engine::SceneObject>, snsContainer);  // contains the posts' interactions
    FIELD(Engine::Ref<Engine::Button>, btnUp);
    FIELD(Engine::Ref<Engine::Button>, btnDown);
    /// One per thread. Its parent is the page. Beside it, a ValueListIntProperty has the words that open the
    /// thread, and a ValueRichTextProperty the label for its caption.
    FIELD(std::vector<Engine::Ref<Engine::ListView>>, scroller);
    NEEDED_FIELD(Engine::Ref<SNSCellView>, postTemplate);
    NEEDED_FIELD(Engine::Ref<SNSReplyRight>, replyTemplate);
    /// Contains the pages. The last one has no thread.
    NEEDED_FIELD(Engine::Ref<Engine::RectTransform>, horizontalScroller);
    FIELD(Engine::Ref<Engine::CanvasGroup>, searchPanel);
    FIELD(Engine::Ref<Engine::Button>, btnCloseSearch);
    FIELD(Engine::Ref<Engine::Button>, btnSearchWindow);
    FIELD(Engine::Ref<Engine::Button>, btnSearchStart);
    /// Contains a toggle for each word, with a ValueIntegerProperty.
    FIELD(Engine::Ref<Engine::Transform>, search_tags);
    FIELD(Engine::Ref<Engine::Label>, searchText);
    FIELD(Engine::Ref<Engine::Image>, imageLoading);
    FIELD(Engine::Ref<Engine::Typewriter>, search_msg);
    FIELD(Engine::Ref<Engine::Label>, questSin);

    int questNow = 0, questMax = 0;               // finds made, and all of them
    int horizontalPage = 1;                       // the visible page, counted from 1
    bool isSearchWindow = false;                  // the search panel is open
    std::vector<std::vector<SNSData>> _data;      // the posts of each thread
    std::vector<int> _mappingSearchPageIndex{0};  // the thread of each page but the last
    std::vector<int> search_tag_ids;              // the chosen words

    int ThreadCount() const;                                      // the open pages, with the last one
    int _selectedIndex(int thread) const;                         // the row of its selected post
    bool isWindowEffecting() const { return sliding.isAlive(); }  // the pages move
    void SelectedReload(int page);                                // shows the selection again; 0 for all pages
    void SNSInteraction(const SNSData& data);                     // as when the selected post is tapped
    void SearchOn();                                              // opens the search panel
    void SearchOff();
    void SearchProc();      // searches for the chosen words
    void SearchTagReset();  // unselects them
    void QuestCheck();      // counts the finds again
    void PanelStart();      // fades the first thread in

    void onStart() override;

    int rowCount(Engine::ListView& list) override { return int(_data[size_t(list.tag)].size()); }
    float rowSize(Engine::ListView& list, int row) override {
        return _data[size_t(list.tag)][size_t(row)].cellSize;
    }
    Engine::ListCell& rowCell(Engine::ListView& list, int row) override;

private:
    Engine::Routine Begin();
    bool HasThreads();  // leaves out those that lack a list or a timeline; false if none is left
    Engine::Routine Search();
    Engine::Routine Open(int thread);
    void ListenToKeys();
    void PrepareThread(int thread);
    void FillThread(int thread);
    void Select(int thread, int row);
    void ReloadThread(int thread);
    void MoveSelection(int way);
    int ThreadOn(int page) const;  // -1 for the last page
    Engine::Tween TurnTo(int page);
    void OnInventoryAdd(Vek::InvItem* invItem, int amount);
    void InitSearchTags();
    void SearchTagsKey();
    void SearchTagSet(int invId, bool isOn);
    std::string SearchTagString() const;
    std::vector<Engine::Toggle*> SearchTags() const;
    int FoundThread() const;  // -1 for none
    Engine::SceneObject* PageOf(int thread) const;
    Engine::SceneObject* CaptionOf(int thread) const;

    std::string oldText;
    Engine::Ref<Engine::SceneObject> snsRandom;
    Engine::Tween sliding;
    bool _calculateLayout = false;
};
