// Covers the picture with a colour, as far as the colour is opaque.
uniform vec4 maskColor;
void main() {
  vec4 shown = pictureColor() * tint;
  gl_FragColor = vec4(mix(shown.rgb, maskColor.rgb * shown.a, maskColor.a), shown.a);
}
