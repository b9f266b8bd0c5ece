// What every solid thing's shader shares: the camera, the lights, and bones.
const int MAX_LIGHTS = 8;
const int MAX_SHADOWS = 4;

layout(std140) uniform Scene
{
    mat4 viewProjection;
    vec4 cameraPosition;                // w: 1 for perspective
    vec4 cameraForward;
    vec4 ambient[3];                    // from above, from the side, from below
    vec4 fogColor;
    vec4 fogSettings;                   // kind (0 none, 1 linear, 2 exponential, 3 squared), start, end, density
    vec4 counts;                        // lights; time; samples of each pixel
    vec4 lightPosition[MAX_LIGHTS];     // w: 0 directional, 1 spot, 2 point, 3 area
    vec4 lightDirection[MAX_LIGHTS];    // w: range
    vec4 lightColor[MAX_LIGHTS];        // w: place among the shadows, or -1
    vec4 lightCone[MAX_LIGHTS];         // cosines of the inner and outer half angle; size
    mat4 shadowMatrix[MAX_SHADOWS];
    // Picture and depth that one unit takes at distance 1; softness in world units; 0 if parallel, else the depth of infinity.
    vec4 shadowShape[MAX_SHADOWS];
};
