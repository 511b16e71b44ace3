#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <set>

#include "game/Classes.h"
#include "vekworks/Classes.h"
#include "vekworks/play/ActionsPage.h"

namespace {

std::multiset<std::string> linesOf(std::istream&& text) {
    std::multiset<std::string> lines;
    for (std::string line; std::getline(text, line);) lines.insert(line);
    return lines;
}

}

/// The order doesn't matter, so merging pages line by line is safe.
TEST(ActionsPage, ListsEveryAction) {
    Vek::registerClasses();
    registerGame();
    const auto right = linesOf(std::istringstream(Vek::actionsPage()));
    const auto present = linesOf(std::ifstream(SOURCE_DIR "/content/actions.md"));
    std::vector<std::string> differing;
    std::ranges::set_symmetric_difference(right, present, std::back_inserter(differing));
    EXPECT_TRUE(differing.empty()) << "content/actions.md is old. Write it anew and commit it:\n\n"
                                      "    ./play --actions > content/actions.md\n\n"
                                      "It differs in: "
                                   << differing.front();
}
