#ifdef VERTEX

layout(location = 0) in vec3 position;
layout(location = 5) in uvec4 bones;
layout(location = 6) in vec4 weights;

uniform vec2 mapStart; // Of the copy of the repeating map that is drawn.
uniform vec4 place[4];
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
    vec3 world = vec3(dot(rows[0], point), dot(rows[1], point), dot(rows[2], point));
    gl_Position = vec4(((toShadow * vec4(world, 1)).xyz - vec3(mapStart, 0)) * 2.0 - 1.0, 1);
}

#else

void main() { }

#endif
