#version 330

// Positions come in clip space: the world and the canvases are placed by the game itself.
layout(location = 0) in vec4 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 tint;
layout(location = 3) in vec4 kind;

out vec2 place;
out vec4 colour;
flat out ivec3 how;

void main()
{
    place = uv;
    colour = tint;
    how = ivec3(kind.xyz + 0.5);
    gl_Position = vec4(position.xy, 0.0, position.w);
}
