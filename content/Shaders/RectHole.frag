// A full cover with one rounded window, whose edge glows. All lengths are fractions of the cover's width.
uniform vec4 _Center;
uniform float _Width, _Height, _RoundRadius, _AspectRatio;

vec4 shade() {
    vec2 half_ = vec2(_Width, _Height) / 2.0;
    float radius = min(_RoundRadius, min(half_.x, half_.y));
    vec2 p = abs((vLocal - _Center.xy) * vec2(1.0, 1.0 / _AspectRatio)) - half_ + radius;
    float outside = length(max(p, 0.0)) + min(max(p.x, p.y), 0.0) - radius;
    float cover = _Width <= 0.0 || _Height <= 0.0 ? 1.0 : clamp(outside / fwidth(vLocal.x) + 0.5, 0.0, 1.0);
    vec4 c = picture(vUv) * vColor * cover;
    float glow = _Width <= 0.0 || _Height <= 0.0 ? 0.0 : cover * exp(-max(outside, 0.0) / 0.008);
    return c + vec4(1.0, 0.85, 0.5, 0.0) * glow * vColor.a;
}
