#pragma once
#include "game/documents/Sheet.h"
#include "game/documents/pages/DocPeople.h"

using DocDiagramModel = DocPeopleModel;

/// The details of a person. They come in real time, and can be tapped once they are there.
class DocDiagramDetail : public Sheet {
public:
    COMPONENT(DocDiagramDetail)
    FIELD(Engine::Ref<Engine::Label>, nameText);
    FIELD(Engine::Ref<Engine::Label>, nameTextAR);
    FIELD(Engine::Ref<Engine::Label>, memoText);
    FIELD(Engine::Ref<Engine::Label>, memoTextAR);
    FIELD(Engine::Ref<Engine::Image>, pictureImage);
    FIELD(Engine::Ref<Engine::Image>, pictureImageAR);
    FIELD(Engine::Ref<Engine::Button>, closeButton);

    void Init();  // call it once
    void ShowDetail(const DocDiagramModel& person);

private:
    void SetStartAnimation();
};
