#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"

namespace Engine {

/// Lets the player choose one of several options from a list that opens on top of everything else.
class Dropdown : public Selectable, public ClickTarget, public SubmitTarget, public CancelTarget {
public:
    COMPONENT(Dropdown)
    struct Option {
        FIELD(std::string, text);
        FIELD(Ref<Sprite>, sprite);
    };
    FIELD(std::vector<Option>, options);
    FIELD(int, value, 0);  // setting it updates the display without an event; change() raises the event
    FIELD(Ref<Label>, caption);
    FIELD(Ref<Image>, captionImage);
    FIELD(Ref<SceneObject>, list);  // a child of its object, switched off until it opens
    FIELD(Ref<Toggle>, item);  // in the list, switched off: copied for each option; contains a label and an image

    Event<int> onChanged;
    void change(int to);

    void open();
    void close();
    bool isOpen() const { return opened; }

    void show(bool groupsInteractable) override;
    void onPointerClick(PointerEvent& event) override;
    void onSubmit() override;
    void onCancel() override;
    void onDisabled() override;

private:
    void coverOutside();
    void addItem(int option);
    void choose(int option);
    void showOption(int option, Label* text, Image* image) const;

    bool opened = false;
    std::vector<Ref<Toggle>> items;
    Ref<SceneObject> outside;  // catches taps outside the list
};

}
