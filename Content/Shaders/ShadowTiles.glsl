// Over a whole shadow map, of which the tiles to be filled are cut out: with nothing that casts a shadow, or with what
// lies at the same place of another map.
#ifdef VERTEX

void main() { gl_Position = WholePicture(1.0); }

#else

uniform sampler2D mainTexture;

void main()
{
#ifdef COPIES
    gl_FragDepth = texelFetch(mainTexture, ivec2(gl_FragCoord.xy), 0).r;
#endif
}

#endif
