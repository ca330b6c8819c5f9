// A full cover with one rounded window. All lengths are fractions of the cover's width.
uniform vec4 _Center;
uniform float _Width, _Height, _RoundRadius, _AspectRatio;

vec4 shade() {
    vec2 half_ = vec2(_Width, _Height) / 2.0;
    float radius = min(_RoundRadius, min(half_.x, half_.y));
    vec2 p = abs((vLocal - _Center.xy) * vec2(1.0, 1.0 / _AspectRatio)) - half_ + radius;
    float outside = length(max(p, 0.0)) + min(max(p.x, p.y), 0.0) - radius;
    float cover = _Width <= 0.0 || _Height <= 0.0 ? 1.0 : clamp(outside / fwidth(vLocal.x) + 0.5, 0.0, 1.0);
    return picture(vUv) * vColor * cover;
}
