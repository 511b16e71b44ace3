#pragma once
#include "game/documents/DocPhoto.h"
#include "game/documents/pages/DocPeople.h"

class DocDiagram;

/// A person on a diagram, visible as soon as the player knows them.
class DocDiagramPhoto : public DocPhoto {
public:
    COMPONENT(DocDiagramPhoto)
    FIELD(std::string, PeopleID);  // the label of the item that is the person
    FIELD(Engine::Ref<Engine::Image>, newIcon);
    FIELD(Engine::Ref<Engine::Image>, portrait);  // shows the item's picture if it has none of its own

    DocPeopleModel model;

    void SetNewIconVisible(bool visible);
    Engine::Button* Body() const { return object().getBelow<Engine::Button>(true); }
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
