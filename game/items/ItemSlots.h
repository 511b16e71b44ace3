#pragma once
#include "engine/scene/SceneReader.h"
#include "vekworks/inventory/Container.h"

namespace Engine {
class Label;
}

/// What Mara carries, or what lies in a container or in the crafting grid: a slot for each stack, with its picture,
/// name and number. Slots are tapped:
///
/// - A carried thing is used, or taken in hand if there is no use for it by itself. Of some stacks each further tap
///   takes one more.
/// - What is in hand is then used on another carried thing, or laid down in the slot of a container.
/// - With empty hands, a tap on what lies there takes it along.
class ItemSlots : public Engine::Component {
public:
    COMPONENT(ItemSlots)
    FIELD(Engine::Ref<Vek::Container>, container);
    FIELD(bool, isCraftingGrid);
    FIELD(Engine::Ref<Engine::Template>, slot);  // a button with "Picture", "Name", "Count" and "Hand" below it
    FIELD(int, count, 1);                        // and more where there are more stacks

    void onFrame() override;
    void tap(int slot);

private:
    Vek::InvCollection* collection() const;
};

/// Two labels that say what is in hand; with empty hands, what there is to do.
class HandNote : public Engine::Component {
public:
    COMPONENT(HandNote)
    FIELD(Engine::Ref<Engine::Label>, title);
    FIELD(Engine::Ref<Engine::Label>, text);

    void onStart() override;
    void onFrame() override;

private:
    std::string firstTitle, firstText;  // until there is a task
};
