#ifdef VERTEX

out vec3 direction;

void main()
{
    // One triangle over the whole picture, behind everything.
    vec2 corner = vec2(gl_VertexID == 2 ? 3 : -1, gl_VertexID == 1 ? 3 : -1);
    direction = (toDirection * vec4(corner, 0, 1)).xyz;
    gl_Position = vec4(corner, 1, 1);
}

#else

in vec3 direction;
out vec4 result;

void main()
{
    vec3 towards = normalize(direction);
    float disc = smoothstep(0.9994, 0.9997, dot(towards, toSun.xyz));
    result = vec4(ToScreen(SkyLight(towards) + sunColor.rgb * disc * 4.0), 1);
}

#endif
