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
    const auto found = from.find(key);
    return found != from.end() && found->is_string() ? found->get<std::string>() : "";
}

/// As for a child of a template: it gives the object neither components nor children, so it must exist already.
bool changesOnlyItself(const Json& from) {
    constexpr const char* changes[] = {"position", "rotation", "scale", "active", "tag", "layer"};
    const auto has = [&](const char* key) { return from.contains(key); };
    return !has("components") && !has("children") && std::ranges::any_of(changes, has);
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

    SceneObject* object = nullptr;
    if (parent && !name.empty())  // a child that came with the template
        object = parent->find(name, [this](const SceneObject& child) { return !named.contains(&child); });
    const bool isThere = object;
    if (isThere && !address.empty())
        reader.warn("the template above has this child already, so \"" + address + "\" is left out");
    else if (!address.empty())
        object = copyOfTemplate(address, parent);
    const bool refines = object;
    if (!object) {
        object = new SceneObject;
        object->place(scene, parent);
        if (refinesParent && changesOnlyItself(from)) unmatched.push_back(object);
    }

    named.insert(object);
    for (const auto& [key, value] : from.items())
        if (!isThere || key != "name") readEntry(key, value, *object, refines);  // the name may be a path to it
    readPlace(from, object->transform());
    if (const auto children = from.find("children"); children != from.end() && children->is_array())
        for (const Json& child : *children) readObject(child, object, refines);
}

/// Reads everything except the object's place and children, which come after its components. `refines` is set if
/// the object came from a template.
void SceneReader::readEntry(const std::string& key, const Json& value, SceneObject& object, bool refines) {
    const auto read = [&](auto& to) {
        const Reader::Place here(reader, key);
        reader.read(&to, *typeOf<std::decay_t<decltype(to)>>(), value);
    };
    if (key == "name") {
        read(object.name_);
    } else if (key == "tag") {
        read(object.tag_);
    } else if (key == "active") {
        read(object.activeSelf);
    } else if (key == "layer") {
        std::string layer = Layers::name(object.layer_);
        read(layer);
        if (const int number = Layers::number(layer); number >= 0)
            object.layer_ = number;
        else
            reader.warn("there is no layer \"" + layer + "\"");
    } else if (key == "components" && value.is_array()) {
        for (const Json& component : value) readComponent(component, object, refines);
        object.transform_->moved();
    } else if (key == "components" || (key == "children" && !value.is_array())) {
        reader.warn("its \"" + key + "\" must be a list in [ ]");
    } else if (!key.starts_with("//")) {
        constexpr std::string_view known[] = {"template", "position", "rotation", "scale", "children",
                                              "name",     "tag",      "active",   "layer", "components"};
        if (std::ranges::find(known, key) != std::end(known)) return;
        for (const auto& component : object.components_)
            if (component->type().fields().find(key))
                return reader.warn("\"" + key + "\" belongs in its " + component->type().name);
        Similar similar(key);
        for (const std::string_view name : known) similar.add(name);
        reader.warn("\"" + key + "\" means nothing here" + similar.suggestion());
    }
}

SceneObject* SceneReader::copyOfTemplate(const std::string& address, SceneObject* parent) {
    const auto* original = static_cast<const Template*>(AssetStore::load(address, &classOf<Template>()));
    if (original && original->isComplete()) return &SceneObject::copyAsleep(original->object(), scene, parent);
    if (original)
        reader.warn("the template \"" + address + "\" would contain itself");
    else if (!AssetStore::isBroken(address))
        reader.warn("there is no template \"" + address + "\"" + AssetStore::suggest(address));
    return nullptr;
}

void SceneReader::readPlace(const Json& from, Transform& transform) {
    const auto read = [&](const char* key, Vector3& to) {
        const auto found = from.find(key);
        if (found == from.end()) return false;
        const Reader::Place here(reader, key);
        reader.read(&to, *typeOf<Vector3>(), *found);
        return true;
    };
    Vector3 position = transform.localPosition(), rotation = transform.localEuler(), scale = transform.localScale();
    if (read("position", position)) transform.setLocalPosition(position);
    if (read("rotation", rotation)) transform.setLocalEuler(rotation);
    if (read("scale", scale)) transform.setLocalScale(scale);
}

void SceneReader::readComponent(const Json& from, SceneObject& object, bool refines) {
    const auto name = from.is_object() ? from.find("class") : from.end();
    if (!from.is_object() || name == from.end() || !name->is_string())
        return reader.warn("a component with a \"class\" is expected here");
    const auto& className = name->get_ref<const std::string&>();
    const Class* type = Classes::all().find(className);
    if (!type || !type->make) return reader.warn(Reader::noClass(className));

    const auto own = std::ranges::find_if(object.components_, [&](const auto& one) {
        return (refines || one.get() == object.transform_) && &one->type() == type && !named.contains(one.get());
    });
    Component* component = own == object.components_.end() ? nullptr : own->get();
    if (!component) {
        std::unique_ptr<Object> made = type->make();
        auto* asComponent = dynamic_cast<Component*>(made.get());
        if (!asComponent) return reader.warn("\"" + className + "\" is not a component");
        made.release();
        component = &object.attach(std::unique_ptr<Component>(asComponent));
    }
    named.insert(component);
    for (const auto& [text, line] : linesOfTexts) {
        const Field* field =
            refines && from.contains(text) && !from.contains(line) ? type->fields().find(line) : nullptr;
        if (!field || !type->fields().find(text)) continue;
        const std::unique_ptr<Object> fresh = type->make();
        field->type()->assign(field->in(type->cast(component)), field->in(type->cast(fresh.get())));
    }
    const Reader::Place here(reader, className, '/');
    if (const auto enabled = from.find("enabled"); enabled != from.end()) {
        const Reader::Place field(reader, "enabled");
        reader.read(&component->enabled, *typeOf<bool>(), *enabled);
    }
    reader.readFields(type->cast(component), type->fields(), from, {"class", "enabled"});
}

std::optional<Object*> SceneReader::find(std::string_view path, const Class& target) {
    if (target.isAsset) return AssetStore::refer(path, target);
    const SceneObject::Condition fits = [&](const SceneObject& object) {
        std::erase(unmatched, &object);
        return object.get(target) != nullptr;
    };
    for (SceneObject* root : scene.roots_) {
        const SceneObject* found = root->findFromHere(path, fits);
        if (!found) continue;
        warnOfNamesakes(*found);
        return found->get(target);
    }
    return nullptr;
}

std::string SceneReader::suggest(std::string_view path, const Class& target) const {
    if (target.isAsset) return AssetStore::suggest(path);
    scene.missing_.emplace(path);
    Similar similar(path);
    bool hasNamesake = false;
    std::string meant;
    for (const SceneObject* root : scene.roots_)
        for (const Transform* place : root->getAllBelow<Transform>(true)) {
            const std::string other = place->object().path();
            hasNamesake |= other == path;
            if (!place->object().get(target)) continue;
            similar.add(other);
            if (says(place->object(), path)) meant = other;
        }
    if (!meant.empty()) return "; that is what players read, and the object's \"name\" is \"" + meant + "\"";
    return hasNamesake ? "; the object of that name has none" : similar.suggestion();
}

/// Warns if several objects match, since another one may have been meant.
void SceneReader::warnOfNamesakes(const SceneObject& found) {
    for (const SceneObject* object = &found; object; object = object->parent()) {
        const auto& beside = object->parent() ? object->parent()->children() : scene.roots();
        const auto isNamesake = [&](const SceneObject* other) { return other->name() == object->name(); };
        if (std::ranges::count_if(beside, isNamesake) > 1 && ambiguous.insert(object->path()).second)
            reader.warn("there are several objects \"" + object->path() + "\", and this is the first that fits");
    }
}

}
