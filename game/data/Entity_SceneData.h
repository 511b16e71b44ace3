#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/files/Assets.h"

/// The scenes of the story. Only the first sheet is read.
class Entity_SceneData : public Engine::Asset {
public:
    OBJECT_CLASS(Entity_SceneData)
    struct Param {
        FIELD(int, ID);
        FIELD(std::string, filename);   // of the scene
        FIELD(std::string, scenename);  // for people
        FIELD(int, order);              // its place in the story
        FIELD(int, debug_view);         // 1: the list of scenes for testers has it
        FIELD(int, objective_id);       // the quest whose finds belong to it; 0 for none
    };
    struct Sheet {
        FIELD(std::string, name);
        FIELD(std::vector<Param>, list);
    };
    FIELD(std::vector<Sheet>, sheets);

    static Entity_SceneData* Load();  // the case's own

    const Param* Find(int sceneID) const;  // none if no row has it
    const Param* Find(const std::string& filename) const;
    /// As the story goes; rows of the same place stay in the order of the table.
    std::vector<const Param*> InOrder() const;

private:
    std::span<const Param> Rows() const;
};
