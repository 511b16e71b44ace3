#pragma once
#include "engine/motion/Tween.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"

namespace Vek {
class InvItem;
}

ENUMERATION(DocTabType, Research, Diagram, ZEV, DataBase)  // ZEV is the library

/// Whether it is selected by keys or a pad. When playing by touch, nothing is marked.
bool IsMarked(const Engine::SceneObject& object);

/// Grows and shrinks slightly forever. `seconds` is the time of one direction.
Engine::Tween Pulse(Engine::Transform& transform, float scale = 1.07f, float seconds = 0.8f);

class DocTabButton : public Engine::Component {
public:
    COMPONENT(DocTabButton)
    FIELD(Engine::Colour, textColor_on);
    FIELD(Engine::Colour, textColor_off);
    FIELD(Engine::Ref<Engine::Button>, bodyButton);
    FIELD(Engine::Ref<Engine::Image>, pressedImage);  // covers the normal image while the tab is open
    FIELD(Engine::Ref<Engine::Image>, iconImage);
    FIELD(Engine::Ref<Engine::Label>, buttonText);
    FIELD(Engine::Ref<Engine::Label>, buttonTextAR);
    FIELD(DocTabType, tabType, DocTabType::Research);

    Engine::Button* BodyButton() const { return bodyButton; }
    DocTabType TabType() const { return tabType; }
    void ChangeViewState(bool isOpen, bool instant);

    void onEnabled() override;

private:
    bool isOn = false;
    Engine::Ref<Engine::Label> buttonTextGroup;  // the one for the current language
    Engine::Tween change;
};

/// Points at the chosen row of a list.
class DocCursor : public Engine::Component {
public:
    COMPONENT(DocCursor)
    FIELD(Engine::Ref<Engine::Image>, cursorImage);

    void ShowCursor();  // with a small movement
    void HideCursor();
    void StopTweenIfPlaying() { std::exchange(showCursorSequence, {}).kill(true); }

    void onCreated() override { HideCursor(); }

private:
    Engine::Tween showCursorSequence;
};

/// Two arrows beside a row, which pulse while they are visible.
class PulsingArrows : public Engine::Component {
public:
    FIELD(Engine::Ref<Engine::Transform>, _upTransform);
    FIELD(Engine::Ref<Engine::Transform>, _downTransform);

    void onCreated() override;
    void onDisabled() override;

protected:
    void Show(bool isShown);

private:
    Engine::Tween up, down;
};

/// Shows a frame while its object is marked.
class DocFocusTransition : public Engine::Component {
public:
    COMPONENT(DocFocusTransition)
    FIELD(Engine::Ref<Engine::SceneObject>, _focusRectTransform);
    void SetFocusRectTransform(Engine::SceneObject* rect) { _focusRectTransform = rect; }
    void onFrame() override;
};

/// Pulses while it is switched on.
class DocFocusAnimation : public Engine::Component {
public:
    COMPONENT(DocFocusAnimation)
    FIELD(Engine::Ref<Engine::Transform>, _transform);
    void onCreated() override;
    void onEnabled() override { pulse.resume(); }
    void onDisabled() override { pulse.pause(); }

protected:
    Engine::Tween pulse;
};

/// The same, for a button that should attract attention.
class DocDiagramButtonAnimation : public DocFocusAnimation {
public:
    COMPONENT(DocDiagramButtonAnimation)
    void onCreated() override;
};

/// The number of entries that can be written. It can be read, but isn't displayed.
class DocBadgeUI : public Engine::Component {
public:
    COMPONENT(DocBadgeUI)
    INNER_ENUMERATION(TabType, ResearchMemo, PeopleChart)
    FIELD(TabType, _tabType, TabType::ResearchMemo);
    FIELD(Engine::Ref<Engine::SceneObject>, _badgeUI);
    FIELD(Engine::Ref<Engine::Label>, _badgeText);

    void SetBadgeUI();
    int GetBadgeCount(TabType tabType) const;

    void onEnabled() override;

private:
    void OnInventoryAdd(Vek::InvItem* /*item*/, int /*amount*/) { SetBadgeUI(); }
};

/// For developers: gives the player all people, tasks, pictures, rumours and diary pages.
class DocUIDebug : public Engine::Component {
public:
    COMPONENT(DocUIDebug)
    void onCreated() override;
};
