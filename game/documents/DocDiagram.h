#pragma once
#include "game/documents/pages/DocPeople.h"

class DocDiagram;
class DocDiagramInput;

using DocDiagramModel = DocPeopleModel;

/// One person on a diagram, there as soon as the player knows them.
class DocDiagramPhoto : public Engine::Component {
public:
    COMPONENT(DocDiagramPhoto)
    FIELD(std::string, PeopleID);  // the label of their item, "[人物]" and a name
    FIELD(Engine::Ref<Engine::Image>, newIcon);

    DocDiagramModel model;

    void SetNewIconVisible(bool visible);
    Engine::CanvasGroup* Group() const { return get<Engine::CanvasGroup>(); }
    bool IsVisible() const { return Group() && Group()->alpha > 0; }
    Engine::Button* Body() const { return object().getBelow<Engine::Button>(true); }
};

/// Who somebody is: swings in over the diagram.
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

    void Init();  // once
    void ShowDetail(const DocDiagramModel& person);
    void CloseDetail();  // at once
    bool IsClosed() const;

private:
    void SetInitPosition();
    void SetStartAnimation(Engine::CanvasGroup& group);
    void FadeOut();
    Engine::Tween _sequence;
};

/// The people of one episode, laid out by hand.
class DocDiagramView : public Engine::Component {
public:
    COMPONENT(DocDiagramView)
    FIELD(Engine::Ref<Engine::SceneObject>, photos);  // right above them
    FIELD(Engine::Ref<Engine::Button>, _writingButton);
    FIELD(Engine::Ref<Engine::SceneObject>, _logic);        // below which are the interactions that bring people
    FIELD(Engine::Ref<Engine::SceneObject>, _interaction);  // the one that the button runs
    FIELD(int, episode, 1);

    Engine::Ref<::DocDiagram> DocDiagram;

    void Init();  // once
    void SetPhoto();
    std::vector<DocDiagramPhoto*> Photos() const;

    /// For a scene where the diagram is written by hand.
    void GetInteract();
    Engine::SceneObject* CheckInteraction(const DocDiagramPhoto& photo) const;
    void CheckLogic();
    bool SetWritingButton();  // hides it, and says whether somebody could be added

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
    FIELD(Engine::Ref<DocPeopleIndexScroller>, indexScroller);  // of all people, if it has one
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

    /// Keys and pads go as authored, and round whoever isn't there.
    void UpdateNavigation();

private:
    DocDiagramView* present() const;  // of the episode
    void SaveInitialNavigations();
    static bool IsSelectableInteractable(const Engine::Selectable* selectable);
    static Engine::Button* FindInteractableButton(const Engine::Button& current, Engine::Vector2 direction,
                                                  const std::vector<DocDiagramPhoto*>& photos);

    int episodeIndex = 0;
    std::vector<std::pair<Engine::Ref<Engine::Button>, Engine::Navigation>> defaultNavigations;
};
