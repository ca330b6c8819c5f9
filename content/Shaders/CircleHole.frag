// A full cover with one round window: its middle and radius (_Slider) are in the cover's own units.
uniform vec4 _Center;
uniform float _Slider;

vec4 shade() {
    vec2 p = uBounds.xy + vLocal * uBounds.zw - _Center.xy;
    float cover = _Slider <= 0.0 ? 1.0 : clamp((length(p) - _Slider) / fwidth(p.x) + 0.5, 0.0, 1.0);
    return picture(vUv) * vColor * cover;
}
