#pragma once

// Everything in the content folder has an address: its path there without the extension ("pictures/tram" is
// content/pictures/tram.png). The catalogue is made once at start, and only what is in it can be loaded.
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Class.h"

namespace Engine {

/// Shared content: everyone who refers to it gets the same object, which can be changed while the game runs. A
/// subclass is either read from JSON, {"class": "Weather", "rain": 0.5}, or made from another kind of file.
class Asset : public Object {
public:
    static constexpr const char* className = "Asset";
    static constexpr bool isAsset = true;

    const std::string& address() const { return address_; }  // "" if made at run time
    std::string name() const;                                // the last part of the address

    // Any of these may throw std::runtime_error: then the asset fails to load.
    /// For classes read from JSON: fills the fields. Override it to read in another way.
    virtual void read(Reader& reader, const Json& from);
    /// For classes made from other kinds of files. decode() runs on a worker thread and may touch nothing but the
    /// new asset; finish() runs on the main thread.
    virtual void decode(const std::string& /*file*/) {}
    virtual void finish() {}
    /// Replaces both when the caller needs the asset now. Expensive parts can wait until they are used.
    virtual void loadAtOnce(const std::string& file) {
        decode(file);
        finish();
    }
    /// What a reference to this class means by the asset's address: the asset itself or, for example, the object of a
    /// template. Null if it has nothing of that class; throws std::runtime_error if that doesn't exist yet.
    virtual Object* meantBy(const Class& target) { return target.cast(this) ? this : nullptr; }
    /// True if something still needs it, so it must stay loaded.
    virtual bool isUsed() const { return isReferredTo(); }

private:
    friend class AssetStore;
    std::string address_;
};

/// The handle of a load: it can be polled, awaited, and released once the result is no longer needed.
class AssetLoad {
public:
    enum class Status { None, Loading, Succeeded, Failed };

    struct State;
    explicit AssetLoad(std::shared_ptr<State> state = nullptr) : state(std::move(state)) {}

    bool isValid() const { return state != nullptr; }
    bool isDone() const { return status() != Status::Loading; }  // true for an empty handle too
    Status status() const;
    float progress() const;
    Asset* result() const;
    template <class T>
    T* result() const {
        return dynamic_cast<T*>(result());
    }
    void release();

private:
    std::shared_ptr<State> state;
};

namespace Assets {

/// Registers the class for files with these extensions, for example add<Picture>({".png", ".jpg"}).
template <class T>
void addKind(std::initializer_list<const char*> endings);
void addKind(const Class& type, std::initializer_list<const char*> endings);

const std::string& folder();  // the content folder
bool contains(std::string_view address);
std::string fileOf(std::string_view address);                      // "" if there is none
std::vector<std::string> addressesBelow(std::string_view folder);  // "" for all

/// Loads at once; null, with a warning, if the address is missing, broken or of another class.
template <class T>
T* load(std::string_view address);
Asset* load(std::string_view address, const Class& type);
Asset* load(std::string_view address);  // of any class
AssetLoad loadAsync(std::string_view address);

template <class T>
std::vector<T*> loaded();
std::vector<Asset*> allLoaded();

/// An independent copy that refers to the same objects. The caller destroys it.
template <class T>
T* copyOf(const T& original);
Asset* copy(const Asset& original);

/// Unloads every asset that no handle or reference points to.
void unloadUnused();

}

// ---- Templates

template <class T>
void Assets::addKind(std::initializer_list<const char*> endings) {
    Classes::all().add<T>();
    addKind(classOf<T>(), endings);
}

template <class T>
T* Assets::load(std::string_view address) {
    return dynamic_cast<T*>(load(address, classOf<T>()));
}

template <class T>
std::vector<T*> Assets::loaded() {
    std::vector<T*> found;
    for (Asset* asset : allLoaded())
        if (T* one = dynamic_cast<T*>(asset)) found.push_back(one);
    return found;
}

template <class T>
T* Assets::copyOf(const T& original) {
    return static_cast<T*>(copy(original));
}

}
