// A grid over the whole picture, behind everything, coloured at its corners. Each instance is one row.
#ifdef VERTEX

const vec2 Cells = vec2(12, 24); // As ScenePainter draws them.

out vec3 color;
out vec3 fromSun;

void main()
{
    vec2 corner = vec2(gl_VertexID / 2, gl_InstanceID + gl_VertexID % 2) / Cells * 2.0 - 1.0;
    vec3 direction = normalize((toDirection * vec4(corner, 0, 1)).xyz);
    color = ToScreen(SkyLight(direction));
    fromSun = direction - toSun.xyz;
    gl_Position = vec4(corner, 1, 1);
}

#else

in vec3 color;
in vec3 fromSun;
out vec4 result;

void main()
{
    float disc = 1.0 - smoothstep(0.0006, 0.0012, dot(fromSun, fromSun));
    result = vec4(mix(color, vec3(1, 0.99, 0.95), disc), 1);
}

#endif
