#pragma once
#include "engine/scene/Component.h"
#include "game/data/Entity_SceneData.h"

namespace Vek {
class InvItem;
}

/// What the player gets on the way to each chapter, since the one before it. From Database/CatchUp.json.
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
    FIELD(std::vector<Finds>, itemsByObjective);  // what the chapter select gives beside an objective's own items

    static CatchUpData* Load();  // the one of this case
    /// Both count from 0; null if there is no such chapter.
    const Chapter* Find(int episode, int chapter) const;
};

/// Lets the player start at a later chapter with what the earlier ones would have given. The title and the chapter
/// select derive from it; they differ in what they give.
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
    /// Gives what the player gets between the chapter before this one and this one; with `jump`, opens its scene
    /// too. So call it for all earlier chapters first. False if there is no such chapter.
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
