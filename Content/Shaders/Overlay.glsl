#ifdef VERTEX

layout(location = 0) in vec2 position; // Pixels.
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;

uniform vec2 screenSize;

out vec2 textureUv;
out vec4 vertexColor;

void main()
{
    textureUv = uv;
    vertexColor = color;
    gl_Position = vec4(position / screenSize * 2.0 - 1.0, 0, 1);
}

#else

in vec2 textureUv;
in vec4 vertexColor;

uniform sampler2D mainTexture;

out vec4 result;

void main()
{
    result = vertexColor * texture(mainTexture, textureUv);
}

#endif
