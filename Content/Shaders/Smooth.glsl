// Over a copy of the scene, softens its stair-like edges: along each edge it looks for both ends, and mixes in as much of
// the pixel across the edge as the true line would show there. Green stands for brightness.
#ifdef VERTEX

void main() { gl_Position = WholePicture(0.5); }

#else

uniform sampler2D mainTexture;

out vec4 result;

ivec2 last;

vec3 Read(ivec2 place) { return texelFetch(mainTexture, clamp(place, ivec2(0), last), 0).rgb; }

void main()
{
    last = textureSize(mainTexture, 0) - 1;
    ivec2 place = ivec2(gl_FragCoord.xy);
    vec3 here = Read(place);
    vec3 left = Read(place - ivec2(1, 0));
    vec3 right = Read(place + ivec2(1, 0));
    vec3 below = Read(place - ivec2(0, 1));
    vec3 above = Read(place + ivec2(0, 1));
    float brightest = max(max(max(left.g, right.g), max(below.g, above.g)), here.g);
    float darkest = min(min(min(left.g, right.g), min(below.g, above.g)), here.g);
    if (brightest - darkest <= max(0.04, brightest * 0.1))
        discard;

    // The edge runs along one axis; across it lies the neighbour that differs more.
    bool isLevel = abs(below.g + above.g - 2.0 * here.g) >= abs(left.g + right.g - 2.0 * here.g);
    vec3 lower = isLevel ? below : left;
    vec3 upper = isLevel ? above : right;
    bool isLower = abs(lower.g - here.g) >= abs(upper.g - here.g);
    vec3 other = isLower ? lower : upper;
    ivec2 along = isLevel ? ivec2(1, 0) : ivec2(0, 1);
    ivec2 across = (isLevel ? ivec2(0, 1) : ivec2(1, 0)) * (isLower ? -1 : 1);

    // The edge goes on while both of its sides together stay as bright as here.
    float sum = here.g + other.g;
    float limit = abs(here.g - other.g) * 0.5;
    int back = 0;
    int ahead = 0;
    float endBack = 0.0;
    float endAhead = 0.0;
    bool searchesBack = true;
    bool searchesAhead = true;
    for (int i = 0; i < 8 && (searchesBack || searchesAhead); i++) {
        if (searchesBack) {
            back++;
            ivec2 next = place - along * back;
            endBack = Read(next).g + Read(next + across).g - sum;
            searchesBack = abs(endBack) < limit;
        }
        if (searchesAhead) {
            ahead++;
            ivec2 next = place + along * ahead;
            endAhead = Read(next).g + Read(next + across).g - sum;
            searchesAhead = abs(endAhead) < limit;
        }
    }
    // At the nearer end the line has either left this pixel's row or come into it.
    float nearestEnd = back < ahead ? endBack : endAhead;
    bool comesHere = (nearestEnd < 0.0) == (other.g < here.g);
    float share = comesHere ? 0.5 - float(min(back, ahead)) / float(max(back + ahead, 1)) : 0.0;
    result = vec4(mix(here, other, share), 1);
}

#endif
