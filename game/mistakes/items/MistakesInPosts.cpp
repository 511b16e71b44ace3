/*
 * Compares, for each page of posts in the scene, the timelines it can open with the lists that its
 * posts start. Timelines come from the page's first posts and from its searches; lists are matched
 * to posts by name alone, which makes the label of a post its key. readPage first gathers
 * timelines and lists, then walks the posts and notes their labels, and at last looks for lists
 * whose post never came up. That order matters, for the last step relies on the labels noted
 * before it.
 */
#include "game/mistakes/items/MistakesInPosts.h"

#include <set>

#include "engine/core/Numbers.h"
#include "engine/scene/Place.h"
#include "engine/scene/SceneObject.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/sns/SNSPosts.h"
#include "game/sns/SNSSceneManager.h"
#include "game/sns/SNSSearchWindow.h"
#include "game/sns/SNSUIController.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"

using Engine::textOfNumber;

namespace {

// A list's name is put together from these and the label: "Interaction: Mia" runs on a tap on the
// post "Mia", and "Interaction: Mia_inv" also belongs to "Mia". The names in the scene have to
// match them exactly, with the space after the colon.
constexpr std::string_view listOfPost = "Interaction: ", behindGlasses = "_inv";

/// More words than can be chosen find nothing.
void countWords(const SNSSearchData& search, const SNSSceneManager& page, const std::string& place) {
    const SNSSearchWindow* window = page.snsUI ? page.snsUI->SearchWindow() : nullptr;
    const int needed = int(search.searchTargetWordItemIds.size());
    // As many words as "maxSelect" are still fine: with 3, a search for 3 words passes and one for
    // 4 is told. Without a window there is no limit to compare with.
    if (window && needed > window->maxSelect)
        Mistake::Tell(place, "timeline " + textOfNumber(search.snsID) + " is found by " + textOfNumber(needed) +
                                 " words, but the search window's \"maxSelect\" is " +
                                 textOfNumber(window->maxSelect));
}

/// The labels of the posts that have a list on this page.
std::set<std::string> labelsOfLists(const SNSSceneManager& page) {
    std::set<std::string> labels;
    if (!page.snsInteractionContainer) return labels;
    for (const Engine::SceneObject* list : page.snsInteractionContainer->children()) {
        std::string label = list->name();
        // Other objects may lie in the container; they are passed over.
        if (!label.starts_with(listOfPost)) continue;
        label.erase(0, listOfPost.size());
        const bool isTapped = !label.ends_with(behindGlasses);
        // Cuts the ending off to find the post: "Mia_inv" has 7 letters, less 4 leaves "Mia".
        if (!isTapped) label.resize(label.size() - behindGlasses.size());
        Vek::InvItem* post = Vek::InventoryManager::FindItem(label);
        if (!post)
            Mistake::Tell(placeOf(*list), "nothing starts it, for there is no post \"" + label + "\"");
        else if (isTapped && !ItemValues::Number(*post, ItemProperty::PopUp))
            Mistake::Tell(placeOf(*list), "nothing starts it, for its post lacks \"popUp\": true");
        // Taken from the name again, because `label` may have lost its ending. The set keeps "Mia"
        // and "Mia_inv" apart, which readPage needs to know whether a tap starts something.
        labels.insert(list->name().substr(listOfPost.size()));
    }
    return labels;
}

void readWord(int word, int quest, const std::string& place) {
    Vek::InvItem* item = Vek::InventoryManager::FindItem(word);
    if (!item) return;  // reported already
    const std::string name = "the search word " + textOfNumber(word) + ", \"" + item->label + "\", ";
    // Only the first obstacle of a word is told, so after it is mended the next one can appear.
    if (!ItemValues::Number(*item, ItemProperty::IsSearchWord))
        Mistake::Tell(place, name + "is never offered, for it lacks \"isSearchWord\": true");
    else if (ItemValues::Number(*item, ItemProperty::ObjectiveID) != quest)
        Mistake::Tell(place, name + "is never offered, for its \"ObjectiveID\" isn't the page's \"QuestID\" " +
                                 textOfNumber(quest));
    else if (ItemValues::Stored(*item, ItemProperty::SearchWord).empty())
        Mistake::Tell(place, name + "is offered without a text, for it lacks its \"SearchWord\"");
    else if (item->count < 1)
        Mistake::Tell(place, name + "is never offered, for it lacks \"count\": 1");
}

void readFinds(int quest, const std::string& place) {
    // Goes through the whole inventory, since what counts for the quest needn't be named on the
    // page.
    for (Vek::InvItem& item : Vek::KickStarter::inventoryManager().items)
        if (item.count < 1 && ItemValues::CountsFor(item, quest))
            Mistake::Tell(place, "its counter leaves out item " + textOfNumber(item.id) + ", \"" + item.label +
                                     "\", which lacks \"count\": 1");
}

void readPage(const SNSSceneManager& page, const std::string& place) {
    if (page.initialSNSIds.empty() && !page.startEventCutscene)
        Mistake::Tell(place, "it opens without a post, for it lacks its \"initialSNSIds\"");
    // A set, so a timeline that is both open at first and found by a search is read once.
    // Otherwise its posts would meet their own labels and be told as doubles.
    std::set<int> timelines(page.initialSNSIds.begin(), page.initialSNSIds.end());
    for (const SNSSearchData& search : page.searchDatas) {
        timelines.insert(search.snsID);
        for (const int word : search.searchTargetWordItemIds) readWord(word, page.QuestID, place);
        countWords(search, page, place);
    }
    readFinds(page.QuestID, place);
    const std::set<std::string> lists = labelsOfLists(page);
    std::set<std::string> labels;
    for (const int timeline : timelines) {
        const std::vector<Vek::InvItem*> posts = PostsOf(timeline);
        if (posts.empty())
            Mistake::Tell(place, "timeline " + textOfNumber(timeline) +
                                     " is empty, for no item has the \"quest\" 999 and "
                                     "that \"timeline\"");
        for (Vek::InvItem* post : posts) {
            // Either form of the list makes a shared label a mistake; without a list, several
            // posts may have the same label.
            const bool hasList =
                lists.contains(post->label) || lists.contains(post->label + std::string(behindGlasses));
            // The insertion has to stay left of the &&, so that each label is noted even if the
            // post has no list; the loop at the end asks for them. It fails for a label that an
            // earlier post had, on this timeline or another.
            if (!labels.insert(post->label).second && hasList)
                Mistake::Tell(place, "two posts run the same list, for both have the label \"" + post->label +
                                         "\"; name their author in \"altLabel\"");
            // A list with "_inv" isn't enough here, as a tap doesn't start it. A page with
            // snsRandomInteraction needs no list of its own for a post.
            if (ItemValues::Number(*post, ItemProperty::PopUp) && !lists.contains(post->label) &&
                !page.snsRandomInteraction)
                Mistake::Tell(place, "a tap on the post \"" + post->label + "\" does nothing, for there is no \"" +
                                         std::string(listOfPost) + post->label + "\"");
        }
    }
    // A label that still ends with "_inv" is looked up as it stands, so it is passed over unless
    // an item has just that label. A page with a startEventCutscene is left out, since that may
    // show posts in other ways.
    for (const std::string& label : lists)
        if (Vek::InvItem* post = Vek::InventoryManager::FindItem(label);
            post && !labels.contains(label) && !page.startEventCutscene)
            Mistake::Tell(place, "nobody sees the post \"" + label +
                                     "\", for neither \"initialSNSIds\" nor a search opens "
                                     "its timeline " +
                                     textOfNumber(ItemValues::Number(*post, ItemProperty::Timeline)));
}

}

void TellMistakesOfPosts(const OpenScene& scene) {
    for (const auto* page : scene.All<SNSSceneManager>()) readPage(*page, placeOf(page->object()));
}
