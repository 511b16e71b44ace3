#pragma once
#include "engine/scene/Component.h"
#include "game/data/Entity_SceneData.h"

namespace Vek {
class InvItem;
}

/// What the player holds as each chapter begins, as Database/CatchUp.json tells it.
class CatchUpData : public Engine::Asset {
public:
    OBJECT_CLASS(CatchUpData)
    struct Chapter {
        FIELD(std::string, section);              // its name, for who makes the game
        FIELD(int, objective, -1);                // whose finds come first; -1 for none
        FIELD(std::vector<int>, flags);           // variables that are true from then on
        FIELD(int, episode);                      // becomes the present one; 0 for no change
        FIELD(std::vector<std::string>, labels);  // of the items that follow
        FIELD(int, scene);                        // where it is played, by its number in the table of scenes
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

    static CatchUpData* Load();  // the case's own
    /// Both count from 0; none for a chapter that there isn't.
    const Chapter* Find(int episode, int chapter) const;
};

/// Leads to the beginning of a chapter, with all that the chapters before it leave in the player's hands. The title
/// and the page of chapters do so, and differ in what they grant.
class CatchUp : public Engine::Component {
public:
    COMPONENT(CatchUp)
    FIELD(Engine::Ref<Entity_SceneData>, sceneData);  // the case's own unless a scene has another

    /// How many chapters the episodes have. Each can be called by name, as "func_0_15" for the last of the first one.
    static constexpr int chapters[] = {16, 15, 12, 12, 12, 14};
    template <int episode, int chapter>
    void func(bool jump) {
        Run(episode, chapter, jump);
    }
    /// Grants what a chapter begins with, and opens its scene on a jump. False for one that there isn't.
    bool Run(int episode, int chapter, bool jump);

    /// One of each item that belongs to the objective, whatever is held already.
    static void GiveQuest(int questID);
    virtual void GetITems(int questID) { GiveQuest(questID); }
    /// The item of that label, unless it is held.
    void GetItem(const std::string& invID);
    void GotoScene(int sceneID);
    void GotoScene(const std::string& sceneName);

    void onStart() override;

protected:
    virtual bool IsGrantedByLabel(Vek::InvItem& /*item*/) const { return true; }
};
