// Random patterns that repeat without a seam: large soft shapes, finer ones, a net of foam, fine grain.
#ifndef NOISE
#define NOISE
uniform sampler2D noise;
#endif
