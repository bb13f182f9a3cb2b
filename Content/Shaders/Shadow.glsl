#ifdef VERTEX

layout(location = 0) in vec3 position;
layout(location = 5) in uvec4 bones;
layout(location = 6) in vec4 weights;
layout(location = 8) in vec4 poseX;
layout(location = 9) in vec4 poseY;
layout(location = 10) in vec4 poseZ;

uniform samplerBuffer bonePoses;
uniform int firstBone;

void main()
{
#ifdef SKINNED
    vec4 rows[3] = BentPose(bonePoses, firstBone, bones, weights);
#else
    vec4 rows[3] = vec4[3](poseX, poseY, poseZ);
#endif
    vec4 place = vec4(position, 1);
    vec3 world = vec3(dot(rows[0], place), dot(rows[1], place), dot(rows[2], place));
    gl_Position = vec4((toShadow * vec4(world, 1)).xyz * 2.0 - 1.0, 1);
}

#else

void main() { }

#endif
