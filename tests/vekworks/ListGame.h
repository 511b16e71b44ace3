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
        return R"({"class": "ActionComment", "commentText": ")" + text + "\"" + more + "}";
    }
    static std::string pause(const std::string& seconds, const std::string& more = "") {
        return R"({"class": "ActionPause", "timeToPause": )" + seconds + more + "}";
    }
    static std::string skipTo(int index) {
        return R"(, "endings": [{"resultAction": "Skip", "skipAction": )" + std::to_string(index) + "}]";
    }
    static std::string parallel(std::initializer_list<int> targets) {
        std::string endings;
        for (const int target : targets)
            endings += (endings.empty() ? "" : ", ") +
                       (R"({"resultAction": "Skip", "skipAction": )" + std::to_string(target)) + "}";
        return R"({"class": "ActionParallel", "endings": [)" + endings + "]}";
    }
    static std::string all(std::initializer_list<std::string> actions) { return Engine::joined(actions, ", "); }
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
            const size_t bar = text.find('|');
            objects += (objects.empty() ? "" : ", ") + (R"({"name": ")" + name) +
                       R"(", "components": [{"class": "ConstantID", "constantID": )" +
                       std::to_string(++constantID) + R"(}, {"class": "Cutscene", )" +
                       (bar == text.npos ? "" : text.substr(0, bar) + ", ") + R"("actions": [)" +
                       text.substr(bar == text.npos ? 0 : bar + 1) + "]}]}";
        }
        return scene(objects);
    }
    explicit ListGame(const Lists& lists, const Content& more = {}, const std::string& settings = "")
        : VekGame(with(more, sceneOf(lists)), settings) {
        open("Room");
        frames(3);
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
