/*
 * The DEVELOPMENT macro decides at compile time how the flag starts.
 */
#include "game/common/DevelopmentBuild.h"

#ifdef DEVELOPMENT
bool isDevelopmentBuild = true;
#else
bool isDevelopmentBuild = false;
#endif
