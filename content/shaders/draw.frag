#version 330

const int GREY = 1;
const int MASK = 2;
const int DISSOLVE = 3;
const int PANES = 4;
const int SILHOUETTE = 5;

#if TEXTURES > 0
uniform sampler2D textures[TEXTURES];
#endif

in vec2 place;
in vec4 colour;
in vec3 how;
in vec4 banner;
flat in vec3 weights;

#define SLOT int(how.x + 0.5)
#define EFFECT int(how.y + 0.5)
#define AMOUNT (how.z / 255.0)

out vec4 result;

#if CARD
flat in vec4 lower1, upper1, span1, lower2, upper2, span2;
flat in float height;
flat in float moonlight;

vec4 behind(vec4 lower, vec4 upper, vec4 span, vec4 drawn)
{
    vec4 veil = mix(lower, upper, clamp((gl_FragCoord.y / height - span.x) / (span.y - span.x), 0.0, 1.0));
    return vec4(drawn.rgb * (1.0 - veil.a) + veil.rgb * drawn.a, drawn.a);
}

// The world is seen through haze and the blue of the night. A renderer in software paints those over it instead.
vec4 inAir(vec4 drawn)
{
    return behind(lower2, upper2, span2, behind(lower1, upper1, span1, clamp(drawn, 0.0, 1.0)));
}
#else
#define inAir(drawn) (drawn)
#endif

vec4 pixel(vec2 place)
{
#if TEXTURES > 1
    int slot = SLOT;
    if (slot == 1) return texture(textures[1], place);
#endif
#if TEXTURES > 2
    if (slot == 2) return texture(textures[2], place);
    if (slot == 3) return texture(textures[3], place);
#endif
#if TEXTURES > 4
    if (slot == 4) return texture(textures[4], place);
    if (slot == 5) return texture(textures[5], place);
    if (slot == 6) return texture(textures[6], place);
    if (slot == 7) return texture(textures[7], place);
#endif
#if TEXTURES > 0
    return texture(textures[0], place);
#else
    return vec4(1.0);
#endif
}

#if SHADING == 9 && TEXTURES > 0

void main()
{
    vec4 drawn = texture(textures[0], place);
    result = inAir(vec4(drawn.rgb * colour.rgb / drawn.a, 1.0));
}

#elif SHADING >= 7 && TEXTURES > 0

void main()
{
    vec4 drawn = texture(textures[0], place);
    // Hollows, which have no shape of their own, end in mist.
    float soft = mix(weights.z, 0.36, clamp(2.2 - 2.4 * drawn.a, 0.0, 1.0));
    float solid = clamp((colour.a * (1.0 + soft) + drawn.a * 2.0 - 2.0) / soft, 0.0, 1.0);
    vec3 tint = colour.rgb / max(colour.a, 0.002);
    vec3 day = drawn.rgb / drawn.a;
    // By day hollows have the least green, and what the sun falls on has the most.
    float light = clamp(day.g * 2.9 - 1.9, 0.0, 1.0);
    // Sheer clouds are whole in themselves, with a soft rim; between them lies a thin mist, through which the land shines.
    if (weights.z > 0.5) solid *= weights.y;
    else
    {
        float sheer = 1.0 - weights.y;
        float body = 0.93 * smoothstep(0.65, 0.84, drawn.a);
        solid *= 1.0 - min(sheer * 1.6, 0.8) * (1.0 - body);
    }
#if SHADING == 8
    vec3 night = mix(vec3(0.14, 0.21, 0.4), vec3(0.28, 0.37, 0.58), light) + vec3(0.25, 0.27, 0.23) * smoothstep(0.72, 1.0, light);
    day = mix(day, night, weights.x);
#endif
    result = inAir(vec4(day * tint, 1.0) * solid);
}

#elif SHADING >= 5 && TEXTURES > 0

void main()
{
    // Far out the picture is drawn large, and its edges are softened as those of its larger copy are from near by.
    vec3 fine = texture(textures[0], place, weights.z > 0.5 ? 0.0 : 1.2).rgb - vec3(0.8, 0.5, 0.5);
#if TEXTURES > 1
    fine.gb = fine.gb * weights.x + (textureLod(textures[0], place * 0.125, 1.5).gb - 0.5) * weights.y;
#endif
    float grain = fine.r * max(weights.z, 0.0), height = fine.g, light = fine.b;
#if SHADING == 5
    // The land rises in long swells, lit from above and in the shade below their crests. From quite near by there are only small ones, too flat for that.
    float swell = light * (weights.z > 0.5 ? 1.5 * weights.y * weights.y : 1.0);
    float lit = clamp(swell * 4.0, 0.0, 1.0), shady = clamp(-swell * 4.5, 0.0, 1.0);
    // In its hollows the grass is lush in two steps, on the highest ground it is dry and warm.
    float hollow = -height * 90.0;
    float lush = 0.6 * clamp((hollow - 1.0) * 0.8, 0.0, 1.0) + 0.4 * clamp((hollow - 6.0) * 1.2, 0.0, 1.0);
    float dry = 0.5 * clamp((-hollow - 4.0) * 0.5, 0.0, 1.0) + 0.5 * clamp(-hollow - 9.0, 0.0, 1.0);
    // By night, when its tint is dark, it is a deep green, and the moon lies blue on the rises.
    float night = clamp(2.4 - colour.g * 4.0, 0.0, 1.0);
    vec3 turf = colour.rgb * mix(vec3(1.0), vec3(0.64, 0.94, 0.98), night) * mix(vec3(1.0), vec3(0.72, 0.9, 0.9), lush);
    turf *= mix(vec3(1.0), vec3(1.16, 1.0, 0.74), dry) * mix(vec3(1.0), vec3(1.1, 1.06, 0.9), lit) * mix(vec3(1.0), vec3(0.64, 0.83, 0.8), shady);
    float moon = clamp(-0.22 * hollow, 0.0, 1.0);
    result = inAir(vec4(turf * (1.0 + grain) + vec3(0.03, 0.08, 0.11) * night * (0.12 + 0.9 * lit + 2.1 * moon - 0.3 * shady), 1.0));
#else
    // Sand and snow grow deeper in their own colour where they are in the shade.
    vec3 depth = 0.1 + 0.42 * sqrt(1.0 - colour.rgb / max(max(colour.r, colour.g), max(colour.b, 0.01)));
    float cover = (colour.a - 0.54) * 2.2 + clamp(height * 3.0, -0.85, 0.85);
    // Dunes and drifts: a long sunlit back, a sharp crest, and a shaded side that runs out softly. On green rubble and from afar they are low, and
    // towards the edge they run out.
    light *= clamp(cover * 2.5, 0.0, 1.0);
    float dark = clamp(-light * 5.0, 0.0, 1.0);
    float relief = (colour.g > colour.r ? 0.3 + 0.7 * step(colour.g, colour.b) : 1.0) * (1.0 + 0.65 * min(weights.z, 0.0));
    float tone = (max(light, 0.0) * 2.6 - dark * (1.52 - 0.57 * dark)) * relief + height * 0.7 + grain * 0.9 - 0.3 * clamp(1.0 - cover * 7.0, 0.0, 1.0);
    // On its higher ground the wind has drawn ripples, too fine to be seen from afar.
    tone += 0.2 * sin(place.y * 80.0 + place.x * 14.0 + height * 30.0) * clamp(height * 16.0 - 0.2, 0.0, 1.0) * max(weights.z, 0.0);
    // Snow is so light that its drifts need a deeper shade.
    if (colour.b > colour.r) tone *= 1.25;
    // From afar a strip of it lies thinly before its edge, which is a pixel wide.
    float thin = clamp(1.0 + cover * 2.2, 0.0, 1.0) * 0.55 * max(-weights.z, 0.0);
    float edge = max(fwidth(cover), 0.033);
    float solid = clamp(cover / edge, 0.0, 1.0);
    // Before sand the grass is dry in two steps, and before snow there is a narrow rim of frost.
    vec3 verge = colour.rgb * (colour.r > colour.b ? vec3(0.85, 0.95, 0.74) : vec3(0.86, 0.91, 0.92));
    float dry = 0.42 * clamp((cover + 0.5) / edge, 0.0, 1.0) + 0.44 * clamp((cover + 0.22) / edge, 0.0, 1.0);
    if (colour.b > colour.r) dry = 0.6 * clamp((cover + 0.08) / edge, 0.0, 1.0);
    dry *= 1.0 + min(weights.z, 0.0);
    result = inAir(vec4(mix(verge * (1.0 + grain), colour.rgb * (1.0 + tone * depth), max(solid, 1.0 - step(thin, dry))), 1.0) * max(solid, max(thin, dry)));
#endif
}

#elif SHADING > 1

vec4 withBanner(vec4 drawn)
{
    float magenta = max(min(drawn.r, drawn.b) - drawn.g, 0.0);
    return vec4(drawn.rgb + magenta * (banner.rgb - vec3(1, 0, 1)), drawn.a);
}

#if SHADING == 2

void main()
{
    vec4 drawn = pixel(place);
    if (banner.a > 0.5) drawn = withBanner(drawn);
    result = inAir(drawn * colour);
}

#else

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

float violet(vec3 drawn)
{
    return min(drawn.r, drawn.b) - drawn.g;
}

// Panes are the only thing in a drawing with a little violet; the dark edges of a banner have less green, the others more violet.
float pane(vec3 drawn)
{
    float amount = violet(drawn);
    return smoothstep(0.04, 0.065, amount) * step(amount, 0.122) * step(drawn.r, 0.5) * step(0.15, drawn.g);
}

// The tall panes of a temple's hall are of a purer violet: all of them grow light together.
float hall(vec3 drawn)
{
    return smoothstep(0.215, 0.25, violet(drawn) / max(drawn.b, 0.01));
}

// Where the dark edge of a banner runs into a wall it looks like a pane.
bool isAtBanner()
{
    vec2 way = 3.0 * dFdy(place);
    return max(violet(pixel(place + way).rgb), violet(pixel(place - way).rgb)) > 0.15;
}

// Gold has much more green than blue; wheat, straw and brick have less of it, leaves have more green than red.
float gold(vec3 drawn)
{
    return smoothstep(0.5, 0.56, (drawn.g - drawn.b) / max(drawn.r, 0.01)) * step(drawn.g, drawn.r);
}

// Leaves and grass have more green than anything else.
float leaf(vec3 drawn)
{
    return smoothstep(0.0, 0.12, (drawn.g - max(drawn.r, drawn.b)) / max(drawn.g, 0.01));
}

// Ripe corn and hay are yellow too, but paler than gold.
float straw(vec3 drawn)
{
    float pale = (drawn.g - drawn.b) / max(drawn.r, 0.01);
    return smoothstep(0.3, 0.38, pale) * (1.0 - smoothstep(0.5, 0.56, pale)) * step(0.79 * drawn.r, drawn.g) * step(drawn.g, drawn.r);
}

void main()
{
    vec4 drawn = pixel(place);
    float green = leaf(drawn.rgb), ripe = 0.9 * straw(drawn.rgb);
    // Half of the way into the night is the evening: the sun still lights one side of things, and one window in three.
    float night = max(2.0 * AMOUNT - 1.0, 0.0), evening = min(2.0 * AMOUNT, 1.0) - night;
    float shine = 0.0;
    if (EFFECT == PANES)
    {
        float windows = smoothstep(0.0, 0.08, 1.4 * AMOUNT - 0.29 - (night < 1.0 ? blotch(place * 120.0) : 0.0));
        shine = pane(drawn.rgb) * mix(windows, smoothstep(0.2, 0.6, AMOUNT), hall(drawn.rgb));
    }
    float side = 0.0;
    if (banner.a > 0.5)
    {
        side = clamp(violet(drawn.rgb) * 1.5, 0.0, 1.0);
        if (EFFECT == PANES && isAtBanner()) shine = 0.0;
        drawn = withBanner(drawn);
    }
    // What is brightest by day, the upper sides and ridges, catches the moon; warm colours are not lost in the blue.
    float bright = smoothstep(0.4, 1.0, drawn.g);
    vec3 moon = (vec3(0.2, 0.29, 0.22) * bright + drawn.rgb * vec3(0.2, 0.16, 0.06)) * colour.a * night;
    vec3 day = drawn.rgb;
    if (EFFECT == MASK) drawn = vec4(drawn.a);
    if (EFFECT == SILHOUETTE) drawn = vec4(smoothstep(0.9, 1.0, drawn.a));
    drawn *= colour;
    if (EFFECT == GREY) drawn.rgb = vec3(dot(drawn.rgb, vec3(0.299, 0.587, 0.114)));
#if SHADING > 3
    if (EFFECT == DISSOLVE) drawn = dissolved(drawn, AMOUNT);
#endif
    if (EFFECT == PANES)
    {
        // What the sun still falls on is the lightest of its colour.
        float sunny = smoothstep(0.62, 0.92, max(day.r, max(day.g, day.b)));
        drawn.rgb = mix(drawn.rgb, day * mix(vec3(0.62, 0.64, 0.9), vec3(1.1, 0.95, 0.7), sunny) * colour.a, 0.8 * evening);
        // Water and blue roofs would glare.
        float glare = smoothstep(0.1, 0.4, drawn.b - drawn.r) * night;
        drawn.rgb = mix(drawn.rgb, vec3(0.4, 0.64, 1.0) * dot(drawn.rgb, vec3(0.299, 0.587, 0.114)), 0.7 * glare);
        // Bare stone and snow, the only light things with as much blue as red, would outshine the windows, and white petals would turn violet.
        float white = smoothstep(0.75, 0.9, min(day.g, day.b) / max(drawn.a, 0.01));
        float stone = max(bright * clamp((day.b - day.r) * 40.0 + 0.4, 0.0, 1.0), white) * night;
        moon *= 1.0 - 0.7 * stone;
        // Walls in the shade would be violet.
        float most = max(day.r, max(day.g, day.b)), plain = 1.0 - smoothstep(0.12, 0.3, (most - min(day.r, min(day.g, day.b))) / max(most, 0.01));
        stone = max(stone, plain * night);
        drawn.rgb = mix(drawn.rgb, vec3(0.84, 0.94, 1.06) * dot(drawn.rgb, vec3(0.299, 0.587, 0.114)), 0.6 * stone);
        // Gold and flames glow; the duller gold of a large roof is deep and warm.
        vec3 gilt = mix(vec3(0.98, 0.92, 1.3), vec3(1.2, 1.0, 0.66), smoothstep(0.82, 0.94, day.r));
        float gilded = gold(day) * night;
        drawn.rgb = mix(drawn.rgb + moon, day * gilt * colour.a, gilded);
        // Woods are a deep green, and a little lighter where the moon falls on their crowns. Ripe corn is a dull ochre.
        vec3 cool = mix(day * vec3(0.36, 0.58, 0.78), vec3(0.15, 0.5, 0.48) * dot(day, vec3(0.299, 0.587, 0.114)), 0.48);
        vec3 moonlit = cool * (0.7 + 1.05 * bright) * colour.a;
        drawn.rgb = mix(drawn.rgb, moonlit, green * night);
        // A crown or a golden roof has a thin rim of moonlight where its outline is to its upper left. Nothing counts as an outline: a tree that
        // is drawn alone looks as it does in a wood's picture.
        if (max(green * night, gilded) > 0.2)
        {
            float above = pixel(place - 1.6 * vec2(dFdx(place.x), fwidth(place.y))).g;
            float rim = clamp((day.g - max(above, 0.34)) * 6.0 - 0.9, 0.0, 1.0) * night * (1.0 - 0.8 * bright);
            drawn.rgb = mix(drawn.rgb, vec3(0.46, 0.7, 0.74) * colour.a, 0.3 * rim);
        }
        drawn.rgb = mix(drawn.rgb, day * vec3(0.72, 0.7, 0.6) * colour.a, ripe * night);
        // Lavender and blossoms would look like water.
        float petal = smoothstep(0.02, 0.05, violet(day)) * step(0.5, day.r) * night;
        drawn.rgb = mix(drawn.rgb, day * vec3(0.62, 0.48, 0.58) * colour.a, petal);
        // Red cloth and lacquer are dull where no fire is near.
        float red = smoothstep(0.52, 0.62, (day.r - max(day.g, day.b)) / max(day.r, 0.01));
        drawn.rgb *= 1.0 - 0.42 * red * night;
        // Whose it is can be told at every hour.
        drawn.rgb = mix(drawn.rgb, day * colour.a, 0.75 * side * night);
        // Fires are as bright as by day, and redder: their own light lies over them.
        drawn.rgb = mix(drawn.rgb, day * vec3(1.0, 0.66, 1.0) * colour.a, flame(day) * night);
        drawn.rgb = mix(drawn.rgb, vec3(1.0, 0.85, 0.32) * drawn.a, shine);
    }
#if CARD
    if (moonlight > 0.0)
    {
        // Behind it lies its own silhouette, a little nearer to the moon, in the place and colour that `WorldSprite` has for others.
        vec2 way = vec2(-0.0006, 0.0022) * height;
        float rim = smoothstep(0.9, 1.0, pixel(place - dFdx(place) * way.x - dFdy(place) * way.y).a);
        drawn += vec4(0.56, 0.74, 0.94, 1.0) * (0.6 * rim * night * colour.a * (1.0 - drawn.a));
    }
#endif
    result = inAir(drawn);
}

#endif

#elif SHADING == 1

void main()
{
#if TEXTURES > 0
    // The limit changes nothing, but the fast way for simple shaders that some renderers in software have multiplies wrongly.
    result = inAir(min(pixel(place) * colour, vec4(1.0)));
#else
    result = inAir(colour);
#endif
}

#else

void main()
{
    result = inAir(pixel(place));
}

#endif
