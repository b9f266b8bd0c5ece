#include scene
layout(location = 0) in vec3 inPosition;
layout(location = 1) in vec3 inNormal;
layout(location = 2) in vec4 inTangent;
layout(location = 3) in vec2 inUv;
layout(location = 4) in vec2 inUv1;
layout(location = 7) in vec4 inColor;
uniform mat4 _Model;
#ifdef SKINNED
layout(location = 8) in ivec4 inBones;
layout(location = 9) in vec4 inWeights;
layout(std140) uniform Bones { mat4 bones[256]; };
mat4 placement()
{
    return bones[inBones.x] * inWeights.x + bones[inBones.y] * inWeights.y + bones[inBones.z] * inWeights.z + bones[inBones.w] * inWeights.w;
}
#else
mat4 placement() { return _Model; }
#endif
