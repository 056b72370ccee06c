// Lights the street (_PrerendTex) with _Color where _TransitionTex is bright, and draws the figures in front of it (_MainTex) on
// top. _Alpha and _Cutoff, both 0..1, are the strength of the light.
uniform sampler2D _MainTex, _PrerendTex, _TransitionTex;
uniform vec4 _Color;
uniform float _Alpha, _Cutoff;
in vec2 point;
out vec4 result;
void main() {
    vec3 below = texture(_PrerendTex, point).rgb;
    float light = dot(below, vec3(.3, .59, .11));
    float strength = clamp(texture(_TransitionTex, point).r * _Alpha, 0., 1.) * clamp(_Cutoff, 0., 1.);
    vec3 lit = _Color.rgb * (.2 + light) + vec3(light * light);
    vec4 above = texture(_MainTex, point);
    result = vec4(mix(below, lit, strength) * (1. - above.a) + above.rgb, 1);
}
