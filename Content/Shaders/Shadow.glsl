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
    vec4 rows[3] = vec4[3](poseX, poseY, poseZ);
#ifdef SKINNED
    rows = vec4[3](vec4(0), vec4(0), vec4(0));
    for (int i = 0; i < 4; i++) {
        int bone = (firstBone + int(bones[i])) * 3;
        for (int row = 0; row < 3; row++)
            rows[row] += texelFetch(bonePoses, bone + row) * weights[i];
    }
#endif
    vec4 place = vec4(position, 1);
    vec3 world = vec3(dot(rows[0], place), dot(rows[1], place), dot(rows[2], place));
    gl_Position = vec4((toShadow * vec4(world, 1)).xyz * 2.0 - 1.0, 1);
}

#else

void main() { }

#endif
