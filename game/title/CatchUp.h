#pragma once
#include "engine/scene/Component.h"
#include "game/data/Entity_SceneData.h"

namespace Vek {
class InvItem;
}

/// What the player has at the start of each chapter, from Database/CatchUp.json.
class CatchUpData : public Engine::Asset {
public:
    OBJECT_CLASS(CatchUpData)
    struct Chapter {
        FIELD(std::string, section);              // its name, for developers
        FIELD(int, objective, -1);                // its finds are given first; -1 for none
        FIELD(std::vector<int>, flags);           // variables to set to true
        FIELD(int, episode);                      // the new current episode; 0 for no change
        FIELD(std::vector<std::string>, labels);  // of the items given afterwards
        FIELD(int, scene);                        // its scene, as a number in the table of scenes
    };
    struct Episode {
        FIELD(std::vector<Chapter>, chapters);
    };
    struct Finds {
        FIELD(int, objective);
        FIELD(std::vector<std::string>, labels);
    };
    FIELD(std::vector<Episode>, episodes);
    FIELD(std::vector<Finds>, itemsByObjective);

    static CatchUpData* Load();  // the one of this case
    /// Both count from 0; null if there is no such chapter.
    const Chapter* Find(int episode, int chapter) const;
};

/// Jumps to the beginning of a chapter, giving the player everything that the earlier chapters would have. The
/// title and the chapter select derive from it; they differ in what they give.
class CatchUp : public Engine::Component {
public:
    COMPONENT(CatchUp)
    FIELD(Engine::Ref<Entity_SceneData>, sceneData);  // by default the one of this case

    /// The number of chapters in each episode. Each has an operation: "func_0_15" is the last chapter of the first
    /// episode.
    static constexpr int chapters[] = {16, 15, 12, 12, 12, 14};
    template <int episode, int chapter>
    void func(bool jump) {
        Run(episode, chapter, jump);
    }
    /// Gives what the player has at the start of a chapter; with `jump`, opens its scene too. False if there is no
    /// such chapter.
    bool Run(int episode, int chapter, bool jump);

    /// One of each item that belongs to the objective, even if the player already has it.
    static void GiveQuest(int questID);
    virtual void GetITems(int questID) { GiveQuest(questID); }
    /// The item with that label, unless the player already has it.
    void GetItem(const std::string& invID);
    void GotoScene(int sceneID);
    void GotoScene(const std::string& sceneName);

    void onStart() override;

protected:
    virtual bool IsGrantedByLabel(Vek::InvItem& /*item*/) const { return true; }
};
