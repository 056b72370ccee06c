// How the game's pictures take a tint. Each function `vec4 NAME(vec4 color)` is a manner: it draws the materials whose Shader is
// NAME. It gets the picture's colour as `color`, the tint as `tint` and the pixel's place in the picture as `texel`.
// The game puts the text of Marks.glsl before this one.

const vec3 Outline = vec3(22., 14., 30.) / 255.; // of every figure
const vec3 Flash = vec3(1., .97, .88);           // white, as the lamps of the street show it

bool has(vec4 color, int mark) {
    return abs(color.a * 255. - float(mark)) < .5;
}

bool isSilhouette(vec4 color) {
    return has(color, EdgeMark) || has(color, ShadeMark);
}

// Whether the light lies above the middle between two neighbouring greys of a silhouette.
bool isAbove(float light, int darker, int next) {
    return light > float(darker + next) / 510.;
}

float lightOf(vec3 color) {
    return dot(color, vec3(.35, .5, .15));
}

float strongestOf(vec3 color) {
    return max(color.r, max(color.g, color.b));
}

float weakestOf(vec3 color) {
    return min(color.r, min(color.g, color.b));
}

float chance(vec2 cell) {
    vec3 mixed = fract(cell.xyx * .1031);
    mixed += dot(mixed, mixed.yzx + 33.33);
    return fract((mixed.x + mixed.y) * mixed.z);
}

// Draws the figure's shape in the tint alone, without the speed lines and flames around it.
vec4 Flat(vec4 color) {
    return vec4(tint.rgb, has(color, AirMark) ? 0. : tint.a * step(.5, color.a));
}

// Drawn behind each enemy in a crowd, a pixel wider than he is: this line keeps overlapping bodies apart. A blow lights only this
// line; the lines within the figure stay dark.
vec4 Contour(vec4 color) {
    float purity = strongestOf(tint.rgb) - weakestOf(tint.rgb);
    return vec4(mix(Outline, tint.rgb, clamp(purity * 2. - 1., 0., .75)), Flat(color).a);
}

// The tint in shadow: orange darkens through red, never brown.
vec3 deepTint() {
    return tint.rgb * tint.rgb * vec3(1., 1. - .6 * tint.r, 1.);
}

// The tint at its brightest: red turns yellow, never flesh.
vec3 heatOf(float strongest) {
    return vec3(strongest, strongest, strongest - .7 * max(tint.r - tint.b, 0.));
}

// For a black tint: a dark figure against the light, whose outline and eyes shine.
vec3 againstLight(vec3 color, float light) {
    return light > .995 || distance(color, Outline) < .01 ? Flash : vec3(.15, .1, .24) * light;
}

vec3 warmedSoot(vec3 color, float light, float strongest, float weakest) {
    return min(color * mix(tint.rgb, vec3(strongest), .92) + (tint.rgb - weakest) * .1 * light * light, 1.);
}

// The silhouette of a figure, made of light: a bright outline, filled with the tint, through which one sees the street.
vec3 doubled(float light) {
    return light > .99 ? mix(tint.rgb, Flash, .62)
        : isAbove(light, HalfGrey, LitGrey) ? mix(tint.rgb, Flash, .34)
        : isAbove(light, DimGrey, HalfGrey) ? tint.rgb + .08
        : tint.rgb * .7 + vec3(.06, .03, .16);
}

// Half clear pixels belong to an after-image. It has no colours of its own, and takes any tint completely.
vec3 echo(float light, float strongest) {
    vec3 heat = heatOf(strongest);
    if (light > .99)
        return mix(tint.rgb, heat, .4);
    return max(mix(tint.rgb, heat, max(light - .7, 0.) * 3.) * min(light * vec3(1.6, light * 1.6, 1.6), 1.), vec3(.1, .04, .24));
}

vec3 sparedGlow(vec3 color, float light, float strongest) {
    return light < .3 ? tint.rgb * min(.2 + 3.2 * light, 1.) + vec3(0., .03, .1)
                      : min(color * 1.12 + tint.rgb * .08, 1.) * strongest;
}

// Under a red tint blue and teal turn to wine red, and warm colours glow like coal, so that hair, face and shirt stay apart.
vec3 parted(vec3 shown, vec3 color) {
    float cool = clamp((color.b - color.r) * 1.8, 0., 1.) * clamp(tint.r - tint.b, 0., 1.);
    return mix(shown, vec3(.62 * shown.r, .3 * shown.g, .2 + .34 * shown.r), cool);
}

// Paints the figure in neighbouring tones of the tint's hue; only the lightest pixels stay white.
vec3 glow(float light, float strongest, float weakest, float purity) {
    if (light > .925)
        return Flash * strongest;
    vec3 hue = mix((tint.rgb - weakest) / purity, vec3(strongest), .14);
    float shade = min(.16 + 1.7 * light, 1.);
    shade *= mix(1., min(.3 + light, 1.), hue.g * (1. - hue.r)); // green is bright by itself and needs deeper shadows
    hue.g *= mix(1., shade * shade, hue.r); // orange and yellow darken through red, never brown
    return mix(hue * shade, heatOf(strongest), smoothstep(.42, .92, light) * .7);
}

// A pure tint makes a figure glow inside its dark outline. A weak tint only shades the figure's own colours: there is nothing in
// between, since half of red on green would be brown.
vec3 dye(vec4 color) {
    float strongest = strongestOf(tint.rgb), weakest = weakestOf(tint.rgb);
    float light = lightOf(color.rgb);
    if (strongest < .02)
        return againstLight(color.rgb, light);
    if (has(color, SootMark))
        return warmedSoot(color.rgb, light, strongest, weakest);
    if (isSilhouette(color) && tint.a > .999)
        return doubled(light);
    if (color.a < 1. && !has(color, SparedMark))
        return echo(light, strongest);
    float purity = (strongest - weakest) / strongest;
    if (tint.a < .51 && purity > .4) // a faint copy is flat and bright, so that many of them add up to a glow
        return mix(tint.rgb, Flash, .22 + .2 * light);
    if (has(color, SparedMark) && purity >= .7)
        return sparedGlow(color.rgb, light, strongest);
    if (purity < .7 || light < .1)
        return color.rgb * mix(tint.rgb, vec3(strongest), .85 * smoothstep(0., .3, purity));
    return parted(glow(light, strongest, weakest, purity), color.rgb);
}

// A figure that is hit keeps its colours, so that the player still knows it: it is lighter as the blow lands, and its outline
// glows in the tint until the tint fades.
vec4 underBlow(vec4 color, vec4 dyed) {
    float strongest = strongestOf(tint.rgb), purity = strongest - weakestOf(tint.rgb);
    if (purity < .02 || tint.a < .999)
        return dyed;
    bool isOutline = distance(color.rgb, Outline) < .01;
    vec3 lit = min(color.rgb * (1. + .4 * step(.92, purity) * smoothstep(.0, .3, tint.r - tint.b)), 1.);
    return vec4(isOutline ? mix(color.rgb, heatOf(strongest) * tint.rgb, .6 * purity) : lit, dyed.a);
}

// The manners below share these two colours. Prepare makes them once for each pixel: without a graphics card, each pixel is put
// through all manners.
vec4 dyed, struck;
void Prepare(vec4 color) {
    vec4 plain = color;
    if (has(color, AirMark))
        color.a = 1.;
    bool isOpaque = has(color, SparedMark) || has(color, SootMark);
    float alpha = isOpaque ? 1. : has(color, ShadeMark) ? .6 : color.a;
    dyed = vec4(dye(color), alpha * tint.a);
    struck = underBlow(plain, dyed);
}

// A plain picture that keeps its light under a tint, as figures do.
vec4 Dyed(vec4 color) {
    return dyed;
}

// A figure in the colours of its palette.
vec4 Pallete(vec4 color) {
    return dyed;
}

vec4 Struck(vec4 color) {
    return struck;
}

// The after-image of a dash: the figure in four hard tones of the tint, with a dark outline. While the tint's alpha is below a
// half, it breaks up into horizontal lines. It is never half clear, since that would look brown on the street.
vec4 Afterimage(vec4 color) {
    float isThere = step(.6, color.a);
    if (tint.a < .5) { // a hot line, and broken ones that thicken it
        float row = floor(texel.y), band = mod(row, 4.);
        float run = fract(texel.x / 29. + chance(vec2(floor(row / 4.), 7.)));
        bool isLit = band == 1. ? run < .86 : band == 2. ? abs(run - .43) < .3 : band == 0. && abs(run - .43) < .14;
        return vec4(band == 1. ? min(tint.rgb * .8 + vec3(.42, .44, .36), 1.) : tint.rgb, isLit ? isThere : 0.);
    }
    float light = lightOf(color.rgb);
    bool isLine = light < .09 || has(color, EdgeMark);
    float tone = isLine ? 0. : light * .7 + .21;
    vec3 shown = tone < .25 ? deepTint() * .3 + vec3(.08, .03, .14)
        : tone < .5 ? deepTint() * .78 + vec3(0., .04, .2)
        : tone < .85 ? tint.rgb
        : min(tint.rgb * .7 + vec3(.6, .62, .5), 1.);
    return vec4(isLine ? shown : parted(shown, color.rgb), isThere);
}

// A picture that falls into flakes instead of fading: its dark parts tear open, and its bright parts shrink to glowing specks.
vec4 Flaking(vec4 color) {
    const float size = 13.; // of a flake, across
    vec2 pixel = floor(texel), grid = vec2(pixel.x + pixel.y, pixel.x - pixel.y) / size, within = abs(fract(grid) - .5) * 2.;
    float left = tint.a * 2.3 - chance(floor(grid)) * .95;
    if (left >= 1.)
        return vec4(color.rgb * tint.rgb, color.a);
    bool isSpeck = strongestOf(color.rgb) * color.a > .82 && max(within.x, within.y) < left + .3 * min(tint.a * 8., 1.);
    return vec4(min(color.rgb * 1.2, 1.), isSpeck ? 1. : 0.);
}

// An enemy in a crowd, from its front (depth 0) to its back (1). The rows further back are darker, but keep their colours. The
// fighter in front of the crowd is the brightest.
vec4 inCrowd(vec4 color, float depth) {
    bool isLine = tint.a > .999 && distance(color.rgb, Outline) < .01; // a blow lights only his contour
    return vec4((isLine ? color.rgb : struck.rgb) * mix(vec3(.86, .86, .9), vec3(.54, .54, .62), depth), struck.a);
}
vec4 Crowd0(vec4 color) {
    return inCrowd(color, 0.);
}
vec4 Crowd1(vec4 color) {
    return inCrowd(color, .33);
}
vec4 Crowd2(vec4 color) {
    return inCrowd(color, .67);
}
vec4 Crowd3(vec4 color) {
    return inCrowd(color, 1.);
}

// A beaten enemy is a flat dark shadow, which soon thins out, so that he looks harmless and hides no other enemy.
vec4 beaten(vec4 color, float thickness) {
    vec3 shade = vec3(.12, .08, .19) + vec3(.12, .1, .16) * step(.45, lightOf(color.rgb));
    return vec4(shade, step(.5, color.a) * tint.a * thickness);
}
vec4 Beaten0(vec4 color) {
    return beaten(color, .85);
}
vec4 Beaten1(vec4 color) {
    return beaten(color, .45);
}

// The fighter while a hit makes him blink: lighter, never darker.
vec4 Lit(vec4 color) {
    bool isOutline = distance(color.rgb, Outline) < .01;
    return vec4(isOutline ? color.rgb : min(color.rgb * 1.3 + .09, 1.), dyed.a);
}

// A passer-by: as faint as the house fronts behind him, and without the dark outline that the fighter and the enemies have.
vec4 Passing(vec4 color) {
    vec3 muted = mix(vec3(lightOf(color.rgb)), color.rgb, .4);
    return vec4((vec3(.15, .11, .2) + muted * vec3(.3, .27, .34)) * tint.rgb, step(.5, color.a) * tint.a);
}

// A street whose lamps, windows and signs stay on while the rest of it darkens.
vec4 Lamplit(vec4 color) {
    float glow = smoothstep(.5, .85, strongestOf(color.rgb));
    return vec4(color.rgb * mix(tint.rgb, vec3(1.), glow), color.a * tint.a);
}
