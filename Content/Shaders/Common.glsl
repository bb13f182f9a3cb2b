// What every pass of one camera shares. Colours in here are light, not what a screen shows.
layout(std140) uniform Frame
{
    mat4 toClip;
    mat4 toDirection;       // From places of the picture, -1 to 1, to directions of view.
    mat4 toShadow;          // From the world to the shadow map, which repeats from 1 to 1.
    vec4 shadowMiddle;      // Of what the map knows, in its own measure.
    vec4 cameraPosition;    // The fourth number: 1 when the sun casts shadows.
    vec4 toSun;
    vec4 sunColor;
    vec4 zenith;
    vec4 horizon;
    vec4 fromAbove;         // Light of the sky on things, and of the ground.
    vec4 fromBelow;
    vec4 fogColor;          // As it is shown.
    vec4 fog;               // Start, 1 / length, nothing, number of point lights.
    vec4 quality;           // Texels by which the edges of shadows are smeared, bones for each vertex.
    vec4 lightPositions[8]; // The fourth number: 1 / range.
    vec4 lightColors[8];
};

vec3 ToLight(vec3 color) { return color * color; }

// Bright light rolls off gently instead of being cut.
vec3 ToScreen(vec3 light)
{
    vec3 rising = light * (1.1 + light * 2.2);
    return sqrt(rising / (1.0 + rising));
}

float Squared(float x) { return x * x; }

// Of a direction of length 1.
vec3 SkyLight(vec3 direction)
{
    float sunwards = max(dot(direction, toSun.xyz), 0.0);
    float glow = Squared(Squared(Squared(sunwards)));
    float low = Squared(Squared(1.0 - clamp(direction.y, 0.0, 1.0)));
    return mix(zenith.rgb, horizon.rgb, low) + sunColor.rgb * glow * 0.1 * (1.0 - Squared(low));
}

// 0 where the fog begins, 1 where nothing else is left; by the distance along the view.
float FogDepth(float distance) { return (distance - fog.x) * fog.y; }

// How much of a thing is lost in the fog.
float FogShare(float depth)
{
    float share = clamp(depth, 0.0, 1.0);
    return share * (2.0 - share);
}

// So many of the weights, which then make up the whole.
vec4 Heaviest(vec4 weights, float count)
{
    vec4 apart = weights + vec4(3e-5, 2e-5, 1e-5, 0); // Equal ones get an order too.
    vec4 heavier = step(apart, apart.yzwx) + step(apart, apart.zwxy) + step(apart, apart.wxyz);
    vec4 kept = weights * step(heavier, vec4(count - 0.5));
    return kept / max(dot(kept, vec4(1)), 1e-6);
}

// Rows of the matrix from the mesh to the world, for a point that follows up to four bones.
vec4[3] BentPose(samplerBuffer bonePoses, int firstBone, uvec4 bones, vec4 weights)
{
    vec4 rows[3] = vec4[3](vec4(0), vec4(0), vec4(0));
    if (quality.y < 4.0)
        weights = Heaviest(weights, quality.y);
    for (int i = 0; i < 4; i++) {
        int bone = (firstBone + int(bones[i])) * 3;
        for (int row = 0; row < 3; row++)
            rows[row] += texelFetch(bonePoses, bone + row) * weights[i];
    }
    return rows;
}

#ifdef VERTEX
// The corners of a triangle that covers the whole picture, 0 to 1 away.
vec4 WholePicture(float depth)
{
    return vec4(gl_VertexID == 2 ? 3 : -1, gl_VertexID == 1 ? 3 : -1, depth * 2.0 - 1.0, 1);
}
#endif
