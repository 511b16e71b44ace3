#pragma once
#include <vector>

#include "engine/ui/Image.h"

/// One dot of a page indicator.
class IndicatorDot : public Engine::Component {
public:
    COMPONENT(IndicatorDot)
    FIELD(Engine::Ref<Engine::SceneObject>, onObject);  // active only while the dot is lit
    FIELD(Engine::Ref<Engine::Sprite>, onSprite);
    FIELD(Engine::Ref<Engine::Image>, bodyImage);  // by default the one on its own object
    FIELD(Engine::Ref<Engine::Sprite>, offSprite);

    void ChangeDotState(bool isOn);
};

/// A row of dots, one for each page. That of the current page is lit.
class Indicator : public Engine::Component {
public:
    COMPONENT(Indicator)
    FIELD(Engine::Ref<IndicatorDot>, dotTemplate);
    FIELD(Engine::Ref<Engine::SceneObject>, dotParent);

    /// Pages count from 1; any other number lights no dot.
    void SetIndcatorDisplay(int currentPage, int totalPage);

protected:
    std::vector<Engine::Ref<IndicatorDot>> dotInstances;  // including unused ones

private:
    int totalPage = -1;
};
