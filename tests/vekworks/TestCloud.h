/*
 * Keeps the cloud's data in memory and is the current store from its construction to its
 * destruction, so only one should live at a time. Synchronising and loading take a frame, saving
 * takes none; synchronising and saving leave a mark in calls, loading does not.
 */
#pragma once
#include <map>
#include <set>
#include <stdexcept>

#include "engine/frame/Routine.h"
#include "vekworks/cloud/CloudStore.h"

namespace Vek {

/// Data shared by all devices, and a record of the calls.
class TestCloud : public CloudStore {
public:
    TestCloud() { current = this; }
    ~TestCloud() override { current = nullptr; }

    Engine::Routine synchronize() override {
        // Recorded before the check, so a refused attempt shows in calls too.
        calls += "synchronize ";
        if (isBusy) throw std::runtime_error("busy");
        isBusy = true;
        co_await Engine::nextFrame();
        isBusy = false;
    }
    bool IsSynchronizing() const override { return isBusy; }
    Engine::Task<std::string> loadString(std::string key) override {
        co_await Engine::nextFrame();
        if (fails == key) throw std::runtime_error("gone");
        // A key that was never written gives an empty text.
        co_return texts[key];
    }
    Engine::Routine saveString(std::string key, std::string data) override {
        calls += key + " ";
        texts[key] = data;
        co_return;
    }
    Engine::Task<bool> loadBool(std::string key) override {
        co_await Engine::nextFrame();
        co_return switches.contains(key);
    }
    Engine::Routine saveBool(std::string key, bool data) override {
        calls += key + " ";
        if (data)
            switches.insert(key);
        else
            switches.erase(key);
        co_return;
    }

    std::map<std::string, std::string> texts;
    std::set<std::string> switches;
    std::string calls, fails;
    bool isBusy = false;
};

}
