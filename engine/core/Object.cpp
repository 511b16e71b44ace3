#include "engine/core/Object.h"

#include <memory>
#include <vector>

namespace Engine {

namespace {

int lastInstanceID = 0;

union LifeSlot {
    LifeSlot* next;
    alignas(Life) char space[sizeof(Life)];
};
LifeSlot* freeLives = nullptr;

}

void* Life::operator new(size_t) {
    if (!freeLives) {
        constexpr int count = 512;
        // Never destroyed: static objects may still refer to them at exit.
        static auto& blocks = *new std::vector<std::unique_ptr<LifeSlot[]>>;
        blocks.push_back(std::make_unique<LifeSlot[]>(count));
        for (int i = count; i-- > 0;) freeLives = &(blocks.back()[size_t(i)] = {freeLives});
    }
    return std::exchange(freeLives, freeLives->next);
}

void Life::operator delete(void* life) {
    LifeSlot* slot = static_cast<LifeSlot*>(life);
    slot->next = std::exchange(freeLives, slot);
}

Object::Object() : id(++lastInstanceID) {}

Object::~Object() {
    endLife();
}

void Object::endLife() {
    ended = true;
    if (!life) return;
    life->object = nullptr;
    if (--life->references == 0) delete life;
    life = nullptr;
}

Life* lifeOf(const Object* object) {
    if (!object || object->ended) return &neverAlive;
    if (!object->life) object->life = new Life{const_cast<Object*>(object), 1};
    return object->life;
}

}
