#include "screen"
