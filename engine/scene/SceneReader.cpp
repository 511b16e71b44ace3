#include "engine/scene/SceneReader.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/core/Similar.h"
#include "engine/files/AssetStore.h"
#include "engine/files/Files.h"

namespace Engine {

namespace {

constexpr const char* noSuchChild = "the template has no such child, so this is a new one with nothing in it";

/// "" if there is none.
std::string textIn(const Json& from, const char* key) {
    const auto found = from.find(key);
    return found != from.end() && found->is_string() ? found->get<std::string>() : "";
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
        reader.warn(noSuchChild);
    }
}

void SceneReader::readObject(const Json& from, SceneObject* parent, bool refinesParent) {
    if (!from.is_object()) return reader.warn("an object in { } is expected");
    if (reader.isTooDeep()) return;
    const std::string name = textIn(from, "name"), address = textIn(from, "template");
    const Reader::Place here(reader, name.empty() ? "(unnamed)" : name, '/');

    SceneObject* object = parent && !name.empty() ? findOwn(*parent, name) : nullptr;
    if (!object && !address.empty()) object = copyOfTemplate(address, parent);
    const bool refines = object;
    if (!object) object = &makeNew(from, parent, refinesParent);

    named.insert(object);
    for (const auto& [key, value] : from.items()) readEntry(key, value, *object, refines);
    readPlace(from, object->transform());
    if (const auto children = from.find("children"); children != from.end() && children->is_array())
        for (const Json& child : *children) readObject(child, object, refines);
}

/// Reads everything except the object's place and children, which come after its components. `refines` is set if
/// the object came from a template.
void SceneReader::readEntry(const std::string& key, const Json& value, SceneObject& object, bool refines) {
    if (key == "name") {
        reader.read(&object.name_, *typeOf<std::string>(), value);
    } else if (key == "tag") {
        reader.read(&object.tag_, *typeOf<std::string>(), value);
    } else if (key == "active") {
        reader.read(&object.activeSelf, *typeOf<bool>(), value);
    } else if (key == "layer") {
        const std::string layer = value.is_string() ? value.get<std::string>() : "";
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

SceneObject& SceneReader::makeNew(const Json& from, SceneObject* parent, bool refinesParent) {
    const bool changesSomething = from.contains("active") || from.contains("tag") || from.contains("layer") ||
                                  from.contains("rotation") || from.contains("scale");
    const bool isBare = refinesParent && !from.contains("components") && !from.contains("children");
    if (isBare && changesSomething) reader.warn(noSuchChild);
    auto* object = new SceneObject;
    if (isBare && !changesSomething && from.contains("position")) unmatched.push_back(object);
    object->place(scene, parent);
    return *object;
}

/// Finds a child that came with the template.
SceneObject* SceneReader::findOwn(const SceneObject& parent, const std::string& name) const {
    SceneObject* found = parent.find(name);
    if (!found || !named.contains(found)) return found;
    for (SceneObject* child : parent.children())
        if (child->name() == name && !named.contains(child)) return child;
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
    Vector3 position = transform.localPosition(), rotation(0), scale = transform.localScale();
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
    if (!type || !type->make) return reader.warnOfClass(className);

    Component* component = nullptr;
    for (const auto& own : object.components_)
        if ((refines || own.get() == object.transform_) && &own->type() == type && !named.contains(own.get()))
            component = own.get();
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
    if (const auto enabled = from.find("enabled"); enabled != from.end())
        reader.read(&component->enabled, *typeOf<bool>(), *enabled);
    reader.readFields(type->cast(component), type->fields(), from, {"class", "enabled"});
}

std::optional<Object*> SceneReader::find(std::string_view path, const Class& target) {
    if (target.isAsset) return AssetStore::refer(path, target);
    if (rootsByName.empty())
        for (SceneObject* root : scene.roots_) rootsByName.emplace(root->name_, root);
    const size_t slash = path.find('/');
    const auto [first, last] = rootsByName.equal_range(path.substr(0, slash));
    for (auto at = first; at != last; ++at) {
        SceneObject* root = at->second;
        SceneObject* object = slash == path.npos ? root : root->find(path.substr(slash + 1));
        std::erase(unmatched, object);
        if (Object* found = object ? object->get(target) : nullptr) {
            warnOfNamesakes(*object);
            return found;
        }
    }
    return nullptr;
}

std::string SceneReader::suggest(std::string_view path, const Class& target) const {
    if (target.isAsset) return AssetStore::suggest(path);
    scene.missing_.emplace(path);
    Similar similar(path);
    for (const SceneObject* root : scene.roots_)
        for (const Transform* place : root->getAllBelow<Transform>(true))
            if (place->object().get(target)) similar.add(place->object().path());
    return similar.suggestion();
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

// ---- Template

Template::~Template() {
    for (SceneObject* root : objects.roots_) delete root;
}

bool Template::isIn(const std::string& file) {
    const std::string text = Files::readPath(file).value_or("");
    size_t at = text.find_first_not_of(" \t\r\n{");
    while (at != text.npos && text.compare(at, 2, "//") == 0)
        at = text.find_first_not_of(" \t\r\n{", text.find('\n', at));
    return at != text.npos && std::string_view(text).substr(at).starts_with("\"class\": \"Template\"");
}

void Template::need() const {
    if (isWaiting()) const_cast<Template*>(this)->readFile();
}

bool Template::isComplete() const {
    need();
    return complete;
}

const SceneObject& Template::object() const {
    need();
    return *objects.roots().front();
}

void Template::readFile() {
    Reader reader(file);
    const auto text = Files::readPath(std::exchange(file, ""));
    try {
        if (!text) throw std::runtime_error("it cannot be read");
        read(reader, reader.parse(*text));
    } catch (const std::exception& error) {
        reader.warn(error.what());
        if (objects.roots_.empty()) SceneReader(objects, reader).read(Json::object());  // callers expect one object
        complete = true;
    }
}

void Template::read(Reader& reader, const Json& from) {
    const auto object = from.find("object");
    if (object == from.end()) throw std::runtime_error("a template needs an \"object\"");
    SceneReader(objects, reader).read(*object);
    if (objects.roots_.empty()) throw std::runtime_error("a template needs an \"object\"");
    complete = true;
}

}
