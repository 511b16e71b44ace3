#pragma once
#include "game/finds/ItemGetUIManage.h"

/// The menu "DocGet": a strip that drops in, waits and leaves by itself.
class DocGetUIManager : public Engine::Component {
public:
    COMPONENT(DocGetUIManager)
    FIELD(Engine::Ref<Engine::RectTransform>, _panel);

    /// The strip shows the same text for every item.
    void SetCanvas(Vek::InvItem* item, ItemGetUIManage::UIType type);

private:
    Engine::Tween moveSequence;
};
