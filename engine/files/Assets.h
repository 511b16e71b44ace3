#pragma once

// Everything under the content folder, by address: a file's path below it without its ending ("pictures/tram" is
// content/pictures/tram.png). The catalogue is made once at start; only its keys are ever loaded.
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Class.h"

namespace Engine {

/// Shared content: one object for all who refer to it, writable while the game runs. A class of its own made from JSON,
/// {"class": "Weather", "rain": 0.5}, or one made from another kind of file.
class Asset : public Object {
public:
    static constexpr const char* className = "Asset";
    static constexpr bool isAsset = true;

    const std::string& address() const { return address_; }  // "" for one made at run time
    std::string name() const;                                // the address's last part

    // Any of these may throw std::runtime_error: the asset then fails.
    /// For classes made from JSON: fills the fields, unless a class reads itself.
    virtual void read(Reader& reader, const Json& from);
    /// For classes that stand for a file of another kind. Decoding runs on a worker thread and touches nothing but
    /// the new asset; finishing runs on the main thread.
    virtual void decode(const std::string& /*file*/) {}
    virtual void finish() {}
    /// In place of both, for somebody who goes on at once. What is large can wait until it is needed.
    virtual void loadAtOnce(const std::string& file) {
        decode(file);
        finish();
    }
    /// Others rely on it, so it stays loaded.
    virtual bool isUsed() const { return isReferredTo(); }

private:
    friend class AssetStore;
    std::string address_;
};

/// A loading that can be asked, awaited, and released once its result is no longer needed.
class AssetLoad {
public:
    enum class Status { None, Loading, Succeeded, Failed };

    struct State;
    explicit AssetLoad(std::shared_ptr<State> state = nullptr) : state(std::move(state)) {}

    bool isValid() const { return state != nullptr; }
    bool isDone() const { return status() != Status::Loading; }  // true for a handle of none, which can be awaited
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

/// Tells which class stands for files of these endings, for example add<Picture>({".png", ".jpg"}).
template <class T>
void addKind(std::initializer_list<const char*> endings);
void addKind(const Class& type, std::initializer_list<const char*> endings);

const std::string& folder();  // of the content
bool contains(std::string_view address);
std::string fileOf(std::string_view address);                      // "" if there is none
std::vector<std::string> addressesBelow(std::string_view folder);  // "" for all

/// At once; none, with a warning, for an address that is missing, broken or of another class.
template <class T>
T* load(std::string_view address);
Asset* load(std::string_view address, const Class& type);
Asset* load(std::string_view address);  // of any class
AssetLoad loadAsync(std::string_view address);

template <class T>
std::vector<T*> loaded();
std::vector<Asset*> allLoaded();

/// An independent copy whose fields point at the same others. The caller destroys it.
template <class T>
T* copyOf(const T& original);
Asset* copy(const Asset& original);

/// Forgets every asset that no handle holds and no reference points to.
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
