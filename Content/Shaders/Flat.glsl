#ifdef VERTEX

layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;

uniform float isLit; // Smoke and dust darken with the day; signs and sparks do not.

out vec2 textureUv;
out vec4 vertexColor;
out vec4 haze; // Its colour and its share.

void main()
{
    textureUv = uv;
    vec3 shown = min(ToScreen(fromAbove.rgb + sunColor.rgb * 0.5) * 1.1, 1.0);
    vertexColor = vec4(color.rgb * mix(vec3(1), shown, isLit), color.a);
    gl_Position = toClip * vec4(position, 1);
    haze = vec4(fogColor.rgb, FogShare(FogDepth(gl_Position.w)));
}

#else

in vec2 textureUv;
in vec4 vertexColor;
in vec4 haze;

uniform sampler2D mainTexture;

out vec4 result;

void main()
{
    result = vertexColor * texture(mainTexture, textureUv);
    result.rgb = mix(result.rgb, haze.rgb, haze.a);
}

#endif
