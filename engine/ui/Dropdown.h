#pragma once
#include "engine/text/Label.h"
#include "engine/ui/Toggle.h"

namespace Engine {

/// One of several options, chosen from a list that opens over everything else.
class Dropdown : public Selectable, public ClickTarget, public SubmitTarget, public CancelTarget {
public:
    COMPONENT(Dropdown)
    struct Option {
        FIELD(std::string, text);
        FIELD(Ref<Sprite>, sprite);
    };
    FIELD(std::vector<Option>, options);
    FIELD(int, value, 0);  // what is written into it shows, and tells nobody; change() does tell
    FIELD(Ref<Label>, caption);
    FIELD(Ref<Image>, captionImage);
    FIELD(Ref<SceneObject>, list);  // below its object, switched off until it opens
    FIELD(Ref<Toggle>, item);  // in the list, switched off: copied for each option, with a label and an image in it

    Event<int> onChanged;
    void change(int to);

    void open();
    void close();
    bool isOpen() const { return opened; }

    void show(bool groupsInteractable) override;
    void onPointerClick(PointerEvent& event) override;
    void onSubmit() override;
    void onCancel() override { close(); }
    void onDisabled() override;

private:
    void choose(int option);
    void showOption(int option, Label* text, Image* image) const;

    bool opened = false;
    std::vector<Ref<Toggle>> items;
    Ref<SceneObject> outside;  // takes the taps beside the list
};

}
