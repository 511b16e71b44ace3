#pragma once
#include "engine/ui/Label.h"

namespace Vek {
class InvItem;
}

/// A word that has found a page.
struct SearchWordView {
    FIELD(Engine::Ref<Engine::RectTransform>, searchWordRectTr);
    FIELD(Engine::Ref<Engine::RectTransform>, searchWordRectTrAR);
    FIELD(Engine::Ref<Engine::Label>, searchWordText);
    FIELD(Engine::Ref<Engine::Label>, searchWordTextAR);
    Engine::Ref<Engine::RectTransform> searchWordRectTrGroup;  // the one for the current language
    Engine::Ref<Engine::Label> searchWordTextGroup;
};

/// The words that have found a page, in a strip above its posts.
class SNSSearchResultView : public Engine::Component {
public:
    COMPONENT(SNSSearchResultView)
    FIELD(float, spacing, 20);
    FIELD(Engine::Ref<Engine::Label>, resultFixText);
    FIELD(Engine::Ref<Engine::Label>, resultFixTextAR);
    FIELD(std::vector<SearchWordView>, searchWordViews);
    FIELD(Engine::Ref<Engine::RectTransform>, below);  // moves down to make room; must be anchored at the top

    void Init();
    void ShowSearchWords(const std::vector<Vek::InvItem*>& wordItems);
    void HideSearchWords() { SetShown(false); }
    void SetLayout();

private:
    void SetShown(bool isShown);
};
