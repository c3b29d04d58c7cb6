#version 330

// The game compiles this for several numbers of textures a call (TEXTURES), and for each SHADING: every value handed on costs time.

// Positions come in clip space: the world and the canvases are placed by the game itself.
const float CLOUD_SHADE = 9.0;

layout(location = 0) in vec4 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 tint;

// The texture's slot, the effect and its amount from 0 to 255; and of clouds, how much shines through them.
layout(location = 3) in vec4 kind;

#if CARD
const float PANES = 4.0;
const float MOONLIT_PANES = 11.0;

// The same for all corners: two veils, each with its lower colour, its upper one and the heights between which it runs from one to the other, in
// parts of the picture's. That, in pixels, comes third in each span.
layout(location = 4) in vec4 firstLower;
layout(location = 5) in vec4 firstUpper;
layout(location = 6) in vec4 firstSpan;
layout(location = 7) in vec4 secondLower;
layout(location = 8) in vec4 secondUpper;
layout(location = 9) in vec4 secondSpan;

flat out vec4 lower1, upper1, span1, lower2, upper2, span2;
flat out float height;

// Above 0 the drawing has a line of moonlight.
flat out float moonlight;
#endif

out vec2 place;
#if SHADING > 0
out vec4 colour;
#endif

// None of these is flat: a renderer in software would no longer see that two triangles are a rectangle.
// The texture's slot, the effect and its amount from 0 to 255.
out vec3 how;

// What magenta turns into; nothing when its alpha is 0.
out vec4 banner;

// For land: how much counts of the texture in its smaller size, of its larger one, and of the grain; below 0 how far out it is seen from. For
// clouds: how much night it is, how dense they are, and how soft their edges.
flat out vec3 weights;

void main()
{
    place = uv;
#if SHADING > 0
    colour = tint;
#endif
#if SHADING >= 7
    // The more of the land shines through the clouds, the denser is the shade on it, so that it never looks explored.
    weights = kind.y == CLOUD_SHADE ? vec3(0.0, 0.42 + kind.w / 1000.0, 0.6) : vec3(kind.z / 255.0, 1.0 - kind.w / 255.0, 0.22);
#elif SHADING >= 5
    float zoom = kind.z / 85.0 + 0.0001;
    place = uv / exp2(3.0 * floor(zoom));
#if SHADING == 6
    // Dunes are longer than knolls in the grass.
    place *= vec2(0.66, 0.78);
#endif
    weights = vec3(normalize(vec2(1.0 - fract(zoom), fract(zoom))), zoom < 1.0 ? 1.0 : clamp(4.0 - 2.5 * zoom, -1.0, 0.0));
    colour.rgb /= tint.a;
#else
#if TEXTURES > 1 || SHADING > 2
    how = kind.xyz;
#if CARD
    if (kind.y == MOONLIT_PANES) how.y = PANES;
#endif
#endif
#if SHADING > 1
    int bytes = int(position.z + 0.5);
    banner = vec4(bytes & 255, bytes >> 8 & 255, bytes >> 16 & 255, bytes > 0 ? 255 : 0) / 255.0;
#endif
#endif
#if CARD
    lower1 = firstLower;
    upper1 = firstUpper;
    span1 = firstSpan;
    lower2 = secondLower;
    upper2 = secondUpper;
    span2 = secondSpan;
    height = firstSpan.z;
    moonlight = kind.y == MOONLIT_PANES ? 1.0 : 0.0;
#endif
    // There is no depth.
    gl_Position = vec4(position.x, position.y * UP, 0.0, position.w);
}
