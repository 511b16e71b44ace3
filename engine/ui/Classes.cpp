#include "engine/Classes.h"

#include "engine/core/ClassOf.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/GraphicRaycaster.h"
#include "engine/ui/InputModule.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Mask.h"
#include "engine/ui/TextInput.h"

namespace Engine {

void registerUi(Classes& classes) {
    classes.add<RectTransform>()
        .property<&RectTransform::anchoredPosition, &RectTransform::setAnchoredPosition>("anchoredPosition")
        .property<&RectTransform::sizeDelta, &RectTransform::setSizeDelta>("sizeDelta")
        .property<&RectTransform::anchorMin, &RectTransform::setAnchorMin>("anchorMin")
        .property<&RectTransform::anchorMax, &RectTransform::setAnchorMax>("anchorMax")
        .property<&RectTransform::pivot, &RectTransform::setPivot>("pivot");
    classes.add<Canvas>();
    classes.add<CanvasScaler>();
    classes.add<CanvasGroup>();
    classes.add<Mask>();

    classes.add<EventSystem>();
    classes.add<InputModule>();
    classes.add<GraphicRaycaster>();
    classes.add<EventTrigger>();

    classes.add<Graphic>();
    classes.add<Image>();
    classes.add<RawImage>();
    classes.add<Label>();
    classes.add<RubyLabel>();
    classes.add<RightToLeftLabel>();

    classes.add<LayoutGroup>();
    classes.add<HorizontalLayout>();
    classes.add<VerticalLayout>();
    classes.add<GridLayout>();
    classes.add<LayoutElement>();
    classes.add<SizeFitter>();
    classes.add<AspectFitter>();

    classes.add<Selectable>();
    classes.add<Button>().operation("Click", &Button::click);
    classes.add<ToggleGroup>();
    classes.add<Toggle>();
    classes.add<Slider>();
    classes.add<ScrollBar>();
    classes.add<ScrollView>();
    classes.add<Dropdown>();
    classes.add<TextInput>();
    classes.add<ListCell>();
    classes.add<ListView>();
}

}
