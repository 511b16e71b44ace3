#pragma once
#include "engine/ui/RectTransform.h"

/// The number of finds in a room, on the HUD during an investigation. Its fields are authored as those of the HUD.
class FindsCounter {
public:
    FIELD(Engine::Ref<Engine::SceneObject>, counter);  // finds made and in total
    /// What begins beside the counter, or in its place while there is none.
    FIELD(Engine::Ref<Engine::RectTransform>, besideCounter);

    void Remember();  // how it is authored
    void Update() const;
    void CountAnew() const;  // as it appears
    /// It stays while the rest of the HUD is hidden, and then goes after it.
    void StayAlone(bool isAlone) const;

private:
    float placeBeside = 0;
};
