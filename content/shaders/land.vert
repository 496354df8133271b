#include "placed"
