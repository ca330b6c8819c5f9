// The picture moves within its own frame; what leaves on one side comes in on the other.
vec4 shade() {
    vec2 at = mix(uPart.xy, uPart.zw, fract(vLocal + uOffset));
    return textureGrad(uTexture, at, dFdx(vUv), dFdy(vUv)) * vColor;
}
