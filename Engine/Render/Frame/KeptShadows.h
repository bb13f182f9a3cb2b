#pragma once

#include "Engine/Render/Frame/DrawList.h"

#include <array>
#include <unordered_map>
#include <vector>

namespace Engine {

struct FrameValues;

// What the graphics card has to do for the shadows of one picture, in this order. A second map holds what the tiles
// were like before something was drawn over them that moves.
struct ShadowPlan {
    // Tiles side by side, in both maps.
    struct Row {
        int x = 0;
        int y = 0;
        int length = 0;
    };
    // The maps repeat without end, and the area around a camera lies on up to four of their copies.
    struct Copy {
        Vector2 start; // In FrameValues::toShadow's measure.
        int left = 0;  // Tiles of the map that this copy has.
        int bottom = 0;
        int right = 0;
        int top = 0;
        std::vector<DrawBatch> still;
        std::vector<DrawBatch> moving;
    };
    std::vector<Row> restored; // From the second map.
    std::vector<Row> outdated; // Cleared, and drawn anew with all that stands still.
    std::vector<Row> saved;    // To the second map, before what moves is drawn.
    std::array<Copy, 4> copies;
};

// Knows which shadows stand still since they were last drawn, so that only new and changed ones are drawn again. The
// map is divided into tiles; each holds its piece of the world until the camera has gone so far that another one takes
// its place.
class KeptShadows {
public:
    static constexpr int TilesPerSide = 32;

    // For one camera. The plans must be carried out in the order in which they were made.
    void Plan(const std::vector<Renderer*>& renderers, const DrawList::Viewer& viewer, const DrawList& seen,
        const FrameValues& values, int mapSize, DrawPoses& poses, ShadowPlan& plan);

private:
    // Both ends included.
    struct TileRange {
        int left = 0;
        int bottom = 0;
        int right = 0;
        int top = 0;
        bool Touches(const TileRange& other) const;
    };
    struct Tile {
        int x = 0;
        int y = 0;
        bool isKept = false;    // All that stands still was drawn.
        bool isSaved = false;   // The second map has it too.
        bool isCovered = false; // And something that moves was drawn over it.
    };
    struct Caster {
        std::uint32_t poseVersion = 0;
        std::uint32_t mesh = 0; // Its number and version.
        std::uint32_t meshVersion = 0;
        int lastChange = 0; // Both in pictures.
        int lastMeeting = 0;
        bool isStill = false;
        float top = 0; // Its height in the world.
        TileRange tiles;
    };
    void FollowCasters(const std::vector<Renderer*>& renderers, LayerMask layers);
    void Follow(const Renderer& renderer, const Mesh& mesh, Caster& caster, bool isNew);
    void FindTiles(const DrawList::Viewer& viewer, const DrawList& seen, ShadowPlan& plan);
    void AddCasters(const DrawList::Viewer& viewer, const DrawList& seen, const FrameValues& values, DrawPoses& poses,
        ShadowPlan& plan);
    // Before something that moves is drawn over it.
    static void Cover(Tile& tile, ShadowPlan& plan);
    Tile& At(int x, int y);
    template<class Change>
    void ChangeTiles(const TileRange& range, Change change);

    Matrix4x4 toGrid; // From the world to the endless row of maps, whose depths these are.
    LayerMask layers;
    int mapSize = 0;
    int picture = 0;
    TileRange window;  // What the map holds now.
    float highest = 0; // Of the casters over it.
    std::vector<Tile> tiles;
    std::vector<const Tile*> outdated;
    std::unordered_map<const Renderer*, Caster> casters;
    std::vector<std::pair<const Renderer*, const Caster*>> nearCasters; // Those over the window.
};

} // namespace Engine
