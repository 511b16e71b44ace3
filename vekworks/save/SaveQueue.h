#pragma once
#include <deque>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "vekworks/save/SaveOperation.h"

namespace Vek {

/// A save that was asked for.
struct SaveRequest {
    int saveID, profileID;
    bool overwriteLabel;
    std::string newLabel;
    bool hasNews = true;  // see SaveFile
};

/// The saves in progress. They are written one after another.
class SaveQueue {
public:
    std::deque<SaveRequest> asked;  // they wait while a scene changes
    std::set<int> SaveIDs() const;

    void Add(std::unique_ptr<SaveOperation> operation);
    /// Continues writing. With `waits` it blocks until the queue is empty.
    void Proceed(bool waits);
    /// Removes and returns the first save if it is the one that was written.
    std::optional<SaveFile> Finish(const SaveFile& written);

private:
    std::deque<std::unique_ptr<SaveOperation>> operations;
};

}
