void main() { placeCorner(); }
