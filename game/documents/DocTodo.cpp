/*
 * Shows the player's tasks as one list, with finished ones ticked and struck through. ShowTab
 * activates the page and has the scroller rebuild its models from the held documents before the
 * page's animation starts. Fill then copies one model into a cell for a given row.
 */
#include "game/documents/DocTodo.h"

#include <algorithm>

#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/documents/HeldDocuments.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/ZevCommonFunc.h"

void DocTodoCellView::SetView(bool isChecked, const std::string& label) {
    if (checkBox) checkBox->isOn = isChecked;
    Engine::Label* words = LabelOfLanguage(labelText, labelTextAR);
    if (!words) return;
    words->text = ZevCommonFunc::CustomTagReplace(label);
    words->struck = isChecked;
    words->colour = isChecked ? doneColor : openColor;
}

void DocTodoScroller::SetView() {
    const auto stored = [](Vek::InvItem* item) { return ItemValues::Stored(*item, ItemProperty::Body); };
    std::vector<Vek::InvItem*> open = HeldDocuments::OfKind("TODO空白");
    const std::vector<Vek::InvItem*> done = HeldDocuments::OfKind("TODO完了");
    // A finished task is an item of its own with the same stored body as the open one. Each
    // finished item removes at most one match, so two equal open tasks and one finished leave one
    // open.
    for (Vek::InvItem* item : done) {
        const auto task = std::ranges::find(open, stored(item), stored);
        if (task != open.end()) open.erase(task);
    }
    models.clear();
    // Viewing the open list as const gives both pointers the same type, and comparing addresses
    // then tells which list an item came from.
    for (const std::vector<Vek::InvItem*>* tasks : {&std::as_const(open), &done})
        for (Vek::InvItem* item : *tasks)
            models.push_back({.isChecked = tasks == &done,
                              .label = ItemValues::Shown(*item, ItemProperty::Body),
                              .order = ItemValues::Number(*item, ItemProperty::Order)});
    // Open tasks were added first and the sort is stable, so among equal order numbers they stay
    // ahead of finished ones.
    std::ranges::stable_sort(models, {}, &DocTodoModel::order);
    reload();
}

void DocTodoScroller::Fill(DocTodoCellView& cell, int row) {
    const DocTodoModel& task = models[size_t(row)];
    cell.SetView(task.isChecked, task.label);
}

void DocTodo::Init() {
    if (scroller) scroller->Init();
}

void DocTodo::ShowTab(bool first) {
    object().setActive(true);
    if (scroller) scroller->SetView();
    // The page may be gone when the animation ends, so the Ref is tested before use.
    Show(true, [self = Engine::Ref<DocTodo>(this), first] {
        if (self && first) self->OnShowTabAnime.raise();
    });
}
