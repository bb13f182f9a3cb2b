#if defined(USE_TEXTURE) || defined(USE_BUMPMAP)
#define NEEDS_UV
#endif

// Drawing by software pays for every step of every pixel, so plain surfaces are lit at their corners: once in the sun
// and once in the shade. The pixel only chooses between the two.
#if !defined(LIGHTING_UNLIT) && !defined(LIGHTING_VERTEXLIT)
#ifdef SHADOWS
#define TAKES_SHADOWS
#endif
#if defined(LIGHTING_BLINNPHONG) || defined(USE_BUMPMAP) || defined(USE_SKYBOX) || defined(USE_REFLECTIONS) || defined(POINT_LIGHTS)
#define LIT_BY_PIXEL
#endif
#endif

uniform vec4 baseColor;
uniform vec4 emission; // Light of its own; the fourth number: gloss.
uniform vec4 settings; // Least opacity that counts, metres that one copy of the texture covers or 0, mirroring.
uniform vec2 textureOffset;
uniform vec2 shares; // Of the mesh's own colours and of the fog, 0 or 1. A program for each would take more memory.

#ifdef VERTEX
#define PASSED out
#else
#define PASSED in
#endif

PASSED vec4 vertexColor; // As it is shown in the sun, unless it is lit by pixel.
PASSED float fogDepth;
#ifdef TAKES_SHADOWS
PASSED vec3 shadowPlace;
#endif
#ifdef LIT_BY_PIXEL
PASSED vec3 worldPosition;
PASSED vec3 worldNormal;
#else
PASSED vec3 shadedColor;
#endif
#ifdef NEEDS_UV
PASSED vec2 textureUv;
#endif
#ifdef USE_BUMPMAP
PASSED vec4 worldTangent;
#endif

vec3 SkyOn(vec3 normal) { return mix(fromBelow.rgb, fromAbove.rgb, normal.y * 0.5 + 0.5); }

float SunOn(vec3 normal)
{
    float facing = max(dot(normal, toSun.xyz), 0.0);
#ifdef LIGHTING_ORENNAYAR
    // Rough things stay bright towards their edges.
    return facing * (1.1 - 0.3 * facing);
#else
    return facing;
#endif
}

#ifdef VERTEX

layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 tangent;
layout(location = 5) in uvec4 bones;
layout(location = 6) in vec4 weights;

uniform vec4 place[4]; // Rows of the matrix from the mesh to the world, and the tint.
uniform samplerBuffer bonePoses;
uniform int firstBone;

void main()
{
#ifdef SKINNED
    vec4 rows[3] = BentPose(bonePoses, firstBone, bones, weights);
#else
    vec4 rows[3] = vec4[3](place[0], place[1], place[2]);
#endif
    vec4 point = vec4(position, 1);
    vec3 inWorld = vec3(dot(rows[0], point), dot(rows[1], point), dot(rows[2], point));

    // Dividing by the squared lengths of the axes turns normals of stretched things the right way.
    vec3 axisX = vec3(rows[0].x, rows[1].x, rows[2].x);
    vec3 axisY = vec3(rows[0].y, rows[1].y, rows[2].y);
    vec3 axisZ = vec3(rows[0].z, rows[1].z, rows[2].z);
    vec3 squaredScale = vec3(dot(axisX, axisX), dot(axisY, axisY), dot(axisZ, axisZ));
    vec3 scaled = normal / squaredScale;
    vec3 facing = normalize(axisX * scaled.x + axisY * scaled.y + axisZ * scaled.z);

    gl_Position = toClip * vec4(inWorld, 1);
    fogDepth = FogDepth(gl_Position.w) * shares.y;
#ifdef TAKES_SHADOWS
    // A little off the surface, so that a thin thing does not shade itself; off the map where there are no shadows.
    shadowPlace = cameraPosition.w > 0.0 ? (toShadow * vec4(inWorld + facing * 0.03, 1)).xyz : shadowMiddle.xyz + 1.0;
#endif

#ifdef NEEDS_UV
    textureUv = vec2(uv.x, 1.0 - uv.y);
    if (settings.y > 0.0) {
        // Laid on from the nearest of the thing's own six sides.
        vec3 size = position * sqrt(squaredScale) / settings.y;
        vec3 side = abs(normal);
        textureUv = side.x > side.y && side.x > side.z ? vec2(size.z, -size.y) : side.y > side.z ? size.xz : vec2(size.x, -size.y);
    }
    textureUv += vec2(textureOffset.x, -textureOffset.y);
#endif
#ifdef USE_BUMPMAP
    worldTangent = vec4(normalize(axisX * tangent.x + axisY * tangent.y + axisZ * tangent.z), tangent.w);
#endif
    vertexColor = baseColor * place[3] * mix(vec4(1), color, shares.x);
#if defined(LIT_BY_PIXEL)
    worldPosition = inWorld;
    worldNormal = facing;
#elif defined(LIGHTING_UNLIT)
    // Shown as it is: pictures and signs keep their colours.
    shadedColor = vertexColor.rgb;
#else
    vec3 albedo = ToLight(vertexColor.rgb);
    vec3 inShade = albedo * SkyOn(facing) + ToLight(emission.rgb);
    shadedColor = ToScreen(inShade);
    vertexColor.rgb = ToScreen(inShade + albedo * sunColor.rgb * SunOn(facing));
#endif
}

#else

uniform sampler2D mainTexture;
uniform sampler2D normalTexture;
uniform sampler2D mirrorTexture; // What stands around, as a mirror ball shows it.
uniform sampler2DShadow shadowMap;

out vec4 result;

// How much of the sun comes through, 0 to 1.
float SunShare()
{
#ifdef TAKES_SHADOWS
    // Half a map aside, 100 m deep.
    vec3 fromMiddle = abs(shadowPlace - shadowMiddle.xyz) * vec3(2, 2, 6);
    float known = clamp((0.96 - max(max(fromMiddle.x, fromMiddle.y), fromMiddle.z)) / 0.15, 0.0, 1.0);
    // Four smooth readings half a texel aside make one soft edge.
    vec3 aside = vec3(quality.x, -quality.x, 0) / vec2(textureSize(shadowMap, 0)).x;
    float share = texture(shadowMap, shadowPlace + aside.xxz) + texture(shadowMap, shadowPlace + aside.xyz)
        + texture(shadowMap, shadowPlace + aside.yxz) + texture(shadowMap, shadowPlace + aside.yyz);
    return mix(1.0, share * 0.25, known);
#else
    return 1.0;
#endif
}

#ifdef LIT_BY_PIXEL
vec3 Lit(vec3 albedo)
{
    vec3 toCamera = normalize(cameraPosition.xyz - worldPosition);
    vec3 normal = normalize(worldNormal);
#ifdef USE_BUMPMAP
    vec3 bump = texture(normalTexture, textureUv).xyz * 2.0 - 1.0;
    vec3 across = cross(normal, worldTangent.xyz) * worldTangent.w;
    normal = normalize(worldTangent.xyz * bump.x + across * bump.y + normal * bump.z);
#endif
    vec3 sun = sunColor.rgb * (SunShare() * SunOn(normal));
    vec3 light = albedo * (sun + SkyOn(normal));
#ifdef POINT_LIGHTS
    int lightCount = int(fog.w);
    for (int i = 0; i < lightCount; i++) {
        vec3 toLight = lightPositions[i].xyz - worldPosition;
        float away = length(toLight);
        float part = Squared(away * lightPositions[i].w);
        float reach = Squared(clamp(1.0 - part, 0.0, 1.0)) / (1.0 + part * 8.0);
        float turned = clamp(dot(normal, toLight) / away * 0.8 + 0.2, 0.0, 1.0);
        light += albedo * lightColors[i].rgb * (turned * reach);
    }
#endif
#ifdef LIGHTING_BLINNPHONG
    float gloss = emission.w;
    float shine = max(dot(normal, normalize(toSun.xyz + toCamera)), 0.0);
    light += sun * pow(shine, exp2(2.0 + gloss * 8.0)) * gloss;
#endif
#if defined(USE_SKYBOX) || defined(USE_REFLECTIONS)
    vec3 mirrored = reflect(-toCamera, normal);
    float edgeOn = Squared(Squared(1.0 - max(dot(normal, toCamera), 0.0)));
#ifdef USE_SKYBOX
    vec3 seen = mix(fromBelow.rgb, SkyLight(mirrored), smoothstep(-0.3, 0.3, mirrored.y));
#else
    vec3 seen = ToLight(texture(mirrorTexture, mirrored.xy * 0.5 + 0.5).rgb);
#endif
    light = mix(light, seen, settings.z * (0.15 + 0.85 * edgeOn));
#endif
    return ToScreen(light + ToLight(emission.rgb));
}
#endif

void main()
{
#ifdef LIT_BY_PIXEL
    vec4 color = vec4(Lit(ToLight(vertexColor.rgb)), vertexColor.a);
#else
    vec4 color = vec4(mix(shadedColor, vertexColor.rgb, SunShare()), vertexColor.a);
#endif
#ifdef USE_TEXTURE
    color *= texture(mainTexture, textureUv);
#endif
#ifdef _ALPHATEST_ON
    if (color.a < settings.x)
        discard;
    color.a = 1.0;
#endif
#ifdef LIGHTING_UNLIT
    color.rgb += emission.rgb;
#endif
    color.rgb = mix(color.rgb, fogColor.rgb, FogShare(fogDepth));
#ifdef _ALPHAPREMULTIPLY_ON
    color.rgb *= color.a;
#endif
    result = color;
}

#endif
