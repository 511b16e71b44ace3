// Tests run in the project's folder, wherever they are started. Its path stands only here, so that everything else
// compiles to the same in each clone.
#include <unistd.h>

#include <cstdlib>

namespace {

[[gnu::constructor(101)]] void goThere() {  // before anything reads a file
    if (chdir(PROJECT) != 0) std::abort();
}

}
