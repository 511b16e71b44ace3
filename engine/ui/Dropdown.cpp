#include "engine/ui/Dropdown.h"

#include <algorithm>

#include "engine/ui/Button.h"
#include "engine/ui/GraphicRaycaster.h"
#include "engine/ui/ScrollView.h"

namespace Engine {

namespace {
/// Draws the object on top of everything else on the control's canvas.
void raise(SceneObject& object, const Dropdown& control, int order) {
    Canvas* canvas = object.get<Canvas>();
    if (!canvas) canvas = &object.add<Canvas>();
    canvas->sortingLayer = Canvas::around(&control.object())->drawer().sortingLayer;
    canvas->sortingOrder = order;
    canvas->setSortsItself(true);
    if (!object.get<GraphicRaycaster>()) object.add<GraphicRaycaster>();
}
constexpr int front = 30000;  // above every order that authors use

/// Its child covers the whole canvas, which may grow with the window.
void fillCanvas(const SceneObject& outside) {
    const RectTransform& canvas = rectOf(*outside.parent());
    RectTransform& cover = rectOf(*outside.children().front());
    cover.setSizeDelta(canvas.size());
    cover.setAnchoredPosition(canvas.rect().centre());
}
}

void Dropdown::change(int to) {
    to = std::clamp(to, 0, std::max(int(options.size()) - 1, 0));
    if (to == value) return;
    value = to;
    onChanged.raise(value);
}

void Dropdown::showOption(int option, Label* text, Image* image) const {
    const bool exists = option >= 0 && option < int(options.size());
    if (text) text->text = exists ? options[option].text : "";
    if (image) image->sprite = exists ? options[option].sprite : nullptr;
}

void Dropdown::show(bool groupsInteractable) {
    Selectable::show(groupsInteractable);
    showOption(value, caption, captionImage);
    if (opened && outside) fillCanvas(*outside);
}

void Dropdown::open() {
    if (opened || !list || !item || options.empty() || !isInteractable() || !Canvas::around(&object())) return;
    opened = true;
    coverOutside();
    list->setActive(true);
    raise(*list, *this, front + 1);
    for (int option = 0; option < int(options.size()); ++option) addItem(option);
    const Ref<Toggle> present = items[std::clamp(value, 0, int(items.size()) - 1)];
    Canvas::updateAll();
    if (!opened || !present) return;  // a listener has closed it
    present->select();
    if (auto* view = present->object().getAbove<ScrollView>()) view->reveal(rectOf(*present));
}

/// A tap beside the list closes it, and does nothing else. What catches it lies in an object without a rectangle, since a
/// layout on the canvas would find room for one.
void Dropdown::coverOutside() {
    outside = &SceneObject::make("Outside", &Canvas::around(&object())->root().object());
    SceneObject& cover = SceneObject::make("Cover", outside);
    cover.add<RectTransform>();
    fillCanvas(*outside);
    cover.add<Image>().colour.a = 0;
    auto& button = cover.add<Button>();
    button.navigation.mode = Navigation::Mode::None;
    button.onClick.add(this, [this] { close(); });
    raise(cover, *this, front);
}

void Dropdown::addItem(int option) {
    SceneObject& copy = SceneObject::copy(item->object(), item->object().parent());
    copy.setName(options[option].text);
    copy.setActive(true);
    auto& toggle = *copy.get<Toggle>();
    Image* image = nullptr;  // not the background, which shows the item's state
    for (const SceneObject* child : copy.children())
        if (!image) image = child->getBelow<Image>();
    showOption(option, copy.getBelow<Label>(), options[option].sprite ? image : nullptr);
    toggle.group = nullptr;  // it would take no tap on what is chosen already
    toggle.isOn = option == value;
    toggle.onChanged.add(this, [this, option](bool) { choose(option); });
    toggle.navigation.mode = Navigation::Mode::Explicit;
    if (!items.empty()) {
        toggle.navigation.up = items.back();
        items.back()->navigation.down = &toggle;
    }
    items.emplace_back(&toggle);
}

void Dropdown::choose(int option) {
    close();
    change(option);
}

void Dropdown::close() {
    if (!std::exchange(opened, false)) return;
    for (const auto& entry : std::exchange(items, {}))
        if (entry) destroy(&entry->object());
    destroy(outside);
    if (list) list->setActive(false);
    if (isActive()) select();
}

void Dropdown::onPointerClick(PointerEvent& event) {
    if (event.button == 0) open();
}

void Dropdown::onSubmit() {
    flash();
    open();
}

void Dropdown::onCancel() {
    opened ? close() : passCancelOn();
}

void Dropdown::onDisabled() {
    close();
    Selectable::onDisabled();
}

}
