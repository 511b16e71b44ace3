/*
 * Merges the held open and finished tasks into one sorted list of rows and draws them.
 * DocTodo::ShowTab has the scroller build its models anew from the held items, and Fill hands one
 * model at a time to a cell. A finished task takes the place of its open counterpart, so such a
 * pair gives a single, struck row.
 */
#include "game/documents/pages/DocTodo.h"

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
    std::vector<Vek::InvItem*> open = HeldDocuments::AsTaken(DocumentKind::OpenTask);
    const std::vector<Vek::InvItem*> done = HeldDocuments::AsTaken(DocumentKind::DoneTask);
    // Each finished item removes at most one open item, so if two open tasks share a text and one
    // is finished, the other stays in the list.
    for (Vek::InvItem* item : done) {
        const auto hasItsText = [item](Vek::InvItem* task) {
            return ItemValues::Stored(*task, ItemProperty::Body) == ItemValues::Stored(*item, ItemProperty::Body);
        };
        const auto isItself = [&](Vek::InvItem* task) {
            return hasItsText(task) &&
                   ItemValues::Number(*task, ItemProperty::Order) == ItemValues::Number(*item, ItemProperty::Order);
        };
        // The order number decides between equal texts: with open tasks "A"/1 and "A"/3, a
        // finished "A"/3 removes the second. Only if no pair matches in both does the text alone
        // decide, so a finished "A"/5 would remove "A"/1.
        auto task = std::ranges::find_if(open, isItself);
        if (task == open.end()) task = std::ranges::find_if(open, hasItsText);
        if (task != open.end()) open.erase(task);
    }
    models.clear();
    // Both addresses need the same type here, hence as_const. Comparing the address with &done
    // then tells which list an item came from.
    for (const std::vector<Vek::InvItem*>* tasks : {&std::as_const(open), &done})
        for (Vek::InvItem* item : *tasks)
            models.push_back({.isChecked = tasks == &done,
                              .label = ItemValues::Shown(*item, ItemProperty::Body),
                              .order = ItemValues::Number(*item, ItemProperty::Order)});
    // Stable, so rows with equal order keep the sequence above: open ones first, then finished
    // ones.
    std::ranges::stable_sort(models, {}, &DocTodoModel::order);
    Reload();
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
    Show(true, [self = Engine::Ref<DocTodo>(this), first] {
        if (self && first) self->OnShowTabAnime.raise();
    });
}
