#pragma once

// What may be set from afar about the crowd.
struct RemoteParametersController {
    static int& PedestriansDensity(); // People that each of their spawners keeps on the streets.
};
