uniform vec4 colordelta;
void main() { gl_FragColor = pictureColor() * tint * vec4(colordelta.rgb, 1.0) * colordelta.a; }
