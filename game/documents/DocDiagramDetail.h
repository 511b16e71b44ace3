#pragma once
#include "game/documents/pages/DocPeople.h"

using DocDiagramModel = DocPeopleModel;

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
    // While it swings in or fades out, it is neither
    bool IsClosed() const { return state == State::Closed; }
    bool IsOpen() const { return state == State::Open; }

private:
    enum class State { Closed, Moving, Open };
    void SetInitPosition();
    void SetStartAnimation(Engine::CanvasGroup& group);
    void FadeOut();
    State state = State::Closed;
    Engine::Tween _sequence;
};
