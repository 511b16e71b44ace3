#include "game/hud/Drawer.h"

#include "engine/motion/Tweens.h"

using namespace Engine;

Drawer::Drawer(RectTransform* rect, Way way) : rect(rect), way(way) {
    if (rect) closed = rect->anchoredPosition();
}

void Drawer::Close() {
    isOpen = false;
    Place(closed);
}

void Drawer::Open(bool isInstant) {
    isOpen = true;
    if (isInstant) return Place({0, 0});  // at its anchor, where it belongs once it is open
    if (!rect) return;
    Vector2 to = closed;
    to[way] += rect->size()[way];
    anchorTo(*rect, to, 0.5f).ease(Ease::OutBounce);
}

void Drawer::Place(Vector2 position) {
    if (!rect) return;
    Tweens::kill(rect);
    rect->setAnchoredPosition(position);
}
