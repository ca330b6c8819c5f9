// A soft bright band across the graphic. _Location goes from 0, before it, to 1, past it; _Rotation is in degrees; _Gloss
// turns the light from white to the picture's own colour.
uniform float _Location, _Width, _Softness, _Brightness, _Gloss, _Rotation;

vec4 shade() {
    vec4 c = picture(vUv) * vColor;
    float turn = radians(_Rotation);
    vec2 way = normalize(vec2(cos(turn) * uBounds.w / uBounds.z, sin(turn)));
    float at = dot(vLocal - 0.5, way) + 0.5;
    float band = 1.0 - clamp(abs(at - (_Location * 2.0 - 0.5)) / max(_Width, 1e-4), 0.0, 1.0);
    float light = smoothstep(0.0, max(_Softness, 0.01) * 2.0, band) * _Brightness;
    c.rgb = min(c.rgb + light * mix(vec3(c.a), c.rgb * 1.5, _Gloss), vec3(c.a));
    return c;
}
