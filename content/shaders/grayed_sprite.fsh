void main() {
  vec4 shown = pictureColor() * tint;
  float gray = dot(shown, vec4(0.2, 0.3, 0.5, 0.1));
  gl_FragColor = vec4(vec3(min(gray, shown.a)), shown.a);
}
