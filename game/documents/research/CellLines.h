#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"

/// Ruled lines below a text; two if it is long.
class CellLines : public Engine::Component {
public:
    COMPONENT(CellLines)
    FIELD(int, _current);  // characters per line
    FIELD(Engine::Ref<Engine::Label>, _tmp);
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, _lines);

    int CheckLine(const std::string& text) const;  // how many lines more than one it needs, at most 1
    void onCreated() override;
};

/// Gives a layout element the initial size of its rectangle.
class SetLayoutElement : public Engine::Component {
public:
    COMPONENT(SetLayoutElement)
    FIELD(Engine::Ref<Engine::LayoutElement>, _layoutElement);
    FIELD(Engine::Ref<Engine::RectTransform>, _rectTransform);
    void onCreated() override;
};
