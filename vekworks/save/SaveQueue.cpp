/*
 * Writes saves strictly in order: just the front operation is begun, and the next one waits until
 * Finish has removed it.
 */
#include "vekworks/save/SaveQueue.h"

namespace Vek {

std::set<int> SaveQueue::SaveIDs() const {
    std::set<int> ids;
    for (const SaveRequest& one : asked) ids.insert(one.saveID);
    for (const auto& one : operations) ids.insert(one->RequestedSave().saveID);
    return ids;
}

void SaveQueue::Add(std::unique_ptr<SaveOperation> operation) {
    operations.push_back(std::move(operation));
    Proceed(false);
}

void SaveQueue::Proceed(bool waits) {
    while (!operations.empty()) {
        SaveOperation& operation = *operations.front();
        // This holds with `waits` too: a handler that reports later ends the loop here.
        if (operation.IsSent()) return;  // waiting for the result
        if (!operation.HasBegun()) operation.BeginOperation();
        if (!waits && operation.IsWorking()) return;
        // The report may destroy `operation` through Finish, so the loop looks up the front anew.
        operation.SendSaveToFile();
    }
}

std::optional<SaveFile> SaveQueue::Finish(const SaveFile& written) {
    if (operations.empty() || !operations.front()->Matches(written)) return std::nullopt;
    // Copied before pop_front destroys the operation.
    SaveFile file = operations.front()->RequestedSave();
    operations.pop_front();
    return file;
}

}
