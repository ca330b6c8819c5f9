// A full cover with one window that reaches _Width and _Height from its middle. With _Ellipse 2 it is an ellipse; the higher,
// the squarer.
uniform vec4 _Center;
uniform float _Width, _Height, _Ellipse;

vec4 shade() {
    vec2 reach = max(vec2(_Width, _Height), vec2(1e-4));
    vec2 p = abs(uBounds.xy + vLocal * uBounds.zw - _Center.xy) / reach;
    float power = max(_Ellipse, 1.0);
    float outside = pow(pow(p.x, power) + pow(p.y, power), 1.0 / power) - 1.0;
    float cover = _Width <= 0.0 || _Height <= 0.0 ? 1.0 : clamp(outside / max(fwidth(outside), 1e-5) + 0.5, 0.0, 1.0);
    return picture(vUv) * vColor * cover;
}
