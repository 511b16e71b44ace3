#include "game/sns/SNSSearchResultView.h"

#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

void SNSSearchResultView::Init() {
    for (SearchWordView& view : searchWordViews) {
        view.searchWordRectTrGroup = OfLanguage(view.searchWordRectTr, view.searchWordRectTrAR);
        view.searchWordTextGroup = LabelOfLanguage(view.searchWordText, view.searchWordTextAR);
        for (RectTransform* rect : {view.searchWordRectTr.get(), view.searchWordRectTrAR.get()})
            if (rect) rect->object().setActive(rect == view.searchWordRectTrGroup);
    }
}

void SNSSearchResultView::SetShown(bool isShown) {
    object().setActive(isShown);
    if (below) below->setSizeDelta({below->sizeDelta().x, isShown ? -rectOf(*this).size().y : 0});
}

void SNSSearchResultView::ShowSearchWords(const std::vector<Vek::InvItem*>& wordItems) {
    SetShown(true);
    for (size_t i = 0; i < searchWordViews.size(); ++i) {
        const SearchWordView& view = searchWordViews[i];
        if (!view.searchWordRectTrGroup) continue;
        view.searchWordRectTrGroup->object().setActive(i < wordItems.size());
        if (i < wordItems.size() && view.searchWordTextGroup)
            view.searchWordTextGroup->text = ItemValues::Text(*wordItems[i], ItemProperty::SearchWord);
    }
    SetLayout();
}

void SNSSearchResultView::SetLayout() {
    float x = 0;
    if (const Label* fixed = LabelOfLanguage(resultFixText, resultFixTextAR)) {
        const float width = fixed->preferredWidth();
        fixed->rectTransform().setWidth(width);
        x = width + spacing;
    }
    for (const SearchWordView& view : searchWordViews) {
        if (!view.searchWordRectTrGroup || !view.searchWordRectTrGroup->object().isActiveSelf()) break;
        const float width = view.searchWordTextGroup ? view.searchWordTextGroup->preferredWidth() : 0;
        RectTransform& rect = *view.searchWordRectTrGroup;
        const bool isFromRight = rect.anchorMin().x == 1;
        rect.setWidth(width);
        rect.setAnchoredPosition({isFromRight ? -x : x, rect.anchoredPosition().y});
        x += width + spacing;
    }
}
