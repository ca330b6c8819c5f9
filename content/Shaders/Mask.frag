// The shape of a mask: only the picture's alpha counts, the colour chooses the channel.
vec4 shade() {
    return vColor * picture(vUv).a;
}
