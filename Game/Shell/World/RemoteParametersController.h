#pragma once

// What may be set from afar about the crowd.
struct RemoteParametersController {
    static inline int PedestriansDensity = 10; // People that each of their spawners keeps on the streets.
};
