#version 330

const int GREY = 1;
const int MASK = 2;
const int DISSOLVE = 3;
const int PANES = 4;
const int SILHOUETTE = 5;
const int FAR_LAND = 7;

#if TEXTURES > 0
uniform sampler2D textures[TEXTURES];
#endif

in vec2 place;
in vec4 colour;
flat in ivec4 how;

out vec4 result;

vec4 pixel()
{
#if TEXTURES > 1
    if (how.x == 1) return texture(textures[1], place);
#endif
#if TEXTURES > 2
    if (how.x == 2) return texture(textures[2], place);
    if (how.x == 3) return texture(textures[3], place);
#endif
#if TEXTURES > 4
    if (how.x == 4) return texture(textures[4], place);
    if (how.x == 5) return texture(textures[5], place);
    if (how.x == 6) return texture(textures[6], place);
    if (how.x == 7) return texture(textures[7], place);
#endif
#if TEXTURES > 0
    return texture(textures[0], place);
#else
    return vec4(1.0);
#endif
}

#if SHADING == 3 && TEXTURES > 0

void main()
{
    bool isFar = how.y == FAR_LAND;
    vec2 spot = isFar ? place / 20.0 : place;
    vec4 fine = texture(textures[0], spot);
    float height = texture(textures[0], spot * 0.125).g + (fine.b - 0.5) * 0.16;
    float strength = float(how.z) / 255.0;
    float hollow = 1.0 - smoothstep(0.4, 0.46, height);
    float rise = smoothstep(0.54, 0.6, height);
    // Grass turns cool in its hollows and yellow on its rises. Sand and snow only grow deeper and paler in their own colour.
    vec3 grass = hollow * vec3(-0.15, -0.085, -0.04) + rise * vec3(0.13, 0.065, 0.02) + (height - 0.5) * vec3(0.4, 0.25, 0.0);
    float brightest = max(max(colour.r, colour.g), max(colour.b, 0.01));
    vec3 bare = (rise * 0.6 - hollow + (height - 0.5) * 2.0) * (0.04 + 0.12 * (1.0 - colour.rgb / brightest));
    float green = clamp((colour.g - max(colour.r, colour.b)) / brightest * 8.0, 0.0, 1.0);
    vec3 tone = vec3(1.0) + strength * mix(bare, grass, green);
    result = vec4(colour.rgb * tone * (isFar ? 1.0 : fine.r + 0.2), colour.a);
}

#elif SHADING > 0

float grain(vec2 cell)
{
    return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453);
}

// Soft blotches, some eight pixels wide on a large page.
float blotch(vec2 point)
{
    vec2 cell = floor(point), part = smoothstep(0.0, 1.0, fract(point));
    return mix(
        mix(grain(cell), grain(cell + vec2(1, 0)), part.x),
        mix(grain(cell + vec2(0, 1)), grain(cell + vec2(1, 1)), part.x), part.y);
}

vec4 withBanner(vec4 drawn)
{
    vec3 banner = vec3(how.w & 255, how.w >> 8 & 255, how.w >> 16 & 255) / 255.0;
    float magenta = max(min(drawn.r, drawn.b) - drawn.g, 0.0);
    return vec4(drawn.rgb + magenta * (banner - vec3(1, 0, 1)), drawn.a);
}

vec4 dissolved(vec4 drawn, float amount)
{
    float left = blotch(place * 256.0) - amount * 1.1 + 0.1;
    float glow = 1.0 - smoothstep(0.0, 0.1, left);
    drawn.rgb = mix(drawn.rgb, vec3(1.0, 0.85, 0.45) * drawn.a, glow * step(0.004, amount));
    return drawn * smoothstep(-0.02, 0.02, left);
}

// Flames are the only thing in a drawing with all of red and nothing of blue.
float flame(vec3 drawn)
{
    return step(0.985, drawn.r) * step(drawn.b, 0.02);
}

// Panes are the only thing in a drawing with a little violet; the dark edges of a banner have less green.
float pane(vec3 drawn)
{
    float violet = min(drawn.r, drawn.b) - drawn.g;
    return smoothstep(0.04, 0.065, violet) * step(drawn.r, 0.5) * step(0.15, drawn.g);
}

void main()
{
    vec4 drawn = pixel();
    float shine = how.y == PANES ? pane(drawn.rgb) * float(how.z) / 255.0 : 0.0;
    // What is brightest by day, the upper sides and ridges, catches the moon.
    float bright = smoothstep(0.4, 1.0, max(drawn.g, drawn.b));
    vec3 moon = (vec3(0.14, 0.24, 0.2) * bright + drawn.rgb * (0.1 + 0.6 * flame(drawn.rgb))) * colour.a * float(how.z) / 255.0;
    if (how.y == MASK) drawn = vec4(drawn.a);
    if (how.y == SILHOUETTE) drawn = vec4(smoothstep(0.9, 1.0, drawn.a));
    if (how.w > 0) drawn = withBanner(drawn);
    drawn *= colour;
    if (how.y == GREY) drawn.rgb = vec3(dot(drawn.rgb, vec3(0.299, 0.587, 0.114)));
#if SHADING > 1
    if (how.y == DISSOLVE) drawn = dissolved(drawn, float(how.z) / 255.0);
#endif
    if (how.y == PANES) drawn.rgb = mix(drawn.rgb + moon, vec3(1.0, 0.86, 0.3) * drawn.a, shine);
    result = drawn;
}

#else

void main()
{
    result = pixel() * colour;
}

#endif
