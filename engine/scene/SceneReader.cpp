#include "engine/scene/SceneReader.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Similar.h"
#include "engine/files/AssetStore.h"
#include "engine/scene/Place.h"

namespace Engine {

namespace {

/// "" if there is none.
std::string textIn(const Json& from, const char* key) {
    const auto found = from.is_object() ? from.find(key) : from.end();
    return found != from.end() && found->is_string() ? found->get<std::string>() : "";
}

/// As for a child of a template: it gives the object neither components nor children, so it must exist already.
bool changesOnlyItself(const Json& from) {
    constexpr const char* changes[] = {"position", "rotation", "scale", "active", "tag", "layer"};
    const auto has = [&](const char* key) { return from.contains(key); };
    return !has("components") && !has("children") && std::ranges::any_of(changes, has);
}

/// The shortest that leads from the owner to the object.
std::string pathFor(const SceneObject* owner, const SceneObject& object) {
    std::string path = object.name();
    for (const SceneObject* around = object.parent(); around && !(owner && owner->isPartOf(*around));
         around = around->parent())
        path = around->name() + "/" + path;
    return path;
}

}

void SceneReader::read(const Json& objects) {
    if (objects.is_array())
        for (const Json& object : objects) readObject(object, nullptr);
    else
        readObject(objects, nullptr);
    reader.resolve([this](std::string_view path, const Class& target) { return find(path, target); },
                   [this](std::string_view path, const Class& target) { return suggest(path, target); });
    for (const SceneObject* object : unmatched) {
        const Reader::Place here(reader, object->path(), '/');
        reader.warn("the template has no such child, so this is a new one with nothing in it");
    }
}

void SceneReader::readObject(const Json& from, SceneObject* parent, bool refinesParent) {
    if (!from.is_object()) return reader.warn("an object in { } is expected");
    if (reader.isTooDeep()) return;
    const std::string name = textIn(from, "name"), address = textIn(from, "template");
    const Reader::Place here(reader, name.empty() ? "(unnamed)" : name, '/');

    SceneObject* present = nullptr;
    if (parent && !name.empty())  // a child that came with the template
        present = parent->find(name, [this](const SceneObject& child) { return !named.contains(&child); });
    if (present && !address.empty())
        reader.warn("the template above has this child already, so \"" + address + "\" is left out");
    SceneObject* object = present || address.empty() ? present : copyOfTemplate(address, parent);
    const bool refines = object;
    if (object && !present) copies.emplace(object, object->name());
    if (!object) {
        object = new SceneObject;
        object->place(scene, parent);
        if (refinesParent && changesOnlyItself(from)) unmatched.push_back(object);
    }
    named.insert(object);

    if (!present) readInto(object->name_, from, "name");  // else it may be a path
    readInto(object->tag_, from, "tag");
    readInto(object->activeSelf, from, "active");
    readLayer(from, *object);
    for (const Json& component : listIn(from, "components")) readComponent(component, *object);
    object->transform_->moved();  // its fields may have been among these
    readPlace(from, object->transform());
    warnOfUnknown(from, *object);
    for (const Json& child : listIn(from, "children")) readObject(child, object, refines);
}

SceneObject* SceneReader::copyOfTemplate(const std::string& address, SceneObject* parent) {
    const auto* original = static_cast<const Template*>(AssetStore::load(address, &classOf<Template>()));
    if (original && !original->isBeingMade()) return &SceneObject::copyAsleep(original->object(), scene, parent);
    if (original)
        reader.warn("the template \"" + address + "\" would contain itself");
    else if (!AssetStore::isBroken(address))
        reader.warn("there is no template \"" + address + "\"" + AssetStore::suggest(address));
    return nullptr;
}

/// False if it isn't there.
template <class T>
bool SceneReader::readInto(T& to, const Json& from, const char* key) {
    const auto found = from.find(key);
    if (found == from.end()) return false;
    const Reader::Place here(reader, key);
    reader.read(&to, *typeOf<T>(), *found);
    return true;
}

/// Empty if it isn't there.
const Json& SceneReader::listIn(const Json& from, const char* key) {
    static const Json none = Json::array();
    const auto found = from.find(key);
    if (found == from.end()) return none;
    if (found->is_array()) return *found;
    reader.warn("its \"" + std::string(key) + "\" must be a list in [ ]");
    return none;
}

void SceneReader::readLayer(const Json& from, SceneObject& object) {
    std::string layer = Layers::name(object.layer_);
    if (!readInto(layer, from, "layer")) return;
    if (const int number = Layers::number(layer); number >= 0)
        object.layer_ = number;
    else
        reader.warn("there is no layer \"" + layer + "\"");
}

void SceneReader::readPlace(const Json& from, Transform& transform) {
    Vector3 position = transform.localPosition(), rotation = transform.localEuler(), scale = transform.localScale();
    if (readInto(position, from, "position")) transform.setLocalPosition(position);
    if (readInto(rotation, from, "rotation")) transform.setLocalEuler(rotation);
    if (readInto(scale, from, "scale")) transform.setLocalScale(scale);
}

void SceneReader::readComponent(const Json& from, SceneObject& object) {
    const std::string className = textIn(from, "class");
    if (className.empty()) return reader.warn("a component with a \"class\" is expected here");
    const Class* type = Classes::all().find(className);
    if (!type || !type->make) return reader.warn(Reader::noClass(className));

    // What this file hasn't named came with a template, or is the transform that every object has.
    const auto present = std::ranges::find_if(
        object.components_, [&](const auto& one) { return &one->type() == type && !named.contains(one.get()); });
    Component* component = present == object.components_.end() ? nullptr : present->get();
    if (component && onRefine) onRefine(*component, from);
    if (!component) {
        std::unique_ptr<Object> made = type->make();
        auto* asComponent = dynamic_cast<Component*>(made.get());
        if (!asComponent) return reader.warn("\"" + className + "\" is not a component");
        made.release();
        component = &object.attach(std::unique_ptr<Component>(asComponent));
    }
    named.insert(component);
    const Reader::Place here(reader, className, '/');
    reader.owner = &object;
    readInto(component->enabled, from, "enabled");
    reader.readFields(type->cast(component), type->fields(), from, {"class", "enabled"});
}

void SceneReader::warnOfUnknown(const Json& from, const SceneObject& object) {
    constexpr std::string_view known[] = {"name",     "tag",      "active", "layer",      "template",
                                          "position", "rotation", "scale",  "components", "children"};
    for (const auto& [key, value] : from.items()) {
        if (key.starts_with("//") || std::ranges::find(known, key) != std::end(known)) continue;
        const auto hasField = [&](const auto& component) { return component->type().fields().find(key); };
        const auto owner = std::ranges::find_if(object.components_, hasField);
        if (owner != object.components_.end()) {
            reader.warn("\"" + key + "\" belongs in its " + (*owner)->type().name);
            continue;
        }
        Similar similar(key);
        for (const std::string_view name : known) similar.add(name);
        reader.warn("\"" + key + "\" means nothing here" + similar.suggestion());
    }
}

const std::vector<SceneObject*>& SceneReader::objectsIn(const SceneObject* around) const {
    return around ? around->children() : scene.roots_;
}

/// What belongs to the same thing is found first, then what is further out. So a copy of a thing refers to its own parts.
std::optional<Object*> SceneReader::find(std::string_view path, const Class& target) {
    if (target.isAsset) return AssetStore::refer(path, target);
    const SceneObject::Condition fits = [&](const SceneObject& object) {
        std::erase(unmatched, &object);
        return object.get(target) != nullptr;
    };
    // A button can have the name of the list that it starts.
    const SceneObject::Condition isOther = [&](const SceneObject& object) {
        return !owner()->isPartOf(object) && fits(object);
    };
    for (const SceneObject* around = owner();; around = around->parent()) {
        for (SceneObject* object : objectsIn(around)) {
            const SceneObject* found = object->findFromHere(path, around ? isOther : fits);
            if (!found) continue;
            warnOfNamesakes(*found, around);
            return found->get(target);
        }
        if (!around) break;
    }
    for (const SceneObject* whole = owner(); whole; whole = whole->parent()) {
        const auto copy = copies.find(whole);
        const bool isMeant = whole->name() == path || (copy != copies.end() && copy->second == path);
        if (isMeant && fits(*whole)) return whole->get(target);
    }
    return nullptr;
}

namespace {

/// Classes with the same fields are written alike, and easily confused.
std::string inPlaceOf(const Class& wanted, const SceneObject& object) {
    const Fields& fields = wanted.fields();
    for (const auto& component : object.components()) {
        const Fields& own = component->type().fields();
        if (fields.begin() != fields.end() &&
            std::ranges::all_of(fields, [&](const Field& field) { return own.find(field.name); }))
            return "\"class\": \"" + std::string(component->type().name) + "\" in place of \"" + wanted.name + "\"";
    }
    return "none";
}

/// A template's own name means what is made from it.
std::string templateCalled(std::string_view name, const Class& wanted) {
    const std::string end = "/" + std::string(name);
    for (const std::string& address : Assets::addressesBelow("")) {
        if (!address.ends_with(end) || !Template::isIn(Assets::fileOf(address))) continue;
        const auto* whole = Assets::load<Template>(address);
        if (whole && !whole->isBeingMade() && whole->object().get(wanted))
            return "; perhaps its object needs \"template\": \"" + address + "\"";
    }
    return "";
}

}

std::string SceneReader::suggest(std::string_view path, const Class& target) const {
    if (target.isAsset) return AssetStore::suggest(path);
    scene.missing_.emplace(path);
    Similar similar(path);
    const SceneObject* namesake = nullptr;
    std::string meant;
    for (const SceneObject* root : scene.roots_)
        for (const Transform* place : root->getAllBelow<Transform>(true)) {
            const std::string other = place->object().path(), fromHere = pathFor(owner(), place->object());
            if (other == path || fromHere == path) namesake = &place->object();
            if (!place->object().get(target)) continue;
            similar.add(fromHere);
            similar.add(other);
            if (says(place->object(), path)) meant = other;
        }
    if (!meant.empty()) return "; that is what players read, and the object's \"name\" is \"" + meant + "\"";
    if (namesake) return "; the object of that name has " + inPlaceOf(target, *namesake);
    return similar.name().empty() ? templateCalled(path, target) : similar.suggestion();
}

/// Warns if several objects match, since another one may have been meant. The path began within `around`.
void SceneReader::warnOfNamesakes(const SceneObject& found, const SceneObject* around) {
    for (const SceneObject* object = &found; object != around; object = object->parent()) {
        const auto isNamesake = [&](const SceneObject* other) { return other->name() == object->name(); };
        if (std::ranges::count_if(objectsIn(object->parent()), isNamesake) > 1 &&
            ambiguous.insert(object->path()).second)
            reader.warn("there are several objects \"" + object->path() + "\", and this is the first that fits");
    }
}

}
