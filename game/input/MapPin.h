#pragma once
#include "engine/picture/SpriteRenderer.h"
#include "vekworks/actionlist/ActionList.h"

/// A place on a map that can be selected with a pad, and its neighbours.
class MapPin : public Engine::Component {
public:
    COMPONENT(MapPin)
    FIELD(Engine::Ref<Vek::ActionList>, pinAction);
    FIELD(Engine::Ref<Engine::SpriteRenderer>, pinRend);
    FIELD(int, mapId);
    FIELD(Engine::Ref<MapPin>, selectOnUp);
    FIELD(Engine::Ref<MapPin>, selectOnDown);
    FIELD(Engine::Ref<MapPin>, selectOnRight);
    FIELD(Engine::Ref<MapPin>, selectOnLeft);

    int MapID() const { return mapId; }
    MapPin* SelectOnUp() const { return selectOnUp; }
    MapPin* SelectOnDown() const { return selectOnDown; }
    MapPin* SelectOnRight() const { return selectOnRight; }
    MapPin* SelectOnLeft() const { return selectOnLeft; }

    void OnSelect() {
        if (pinRend) pinRend->colour = {0, 1, 0, 1};
    }
    void OnDeselect() {
        if (pinRend) pinRend->colour = {1, 1, 1, 1};
    }
    void OnSubmit() {
        if (pinAction) pinAction->Interact();
    }
};
