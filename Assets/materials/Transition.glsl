// Covers the street (_PrerendTex) with _Color while _Cutoff goes from 0 to 1, and draws the figures in front of it (_MainTex) on
// top. Places where _TransitionTex is dark are covered first. _Alpha is the opacity of the cover. Where _TransitionTex is grey, the
// cover is plain; where it is red, it is the negative of what lies below; where blue and green differ, it is a curtain with folds
// and a gold fringe.
uniform sampler2D _MainTex, _PrerendTex, _TransitionTex;
uniform vec4 _Color;
uniform float _Alpha, _Cutoff;
in vec2 point;
out vec4 result;
void main() {
    vec3 below = texture(_PrerendTex, point).rgb;
    vec4 shape = texelFetch(_TransitionTex, ivec2(point * vec2(textureSize(_TransitionTex, 0))), 0); // without blending
    float light = dot(below, vec3(.3, .59, .11));
    // The street is dark, so in a plain negative all of it would be bright. Here only outlines and shadows turn bright.
    float dark = 1. - smoothstep(.04, .56, light);
    vec3 negative = _Color.rgb * (.1 + dark) + .6 * pow(dark, 14.);
    float folds = shape.b - shape.g;
    vec3 cloth = _Color.rgb * (1. + 1.7 * folds);
    if (folds != 0. && _Cutoff < 1. && _Cutoff - shape.r < .034) // the fringe at the edge of the cloth
        cloth = _Cutoff - shape.r < .022 ? vec3(1., .82, .29) : vec3(.54, .29, .12);
    vec3 cover = mix(cloth, min(negative, 1.), shape.r < 1. ? 0. : 1. - shape.g);
    float isCovered = _Cutoff > 0. && shape.r <= _Cutoff ? 1. : 0.;
    vec4 above = texture(_MainTex, point);
    result = vec4(mix(below, cover, isCovered * clamp(_Alpha, 0., 1.)) * (1. - above.a) + above.rgb, 1);
}
