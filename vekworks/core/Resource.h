#pragma once

namespace Engine {
class Sprite;
class Template;
}

namespace Vek {

class References;

/// What the framework loads by a name of its own. None for what the content leaves out.
class Resource {
public:
    /// The references asset: that at the address "References", or else whichever is loaded.
    static Vek::References* References();
    static void setReferences(Vek::References* references);

    static Engine::Template* PersistentEngine();
    static Engine::Template* BackgroundImageUI();
    static Engine::Template* DragCollider();
    static Engine::Sprite* EmptySlot();
};

}
