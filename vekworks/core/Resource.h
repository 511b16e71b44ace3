#pragma once

namespace Engine {
class Sprite;
class Template;
}

namespace Vek {

class References;

/// Resources that the framework loads by fixed names. Null if the content doesn't include them.
class Resource {
public:
    /// The asset at the address "References", otherwise any loaded References asset.
    static Vek::References* References();
    static void setReferences(Vek::References* references);

    static Engine::Template* PersistentEngine();
    static Engine::Template* BackgroundImageUI();
    static Engine::Template* DragCollider();
    static Engine::Sprite* EmptySlot();
};

}
