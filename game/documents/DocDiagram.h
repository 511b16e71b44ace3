#pragma once
#include "game/documents/pages/DocPeople.h"

class DocDiagram;
class DocDiagramInput;

using DocDiagramModel = DocPeopleModel;

/// A person on a diagram, visible as soon as the player knows them.
class DocDiagramPhoto : public Engine::Component {
public:
    COMPONENT(DocDiagramPhoto)
    FIELD(std::string, PeopleID);  // the label of the person's item: "[人物]" and a name
    FIELD(Engine::Ref<Engine::Image>, newIcon);

    DocDiagramModel model;

    void SetNewIconVisible(bool visible);
    Engine::CanvasGroup* Group() const { return get<Engine::CanvasGroup>(); }
    bool IsVisible() const { return Group() && Group()->alpha > 0; }
    Engine::Button* Body() const { return object().getBelow<Engine::Button>(true); }
};

/// The details of a person, which swing in over the diagram.
class DocDiagramDetail : public Engine::Component {
public:
    COMPONENT(DocDiagramDetail)
    FIELD(Engine::Ref<Engine::Label>, nameText);
    FIELD(Engine::Ref<Engine::Label>, nameTextAR);
    FIELD(Engine::Ref<Engine::Label>, memoText);
    FIELD(Engine::Ref<Engine::Label>, memoTextAR);
    FIELD(Engine::Ref<Engine::Image>, pictureImage);
    FIELD(Engine::Ref<Engine::Image>, pictureImageAR);
    FIELD(Engine::Ref<Engine::RectTransform>, _transform);
    FIELD(Engine::Ref<Engine::Button>, closeButton);

    void Init();  // call it once
    void ShowDetail(const DocDiagramModel& person);
    void CloseDetail();  // without animation
    bool IsClosed() const;

private:
    void SetInitPosition();
    void SetStartAnimation(Engine::CanvasGroup& group);
    void FadeOut();
    Engine::Tween _sequence;
};

/// The people of one episode, arranged by hand.
class DocDiagramView : public Engine::Component {
public:
    COMPONENT(DocDiagramView)
    FIELD(Engine::Ref<Engine::SceneObject>, photos);  // their direct parent
    FIELD(Engine::Ref<Engine::Button>, _writingButton);
    FIELD(Engine::Ref<Engine::SceneObject>, _logic);        // contains the interactions that give people
    FIELD(Engine::Ref<Engine::SceneObject>, _interaction);  // the one that the button runs
    FIELD(int, episode, 1);

    Engine::Ref<::DocDiagram> DocDiagram;

    void Init();  // call it once
    void SetPhoto();
    std::vector<DocDiagramPhoto*> Photos() const;

    /// For scenes where the player writes the diagram.
    void GetInteract();                                                         // finds the next interaction to run
    Engine::SceneObject* CheckInteraction(const DocDiagramPhoto& photo) const;  // the one that gives this person
    void CheckLogic();                                                          // finds `_logic`
    bool SetWritingButton();  // hides the button and returns whether somebody could be added

    void onEnabled() override;

private:
    void OnInventoryAdd(Vek::InvItem* item, int amount);
    void ListenTo(DocDiagramPhoto& photo, Engine::Button& button);
    static void ShowPerson(DocDiagramPhoto& photo);
};

/// The tab "people".
class DocDiagram : public DocMenuTab {
public:
    COMPONENT(DocDiagram)
    FIELD(Engine::Ref<DocDiagramDetail>, detail);
    FIELD(Engine::Ref<DocPeopleIndexScroller>, indexScroller);  // lists all people; optional
    FIELD(Engine::Ref<Engine::CanvasGroup>, detailGroup);
    FIELD(std::vector<Engine::Ref<DocDiagramView>>, EpisodeDiagramList);
    FIELD(Engine::Ref<DocDiagramInput>, _docDiagramInput);

    void Init() override;
    void ReinitPhoto() override { ReinitScene(); }
    void ReinitEpisode() override;
    void ReinitScene() override;
    void ShowTab(bool playAnim) override;

    void ShowDetail(const DocDiagramModel& person);
    void CloseDetail() override;

    /// Sets the navigation for keys and pads as authored, skipping people who aren't there yet.
    void UpdateNavigation();

private:
    DocDiagramView* present() const;  // the one of the current episode
    void SaveInitialNavigations();
    static bool IsSelectableInteractable(const Engine::Selectable* selectable);
    static Engine::Button* FindInteractableButton(const Engine::Button& current, Engine::Vector2 direction,
                                                  const std::vector<DocDiagramPhoto*>& photos);

    int episodeIndex = 0;
    std::vector<std::pair<Engine::Ref<Engine::Button>, Engine::Navigation>> defaultNavigations;
};
