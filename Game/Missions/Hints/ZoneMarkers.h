#pragma once

// The lit markers at the places of a job: where a truck loads and unloads, and what is to be pulled down.
enum class Zone { None, Site, Shredder, Warehouse };

// That one alone.
void LightOnly(Zone zone);
