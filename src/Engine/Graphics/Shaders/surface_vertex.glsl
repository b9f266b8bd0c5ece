// The vertex program of lit things.
out vec3 position;
out vec3 normal;
out vec4 tangent;
out vec2 uv;
out vec4 tint;
void main()
{
    mat4 place = placement();
    vec4 world = place * vec4(inPosition, 1);
    position = world.xyz;
    normal = mat3(place) * inNormal;
    tangent = vec4(mat3(place) * inTangent.xyz, inTangent.w);
    uv = inUv;
    tint = inColor;
    gl_Position = viewProjection * world;
}
