#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/files/Assets.h"

/// The table of the story's scenes. Only the first sheet is used.
class Entity_SceneData : public Engine::Asset {
public:
    OBJECT_CLASS(Entity_SceneData)
    struct Param {
        FIELD(int, ID);
        FIELD(std::string, filename);   // of the scene
        FIELD(std::string, scenename);  // a readable name
        FIELD(int, order);              // position in the story
        FIELD(int, debug_view);         // 1: appears in the testers' list of scenes
        FIELD(int, objective_id);       // the quest that the scene's finds belong to; 0 for none
    };
    struct Sheet {
        FIELD(std::string, name);
        FIELD(std::vector<Param>, list);
    };
    FIELD(std::vector<Sheet>, sheets);

    static Entity_SceneData* Load();  // the one of this case

    const Param* Find(int sceneID) const;  // none if no row has it
    const Param* Find(const std::string& filename) const;
    /// In story order; rows with the same number keep the order of the table.
    std::vector<const Param*> InOrder() const;

private:
    std::span<const Param> Rows() const;
};
