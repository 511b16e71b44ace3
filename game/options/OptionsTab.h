#pragma once
#include "engine/ui/Button.h"

/// The objects of one tab, shown together.
struct TabElement {
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, objects);
    void Active() const;
    void Disable() const;  // a page with a CanvasGroup fades
};

class OptionsTab : public Engine::Component {
public:
    COMPONENT(OptionsTab)
    FIELD(std::vector<Engine::Ref<Engine::Button>>, _buttons);
    FIELD(std::vector<TabElement>, _tabElements);

    int currentIndex() const { return _currentIndex; }
    void TransitionTab(int index);
    void SelectTabColor(int index) const;

    void onStart() override;

private:
    int _currentIndex = 0;
};
