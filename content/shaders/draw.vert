#version 330

// Positions come in clip space: the world and the canvases are placed by the game itself.
layout(location = 0) in vec4 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 tint;
layout(location = 3) in vec4 kind;

out vec2 place;
out vec4 colour;
flat out ivec3 how;
flat out vec4 banner;

void main()
{
    place = uv;
    colour = tint;
    how = ivec3(kind.xyz + 0.5);
    int bits = int(position.z + 0.5);
    banner = vec4(bits & 255, bits >> 8 & 255, bits >> 16 & 255, bits) / 255.0;
    // There is no depth.
    gl_Position = vec4(position.xy, 0.0, position.w);
}
