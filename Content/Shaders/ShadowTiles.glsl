// Over a whole shadow map, of which the tiles to be filled are cut out: with nothing that casts a shadow, or with what
// lies at the same place of another map.
#ifdef VERTEX

void main()
{
    vec2 corner = vec2(gl_VertexID == 2 ? 3 : -1, gl_VertexID == 1 ? 3 : -1);
    gl_Position = vec4(corner, 1, 1);
}

#else

uniform sampler2D mainTexture;

void main()
{
#ifdef COPIES
    gl_FragDepth = texelFetch(mainTexture, ivec2(gl_FragCoord.xy), 0).r;
#endif
}

#endif
