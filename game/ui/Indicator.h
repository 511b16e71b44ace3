#pragma once
#include <vector>

#include "engine/ui/Image.h"

/// One of the dots that stand for pages.
class IndicatorDot : public Engine::Component {
public:
    COMPONENT(IndicatorDot)
    FIELD(Engine::Ref<Engine::SceneObject>, onObject);  // there only while it is lit
    FIELD(Engine::Ref<Engine::Sprite>, onSprite);
    FIELD(Engine::Ref<Engine::Image>, bodyImage);  // the one on its own object unless another is named
    FIELD(Engine::Ref<Engine::Sprite>, offSprite);

    void ChangeDotState(bool isOn);
};

/// As many dots as there are pages, of which the present one is lit.
class Indicator : public Engine::Component {
public:
    COMPONENT(Indicator)
    FIELD(Engine::Ref<IndicatorDot>, dotTemplate);
    FIELD(Engine::Ref<Engine::SceneObject>, dotParent);

    /// Pages count from 1; any other lights none.
    void SetIndcatorDisplay(int currentPage, int totalPage);

protected:
    std::vector<Engine::Ref<IndicatorDot>> dotInstances;  // all there have ever been

private:
    int totalPage = -1;
};
