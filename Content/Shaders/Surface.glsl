#if defined(USE_TEXTURE) || defined(USE_BUMPMAP)
#define NEEDS_UV
#endif

uniform vec4 baseColor;
uniform vec4 emission; // Light of its own; the fourth number: gloss.
uniform vec4 settings; // Least opacity that counts, metres that one copy of the texture covers or 0, mirroring, shadows.
uniform vec2 textureOffset;

#ifdef VERTEX

layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 tangent;
layout(location = 5) in uvec4 bones;
layout(location = 6) in vec4 weights;
layout(location = 8) in vec4 poseX; // Rows of the matrix from the mesh to the world.
layout(location = 9) in vec4 poseY;
layout(location = 10) in vec4 poseZ;
layout(location = 11) in vec4 tint;

uniform samplerBuffer bonePoses;
uniform int firstBone;

out vec3 worldPosition;
out vec3 worldNormal;
out vec3 shadowPlace;
#ifdef NEEDS_UV
out vec2 textureUv;
#endif
#ifdef USE_BUMPMAP
out vec4 worldTangent;
#endif
out vec4 vertexColor;
#ifdef LIGHTING_VERTEXLIT
out vec3 vertexLight;
#endif

void main()
{
#ifdef SKINNED
    vec4 rows[3] = BentPose(bonePoses, firstBone, bones, weights);
#else
    vec4 rows[3] = vec4[3](poseX, poseY, poseZ);
#endif
    vec4 place = vec4(position, 1);
    worldPosition = vec3(dot(rows[0], place), dot(rows[1], place), dot(rows[2], place));

    // Dividing by the squared lengths of the axes turns normals of stretched things the right way.
    vec3 axisX = vec3(rows[0].x, rows[1].x, rows[2].x);
    vec3 axisY = vec3(rows[0].y, rows[1].y, rows[2].y);
    vec3 axisZ = vec3(rows[0].z, rows[1].z, rows[2].z);
    vec3 squaredScale = vec3(dot(axisX, axisX), dot(axisY, axisY), dot(axisZ, axisZ));
    vec3 scaled = normal / squaredScale;
    worldNormal = normalize(axisX * scaled.x + axisY * scaled.y + axisZ * scaled.z);

    gl_Position = toClip * vec4(worldPosition, 1);
    // A little off the surface, so that a thin thing does not shade itself.
    shadowPlace = (toShadow * vec4(worldPosition + worldNormal * 0.02, 1)).xyz;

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
    vertexColor = baseColor * tint;
#if defined(USE_VC) || defined(USE_COLOR_AND_VC)
    vertexColor *= color;
#endif
#ifdef LIGHTING_VERTEXLIT
    vertexLight = sunColor.rgb * max(dot(worldNormal, toSun.xyz), 0.0) + mix(fromBelow.rgb, fromAbove.rgb, worldNormal.y * 0.5 + 0.5);
#endif
}

#else

in vec3 worldPosition;
in vec3 worldNormal;
in vec3 shadowPlace;
#ifdef NEEDS_UV
in vec2 textureUv;
#endif
#ifdef USE_BUMPMAP
in vec4 worldTangent;
#endif
in vec4 vertexColor;
#ifdef LIGHTING_VERTEXLIT
in vec3 vertexLight;
#endif

uniform sampler2D mainTexture;
uniform sampler2D normalTexture;
uniform sampler2D mirrorTexture; // What stands around, as a mirror ball shows it.
uniform sampler2DShadow shadowMap;

out vec4 result;

// How much of the sun comes through, 0 to 1.
float SunShare()
{
    // Four smooth readings half a texel aside make one soft edge.
    vec3 aside = vec3(fog.z * 0.5, -fog.z * 0.5, 0);
    float share = texture(shadowMap, shadowPlace + aside.xxz) + texture(shadowMap, shadowPlace + aside.xyz)
        + texture(shadowMap, shadowPlace + aside.yxz) + texture(shadowMap, shadowPlace + aside.yyz);
    vec2 fromMiddle = abs(shadowPlace.xy * 2.0 - 1.0);
    float known = clamp((1.0 - max(fromMiddle.x, fromMiddle.y)) / 0.15, 0.0, 1.0) * settings.w * cameraPosition.w;
    return mix(1.0, share * 0.25, known);
}

void main()
{
    vec4 color = vertexColor;
#ifdef USE_TEXTURE
    color *= texture(mainTexture, textureUv);
#endif
#ifdef _ALPHATEST_ON
    if (color.a < settings.x)
        discard;
    color.a = 1.0;
#endif

    vec3 toCamera = cameraPosition.xyz - worldPosition;
    float distance = length(toCamera);
    toCamera /= distance;

#ifdef LIGHTING_UNLIT
    // Shown as it is: pictures and signs keep their colours.
    vec3 shown = color.rgb + emission.rgb;
#else
    vec3 albedo = ToLight(color.rgb);
#ifdef LIGHTING_VERTEXLIT
    vec3 light = albedo * vertexLight;
#else
    vec3 normal = normalize(worldNormal);
#ifdef USE_BUMPMAP
    vec3 bump = texture(normalTexture, textureUv).xyz * 2.0 - 1.0;
    vec3 across = cross(normal, worldTangent.xyz) * worldTangent.w;
    normal = normalize(worldTangent.xyz * bump.x + across * bump.y + normal * bump.z);
#endif
    float facing = max(dot(normal, toSun.xyz), 0.0);
    vec3 sun = sunColor.rgb * SunShare();
    float diffuse = facing;
#ifdef LIGHTING_ORENNAYAR
    // Rough things stay bright towards their edges.
    float viewed = max(dot(normal, toCamera), 0.0);
    float aside = dot(toSun.xyz, toCamera) - facing * viewed;
    diffuse = facing * (0.8 + 0.35 * (aside > 0.0 ? aside / max(max(facing, viewed), 0.001) : aside));
#endif
    vec3 sky = mix(fromBelow.rgb, fromAbove.rgb, normal.y * 0.5 + 0.5);
    vec3 light = albedo * (sun * diffuse + sky);

    int lightCount = int(fog.w);
    for (int i = 0; i < lightCount; i++) {
        vec3 toLight = lightPositions[i].xyz - worldPosition;
        float away = length(toLight);
        float part = Squared(away * lightPositions[i].w);
        float reach = Squared(clamp(1.0 - part, 0.0, 1.0)) / (1.0 + part * 8.0);
        float turned = clamp(dot(normal, toLight) / away * 0.8 + 0.2, 0.0, 1.0);
        light += albedo * lightColors[i].rgb * (turned * reach);
    }
#ifdef LIGHTING_BLINNPHONG
    float gloss = emission.w;
    float shine = max(dot(normal, normalize(toSun.xyz + toCamera)), 0.0);
    light += sun * facing * pow(shine, exp2(2.0 + gloss * 8.0)) * gloss;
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
#endif
    light += ToLight(emission.rgb);
#endif

#ifndef DISABLE_FOG
    float fogShare = FogShare(distance);
#endif
#ifdef LIGHTING_UNLIT
#ifndef DISABLE_FOG
    shown = mix(shown, ToScreen(SkyLight(vec3(-toCamera.x, 0.0, -toCamera.z))), fogShare);
#endif
    result = vec4(shown, color.a);
#else
#ifndef DISABLE_FOG
    light = mix(light, SkyLight(vec3(-toCamera.x, 0.0, -toCamera.z)), fogShare);
#endif
    result = vec4(ToScreen(light), color.a);
#endif
#ifdef _ALPHAPREMULTIPLY_ON
    result.rgb *= color.a;
#endif
}

#endif
