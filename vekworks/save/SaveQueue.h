#pragma once
#include <deque>
#include <memory>
#include <optional>
#include <vector>

#include "vekworks/save/SaveOperation.h"

namespace Vek {

/// The saves in progress. They are written one after another.
class SaveQueue {
public:
    /// Reserves the id of a save that was requested.
    void Expect(int saveID) { saveIDs.push_back(saveID); }
    const std::vector<int>& SaveIDs() const { return saveIDs; }

    void Add(std::unique_ptr<SaveOperation> operation);
    /// Continues writing. With `waits` it blocks until the queue is empty.
    void Proceed(bool waits);
    /// Removes and returns the first save if it is the one that was written.
    std::optional<SaveFile> Finish(const SaveFile& written);

private:
    std::deque<std::unique_ptr<SaveOperation>> operations;
    std::vector<int> saveIDs;
};

}
