/*
 * Turns short texts into a scene of action lists and runs it. `Written` makes the JSON of single
 * actions, `sceneOf` wraps each list in an object with a Cutscene and a ConstantID, and the
 * constructor opens the result as the room. Tests then start lists by name and read what was said
 * through `heard`, which empties the record each time.
 */
#pragma once
#include "VekGame.h"
#include "engine/core/Split.h"
#include "engine/files/Assets.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"

namespace Vek {

/// Writes actions in JSON, as authors do. A base for fixtures.
struct Written {
    static std::string say(const std::string& text, const std::string& more = "") {
        return filled(R"({"class": "ActionComment", "commentText": "$1", $2})", text, more);
    }
    static std::string pause(const std::string& seconds, const std::string& more = "") {
        return filled(R"({"class": "ActionPause", "timeToPause": $1, $2})", seconds, more);
    }
    // Meant for the `more` of an action: say("a", skipTo(2)) gives a comment whose ending skips to
    // action 2.
    static std::string skipTo(int index) {
        return filled(R"("endings": [{"resultAction": "Skip", "skipAction": $1}])", index);
    }
    // Each target becomes an ending of its own, in the given order: parallel({1, 3}) has two
    // endings, which skip to 1 and 3.
    static std::string parallel(std::initializer_list<int> targets) {
        std::string endings;
        for (const int target : targets)
            endings = listed({endings, filled(R"({"resultAction": "Skip", "skipAction": $1})", target)});
        return filled(R"({"class": "ActionParallel", "endings": [$1]})", endings);
    }
};

/// A game whose scene has the given lists, "name": [actions]. It records the text of ActionComments.
class ListGame : public VekGame {
public:
    using Lists = std::vector<std::pair<std::string, std::string>>;

    /// Fields of the list can stand before its actions: R"("triggerTime": 2 | {"class": …}, …)".
    static std::string sceneOf(const Lists& lists) {
        std::string objects;
        int constantID = 0;
        for (const auto& [name, text] : lists) {
            // Only the first bar splits. A list without fields whose actions contain a bar
            // therefore needs another in front: "| {…}" gives empty fields and leaves the rest
            // whole.
            const size_t bar = text.find('|');
            const std::string fields = bar == text.npos ? "" : text.substr(0, bar),
                              actions = bar == text.npos ? text : text.substr(bar + 1);
            // The IDs count from 1 in the order of the lists, so a list put in between shifts
            // those after it.
            objects = listed({objects, filled(R"({"name": "$1", "components": [
                {"class": "ConstantID", "constantID": $2}, {"class": "Cutscene", $3, "actions": [$4]}]})",
                                              name, ++constantID, fields, actions)});
        }
        return scene(objects);
    }
    explicit ListGame(const Lists& lists, const Content& more = {}, const std::string& settings = "")
        : VekGame(with(more, sceneOf(lists)), settings) {
        open("Room");
        frames(3);
        // Drops what was said while the room started, so `heard` begins with what the test sets
        // off.
        messages.clear();
    }

    Cutscene& list(const char* name) { return *Engine::Scenes::findObject(name)->get<Cutscene>(); }
    ActionListAsset& asset(const char* address) { return *Engine::Assets::load<ActionListAsset>(address); }
    ActionListManager& manager() { return *KickStarter::actionListManager(); }
    ActionListAssetManager& assets() { return KickStarter::actionListAssetManager(); }

    /// Everything said since the last call, separated by blanks.
    std::string heard() { return Engine::joined(std::exchange(messages, {}), " "); }

private:
    static Content with(Content content, std::string scene) {
        content.emplace_back("scenes/Room.json", std::move(scene));
        return content;
    }
};

}
