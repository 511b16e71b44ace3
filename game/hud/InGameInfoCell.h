#pragma once
#include "engine/frame/Stream.h"
#include "engine/motion/Tween.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "game/documents/research/DocResearchItems.h"
#include "vekworks/core/Enumerations.h"

class InGameManage;
namespace Engine {
class Template;
}
namespace Vek {
class ActionListAsset;
class InvItem;
}

/// A hint that goes once certain things are found.
struct InGameInfoItem {
    FIELD(int, invID);                // the hint
    FIELD(std::vector<int>, subIDs);  // what completes it
    FIELD(bool, isSuiri);
};

/// The hints of a scene that are mere notes. Lies on the object "_SetGeometry/付箋".
class InGameInfoManager : public Engine::Component {
public:
    COMPONENT(InGameInfoManager)
    FIELD(std::vector<InGameInfoItem>, inGameInfoItems);
};

/// One hint on the HUD. What the scene says of it makes it a note, a person, or a hypothesis; the last two get an
/// exclamation mark as soon as they can be solved, by a tap that runs their list. Before that a tap only nudges them.
class InGameInfoCell : public Engine::Component, public Engine::ClickTarget {
public:
    COMPONENT(InGameInfoCell)
    FIELD(Engine::Ref<Engine::RectTransform>, rectTransform);
    FIELD(Engine::Ref<Engine::Label>, text);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, textAR);
    FIELD(Engine::Ref<Engine::Button>, button);  // its object is there only with the exclamation mark
    FIELD(Engine::Ref<Engine::CanvasGroup>, exclamationCanvasGroup);
    FIELD(Engine::Ref<Engine::RectTransform>, exclamationRect);
    FIELD(Engine::Ref<Engine::Template>, infoSuiri);
    FIELD(std::vector<Engine::Ref<Engine::SceneObject>>, icons);  // of a note, a person, a hypothesis
    FIELD(Engine::Ref<Engine::SceneObject>, tick);                // in their place once it is solved
    FIELD(std::vector<Engine::Ref<Engine::Sprite>>, bands);       // behind it: plain, highlighted, and solvable
    FIELD(Engine::Curve, moveCurve, {0, 0}, {1, 1});              // how it slides in
    FIELD(float, duration, 1);

    Engine::Ref<InGameManage> inGameManage;

    /// Once, as soon as it is made. `subItems` are the finds that count for it so far.
    void View(const std::string& txt, Vek::InvItem* item, const std::vector<Vek::InvItem*>& subItems);
    void SetText(const std::string& txt);
    Vek::InvItem* Item() const;
    bool IsSolved() const { return !isView; }
    void ShowInfo();  // the panel came
    void HideInfo();
    /// Before somebody destroys it: nothing that it has begun goes on.
    void DestroyBefore();

    Engine::Stream<unsigned> ExSublect() { return _exSubject; }  // it asks for attention
    Engine::Stream<unsigned> ClickSublect() { return _clickSubject; }

    bool isHuman = false, isKasetu = false;

    void onCreated() override;
    void onEnabled() override;
    void onFrame() override;
    void onDestroyed() override;
    void onPointerClick(Engine::PointerEvent& event) override;

private:
    void OnInventoryAdd(Vek::InvItem* invItem, int amount);
    void OnAfterChangeScene(Vek::LoadingGame loadingGame);
    void OnBeginActionList(Vek::ActionList*, Vek::ActionListAsset*, int, bool) { isInteract = true; }
    void OnEndActionList(Vek::ActionList*, Vek::ActionListAsset*, bool) { isInteract = false; }

    const DocResearchItemMemoFlag* FlagOfPerson() const;
    void Take(const DocResearchItemMemoFlag& flag);
    void TakeHypothesis(const DocResearchItemMemoFlag& flag);
    void ShowKind();
    void ListenToButton();
    bool AreAllHeld() const;
    void OnExclamation();
    void OffExclamation();
    Engine::Routine NewExclamation();
    void OnSelect();
    void OnDeselect();
    Engine::Routine OnClick();
    Engine::Routine Done();
    void FusenDone();
    Engine::Label* ShownText() const;
    void SetBand(size_t band);

    int itemID = -1;
    std::vector<int> invIDs;  // to be found first
    int targetID = -1;        // what its list gives
    Engine::Ref<Vek::ActionList> interaction;
    bool isView = false;
    bool isMove = false;
    float elapsedTime = 0;
    bool isNew = false;       // it has not asked for attention yet
    bool isInteract = false;  // a list runs
    Engine::Vector2 firstSize{0};
    Engine::Event<unsigned> _exSubject, _clickSubject;
    Engine::RoutineHandle attention;
    Engine::Tween colouring, leaving, nudging;
};

/// Something dawns on her: a picture slides in and ends in a flash. Whoever shows it gives the input maps back.
class InGameInfoSuiri : public Engine::Component {
public:
    COMPONENT(InGameInfoSuiri)
    FIELD(Engine::Ref<Engine::CanvasGroup>, panel);
    FIELD(Engine::Ref<Engine::CanvasGroup>, night);  // falls while the picture is on its way
    FIELD(Engine::Ref<Engine::RectTransform>, imageRect);
    FIELD(Engine::Ref<Engine::CanvasGroup>, whitePanel);
    void onStart() override;
};
