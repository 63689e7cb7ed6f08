void main() { gl_FragColor = pictureColor() * tint; }
