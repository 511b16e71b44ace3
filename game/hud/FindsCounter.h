#pragma once
#include "engine/ui/RectTransform.h"

/// The number of finds in a room, on the HUD during an investigation.
class FindsCounter {
public:
    FIELD(Engine::Ref<Engine::SceneObject>, counter);  // finds made and in total
    /// What begins beside the counter, or in its place while there is none.
    FIELD(Engine::Ref<Engine::RectTransform>, besideCounter);

    void Begin(Engine::Object* hud);
    void Update() const;
    /// It stays while the rest of the HUD is hidden, and then goes after it.
    void StayAlone(bool stays);

private:
    float placeBeside = 0;  // as authored
    bool isAlone = false;
};
