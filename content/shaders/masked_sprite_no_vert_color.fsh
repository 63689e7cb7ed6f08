// Covers the picture with a colour, as far as the colour is opaque. The node's own colour doesn't count.
uniform vec4 maskColor;
void main() {
  vec4 shown = pictureColor() * tint.a;
  gl_FragColor = vec4(mix(shown.rgb, maskColor.rgb * shown.a, maskColor.a), shown.a);
}
