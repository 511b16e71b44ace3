/*
 * Mixes the sprites and numbers of several clips and writes the result into the components of an
 * object and its children. bind() looks up what a clip changes once and keeps indices into
 * `pictures` and `numbers`, where clips that change the same thing share an entry. For each layer,
 * add() gathers the clips in a number's `layer` and endLayer() merges that into its `whole`.
 * show() writes the wholes and clears them for the next pose.
 */
#include "engine/motion/AnimationPose.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/frame/Time.h"

namespace Engine {

using Time::tolerance;

// ---- What clips change

namespace {

const SceneObject* partOf(const SceneObject& object, const std::string& path) {
    return path.empty() ? &object : object.find(path);
}

/// The index of the first one that fits, or of a new one.
template <class Entry, class Fits>
int indexOf(std::vector<Entry>& list, const Fits& fits, Entry otherwise) {
    const auto found = std::ranges::find_if(list, fits);
    // If nothing fits, this is the old size, which is the place of the entry added next. Entries
    // are only appended until forget(), so indices stay valid.
    const auto index = int(found - list.begin());
    if (found == list.end()) list.push_back(std::move(otherwise));
    return index;
}

}

int AnimationPose::pictureFor(const SceneObject& object, const AnimationClip::Sprites& sprites) {
    const SceneObject* part = partOf(object, sprites.object);
    if (!part) return -1;
    for (const auto& component : part->components()) {
        const Class& type = component->type();
        const Field* field = type.fields ? type.fields().find("sprite") : nullptr;
        // The first component whose field "sprite" is a Ref<Sprite> is taken; others with a field
        // of that name are passed over.
        if (!field || field->type() != typeOf<Ref<Sprite>>()) continue;
        auto* const shown = static_cast<Ref<Sprite>*>(field->in(type.cast(component.get())));
        return indexOf(pictures,
                       [&](const Picture& one) { return one.component == component.get() && one.shown == shown; },
                       {component.get(), shown});
    }
    return -1;
}

int AnimationPose::numberFor(const SceneObject& object, const AnimationClip::Change& change) {
    const std::string_view property = change.property;
    // "Transform.rotation.z" is cut at the first dot into the class "Transform" and the value
    // "rotation.z". Without a dot the result is -1.
    const size_t dot = std::min(property.find('.'), property.size());
    const Class* type = Classes::all().find(property.substr(0, dot));
    const SceneObject* part = partOf(object, change.object);
    if (!part || !type || dot == property.size()) return -1;
    const auto& components = part->components();
    const auto found = std::ranges::find_if(components, [&](const auto& one) { return type->cast(one.get()); });
    if (found == components.end()) return -1;

    const std::string_view name = property.substr(dot + 1);
    Number number{found->get(), Classes::all().value(**found, name)};
    const Classes::Value& value = number.value;
    if (!value.self) return -1;
    const bool isPlace = found->get() == &part->transform();
    number.isAngle = isPlace && name.starts_with("rotation.");
    // Only the animated object's own transform can give root motion. The rotation of a child is an
    // angle, but is always placed.
    number.isRoot = part == &object && (number.isAngle || (isPlace && name.starts_with("position.")));
    number.first = number.present();
    // Two clips have to reach the same entry for their values to blend. A whole value and one part
    // of it are different entries, which show() writes one after the other.
    const auto isSame = [&](const Number& other) {
        return other.component == number.component && other.value.self == value.self &&
               other.value.accessor.set == value.accessor.set && other.value.part == value.part &&
               other.value.parts == value.parts;
    };
    return indexOf(numbers, isSame, number);
}

const AnimationPose::Binding& AnimationPose::bind(SceneObject& object, AnimationClip& clip) {
    // The sizes are compared because the clip's lists are later walked with the same index as the
    // binding's. If they have changed, the clip is bound anew. The reference returned holds only
    // until the next binding is added.
    for (const Binding& binding : bindings)
        if (binding.clip == &clip && binding.object == &object && binding.pictures.size() == clip.sprites.size() &&
            binding.numbers.size() == clip.curves.size())
            return binding;
    Binding binding{&clip, &object, {}, {}};
    const auto warnIfMissing = [&](int index, const std::string& below, const std::string& what) {
        // The -1 stays in the binding to keep it in step with the clip's list. As bindings are
        // kept, the warning comes once and not with every pose.
        if (index < 0)
            Log::warning(clip.address() + ": \"" + object.path() + (below.empty() ? "" : "/" + below) +
                         "\" has no " + what);
    };
    for (const auto& sprites : clip.sprites) {
        binding.pictures.push_back(pictureFor(object, sprites));
        warnIfMissing(binding.pictures.back(), sprites.object, "sprite");
    }
    for (const auto& change : clip.curves) {
        binding.numbers.push_back(numberFor(object, change));
        warnIfMissing(binding.numbers.back(), change.object, change.property);
    }
    return bindings.emplace_back(std::move(binding));
}

// All three go together, since the bindings hold indices into the other two.
void AnimationPose::forget() {
    pictures.clear();
    numbers.clear();
    bindings.clear();
}

// ---- Blending

/// Of angles, the other one turns to the side from which it is nearer.
void AnimationPose::Blend::add(const Blend& other, bool isAngle) {
    weight += other.weight;
    // Avoids dividing by zero when nothing has any weight yet.
    if (weight <= 0) return;
    // A running mean: 10 with weight 0.25, joined by 30 with weight 0.75, gives a share of 0.75
    // and the value 25.
    const float share = other.weight / weight;
    // From 350 to 10, turns is 1, so the target is 370 and halfway is 360 instead of 180. The
    // first one added has a share of 1 and keeps its authored value, even 400.
    const float turns = isAngle && share < 1 ? std::round((value - other.value) / 360) : 0;
    value = lerp(value, other.value + 360 * turns, share);
    way = lerp(way, other.way, share);
}

float AnimationPose::Number::present() const {
    float parts[4];
    value.accessor.get(value.self, parts);
    return parts[value.part];
}

/// How far a clip covers what was there before, if no other one changes it. What fades out leaves it as it is.
float AnimationPose::Number::fadeIn(float weight) {
    // The starting value is read again whenever clips take hold of the number anew. `covered`
    // can't fall here: if the weight drops from 1 to 0.3, the result is still 1, and the number
    // doesn't slide back to its first value. show() resets it once no clip changes the number.
    if (covered == 0) first = present();
    return covered = std::max(covered, weight);
}

void AnimationPose::add(SceneObject& object, const Moment& moment, float weight, float cover) {
    // When starting from the present, a weight of 0 must still get through, as it puts the numbers
    // back to their first values.
    if (!moment.clip || (weight <= 0 && !startsFromPresent)) return;
    const AnimationClip& clip = *moment.clip;
    const Binding& binding = bind(object, *moment.clip);
    const auto isMeant = [&](int index, const auto& list) {
        if (index < 0 || !moment.part) return index >= 0;
        const Component* component = list[size_t(index)].component;
        // The component may be gone since it was bound; then nothing is meant.
        return component && component->object().isPartOf(*moment.part);
    };
    const float length = clip.seconds();
    const auto secondsAt = [&](double time) {
        // A looping time of just under 1 within the tolerance counts as the start of the next
        // round; the subtraction is then slightly negative, hence the max. Without looping, the
        // clip holds its ends.
        const double part =
            moment.loops ? std::max(0.0, time - std::floor(time + tolerance)) : std::clamp(time, 0.0, 1.0);
        return float(part) * length;
    };
    const float now = secondsAt(moment.time), before = secondsAt(moment.before);

    // A clip that has ended keeps its last sprite. At the very end, another one would begin.
    const float spriteTime = moment.loops ? now : std::min(now, length - 0.001f);
    // At exactly half and half both clips pass, and the one added later wins.
    const size_t seen = weight * cover >= 0.5f ? clip.sprites.size() : 0;  // sprites can't blend
    for (size_t i = 0; i < seen; ++i) {
        const AnimationClip::Sprites& sprites = clip.sprites[i];
        if (isMeant(binding.pictures[i], pictures) && !sprites.frames.empty())
            pictures[size_t(binding.pictures[i])].next = sprites.frames[size_t(sprites.frameAt(spriteTime))];
    }

    // How often the clip has started over since it was last shown.
    const double rounds =
        moment.loops ? std::floor(moment.time + tolerance) - std::floor(moment.before + tolerance) : 0;
    for (size_t i = 0; i < clip.curves.size(); ++i) {
        if (!isMeant(binding.numbers[i], numbers)) continue;
        const Curve& keys = clip.curves[i].keys;
        Number& number = numbers[size_t(binding.numbers[i])];
        Blend blend{keys.at(now), 0, weight};
        if (number.isRoot)
            blend.way = blend.value - keys.at(before) + float(rounds) * (keys.at(length) - keys.at(0));
        if (!number.layer) number.layer.emplace();
        number.layer->add(blend, number.isAngle);
    }
}

void AnimationPose::endLayer(float cover) {
    for (Number& number : numbers) {
        std::optional<Blend> layer = std::exchange(number.layer, std::nullopt);
        if (!layer) continue;
        float share = std::min(1.0f, layer->weight);
        // `cover` counts only over something: a value from an earlier layer, or the first value
        // when starting from the present. Otherwise the layer's own weight decides. If the layers
        // before gave 10 and this one gives 20 with a cover of 0.5, the result is 15.
        share = number.whole || startsFromPresent ? cover * share : number.fadeIn(share);
        // The first value comes with a `way` of 0, so root motion fades in along with the clip.
        if (!number.whole) number.whole = share < 1 ? Blend{number.first} : *layer;
        number.whole->weight = 1 - share;
        layer->weight = share;
        number.whole->add(*layer, number.isAngle);
    }
}

void AnimationPose::show(SceneObject& object, bool rootMotion) {
    // `shown` points into the component, so it may be used only while that exists. A picture no
    // clip has set keeps its sprite.
    for (Picture& picture : pictures)
        if (Sprite* next = std::exchange(picture.next, nullptr); next && picture.component) *picture.shown = next;

    Vector3 way(0), turn(0);
    for (Number& number : numbers) {
        const std::optional<Blend> whole = std::exchange(number.whole, std::nullopt);
        // Lets fadeIn() read the first value afresh next time.
        if (!whole) number.covered = 0;
        if (!whole || !number.component) continue;
        const Classes::Value& value = number.value;
        if (rootMotion && number.isRoot) {
            (number.isAngle ? turn : way)[value.part] = whole->way;
            continue;
        }
        float parts[4];
        // The whole value is read first, so that a clip that changes only "position.x" leaves y
        // and z as they are.
        value.accessor.get(value.self, parts);
        std::fill_n(parts + value.part, value.parts, whole->value);
        value.accessor.set(value.self, parts);
    }
    Transform& place = object.transform();
    // The way is along the object's own axes, as they were before this step's turn, so the
    // position has to change before the rotation.
    if (way != Vector3(0)) place.setLocalPosition(place.localPosition() + place.localRotation() * way);
    if (turn != Vector3(0)) place.setLocalRotation(place.localRotation() * rotationOf(turn));
}

}
