#pragma once
#include <string>
#include <vector>

#include "engine/picture/Sprite.h"

namespace Engine {
class SceneObject;
}
namespace Vek {
class ActionList;
class Interaction;
class InvItem;
}

/// The state of one post. It lasts as long as the scene, while the cells that show it are recycled.
struct SNSPostGroupModel {
    explicit SNSPostGroupModel(Vek::InvItem& postDataItem);

    int snsID;
    Vek::InvItem* postDataItem;
    float cellSize = 0;
    bool isReply;
    bool isTalk;  // tapping it starts a talk
    Engine::Ref<Engine::Sprite> userIcon;
    bool selected = false;
    int burningCount = 0;  // a number beside a flame, which rises slowly
    bool alreadyRead = false;
    bool glassAleadyRead = false;  // the glasses have revealed its hidden words
    bool isRt;                     // somebody has shared it
    bool isFocus = false;          // its hidden words shake when it is shown
};

/// Sorted by ItemProperty::Episode.
std::vector<Vek::InvItem*> PostsOf(int timeline);
/// The picture of a post, from the template that its item names.
Engine::Sprite* PhotoOf(Vek::InvItem& post);
/// Its list, "Interaction: " with its label and `afterfix`, somewhere below `lists`. Null if it has none.
Vek::Interaction* ListOf(const Vek::InvItem& post, const Engine::SceneObject* lists, const std::string& afterfix);
/// Gives the post's item and runs its list, or else the usual one. Returns what it has started, or null.
Vek::ActionList* RunPost(const Vek::InvItem& post, const Engine::SceneObject* lists, const std::string& afterfix,
                         Vek::ActionList* usual);

// What counts for a quest
int FindsOf(int quest);
int FindsHeldOf(int quest);
