/** Puts white paper behind the thing and `wide` pixels round it, with a smooth edge. */
export function onPaper(
  pixels: Uint8ClampedArray<ArrayBuffer>,
  width: number,
  height: number,
  wide: number,
): Uint8ClampedArray<ArrayBuffer> {
  const reach = Math.ceil(wide);
  const brush: [number, number, number][] = [];
  for (let y = -reach; y <= reach; y++) {
    for (let x = -reach; x <= reach; x++) {
      // The brush fades out over the last pixel. With a `wide` of 3, a distance of 2.5 counts
      // fully, 3 counts half and 3.5 not at all.
      const share = Math.min(1, wide + 0.5 - Math.hypot(x, y));
      if (share > 0) brush.push([x, y, share]);
    }
  }
  const paper = new Float32Array(width * height);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const alpha = pixels[(y * width + x) * 4 + 3] ?? 0;
      if (alpha === 0 || (alpha === 255 && isInside(pixels, width, height, x, y))) continue;
      for (const [dx, dy, share] of brush) {
        const [toX, toY] = [x + dx, y + dy];
        if (toX < 0 || toY < 0 || toX >= width || toY >= height) continue;
        const at = toY * width + toX;
        // Taking the maximum keeps overlapping brush strokes from adding up to a hard edge.
        paper[at] = Math.max(paper[at] ?? 0, alpha * share);
      }
    }
  }
  const cut = new Uint8ClampedArray(pixels);
  for (let i = 0; i < paper.length; i++) {
    const own = (pixels[i * 4 + 3] ?? 0) / 255;
    const whole = Math.max(own, (paper[i] ?? 0) / 255);
    if (whole === 0) continue;
    for (let part = 0; part < 3; part++) {
      // The paper fills only the alpha that the thing leaves free. A channel of 100 with `own` 0.5
      // and `whole` 1 becomes 100 * 0.5 + 255 * 0.5 = 177.5. Dividing by `whole` keeps the colour
      // independent of the alpha.
      cut[i * 4 + part] = ((pixels[i * 4 + part] ?? 0) * own + 255 * (whole - own)) / whole;
    }
    cut[i * 4 + 3] = whole * 255;
  }
  return cut;
}

/** Only the outline needs to be widened. */
function isInside(pixels: Uint8ClampedArray, width: number, height: number, x: number, y: number): boolean {
  // The picture's border counts as outside, so opaque pixels there are still brushed.
  return [
    [x - 1, y],
    [x + 1, y],
    [x, y - 1],
    [x, y + 1],
  ].every(
    ([nextX = 0, nextY = 0]) =>
      nextX >= 0 &&
      nextY >= 0 &&
      nextX < width &&
      nextY < height &&
      pixels[(nextY * width + nextX) * 4 + 3] === 255,
  );
}
