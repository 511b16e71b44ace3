#pragma once
#include <deque>
#include <memory>
#include <optional>
#include <vector>

#include "vekworks/save/SaveOperation.h"

namespace Vek {

/// The saves that are on their way, one after another.
class SaveQueue {
public:
    /// One has been asked for, and nobody else may take its number.
    void Expect(int saveID) { saveIDs.push_back(saveID); }
    const std::vector<int>& SaveIDs() const { return saveIDs; }

    void Add(std::unique_ptr<SaveOperation> operation);
    /// As far as that can be done without waiting, or until nothing is left.
    void Proceed(bool waits);
    /// The first, if it is the one that has been written. It leaves the queue.
    std::optional<SaveFile> Finish(const SaveFile& written);

private:
    std::deque<std::unique_ptr<SaveOperation>> operations;
    std::vector<int> saveIDs;
};

}
