#include "engine/bodies/Contacts.h"

#include <algorithm>

#include "engine/bodies/BodyWorld.h"
#include "engine/frame/Time.h"
#include "engine/scene/LifeCycle.h"

namespace Engine {

namespace {

using Contact = BodyWorld::Contact;

void tell(const Ref<Collider3D>& own, const Ref<Collider3D>& other,
          const std::function<void(ContactListener&, Collider3D&)>& call) {
    if (!own || !other) return;
    std::vector<std::pair<Ref<Component>, ContactListener*>> listeners;
    const auto collect = [&](const SceneObject& object) {
        for (const auto& component : object.components())
            if (auto* listener = dynamic_cast<ContactListener*>(component.get()))
                listeners.emplace_back(component.get(), listener);
    };
    collect(own->object());
    if (const SceneObject* mover = BodyWorld::moverOf(*own); mover && mover != &own->object()) collect(*mover);
    for (const auto& [component, listener] : listeners)
        if (component && other) LifeCycle::tell(*component, [&, to = listener] { call(*to, *other); });
}

void tell(const Contact& contact, const std::function<void(ContactListener&, Collider3D&)>& call) {
    tell(contact.first, contact.second, call);
    tell(contact.second, contact.first, call);
}

}

void Contacts::step() {
    static std::vector<Contact> before, now;
    std::swap(before, now);
    now.clear();
    if (BodyWorld* world = BodyWorld::get()) world->step(Time::physicsStep, now);
    if (before.empty() && now.empty()) return;

    const auto wasTold = [](const std::vector<Contact>& in, const Contact& contact) {
        const auto found = std::ranges::lower_bound(in, contact.ids, {}, &Contact::ids);
        return found != in.end() && found->ids == contact.ids && found->isSolid == contact.isSolid && found->told;
    };
    for (Contact& contact : now) contact.told = wasTold(before, contact);
    for (const Contact& contact : before)
        if (contact.told && !wasTold(now, contact))
            tell(contact, [&](ContactListener& listener, Collider3D& other) {
                if (contact.isSolid)
                    listener.onPart(other);
                else
                    listener.onExit(other);
            });
    for (Contact& contact : now) {
        // An earlier callback may have switched one of them off.
        if (!contact.first || !contact.second || !contact.first->isActive() || !contact.second->isActive())
            continue;
        const bool isNew = !std::exchange(contact.told, true);
        tell(contact, [&](ContactListener& listener, Collider3D& other) {
            if (contact.isSolid && isNew)
                listener.onHit(other, contact.hitSpeed);
            else if (contact.isSolid)
                listener.onRub(other, contact.rubSpeed);
            else if (isNew)
                listener.onEnter(other);
            else
                listener.onStay(other);
        });
    }
}

}
