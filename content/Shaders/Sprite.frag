vec4 shade() {
    return picture(vUv) * vColor;
}
