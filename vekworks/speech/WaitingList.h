#pragma once
#include <memory>
#include <vector>

namespace Vek {

class ActionConversation;
class ActionList;
class ActiveList;
class Conversation;

/// What waits for a conversation: the list that started it, or another conversation. It continues with the choice, instead
/// of the chosen option's own list, or when the conversation ends.
class WaitingList {
public:
    WaitingList() = default;  // nothing waits
    /// For what the list's action asks for, which can be nothing.
    WaitingList(ActionList& list, const ActionConversation& action);
    explicit WaitingList(Conversation& next);  // for the end

    const std::shared_ptr<ActiveList>& List() const { return list; }
    bool IsForChoice() const { return list && isForChoice; }
    bool IsForEnd() const { return list && !isForChoice; }
    /// Where this option will lead the list, by its index; a record of nothing if nowhere.
    std::shared_ptr<ActiveList> Behind(int option) const;
    void GoOn();  // once

private:
    std::shared_ptr<ActiveList> list;
    bool isForChoice = false;
    std::vector<std::shared_ptr<ActiveList>> behindOptions;
};

}
