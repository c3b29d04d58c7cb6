#version 330

// The game compiles this for several numbers of textures a call (TEXTURES), and for each SHADING: every value handed on costs time.

// Positions come in clip space: the world and the canvases are placed by the game itself.
layout(location = 0) in vec4 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 tint;

// The texture's slot, the effect and its amount from 0 to 255.
layout(location = 3) in vec4 kind;

out vec2 place;
out vec4 colour;

// Slot, effect, amount, and what magenta turns into as 24 bits; none when 0.
flat out ivec4 how;

void main()
{
    place = uv;
    colour = tint;
#if TEXTURES > 1 || SHADING > 0
    how = ivec4(kind.xyz, position.z);
#endif
    // There is no depth.
    gl_Position = vec4(position.xy, 0.0, position.w);
}
