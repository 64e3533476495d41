/**
 * Puts white paper behind a thing, with a rim of `rimWidth` pixels around it, like a sticker. The edge is
 * smooth.
 */
export function addPaperRim(
  pixels: Uint8ClampedArray<ArrayBuffer>,
  width: number,
  height: number,
  rimWidth: number,
): Uint8ClampedArray<ArrayBuffer> {
  const brushSize = Math.ceil(rimWidth);
  const brush: [number, number, number][] = [];
  for (let y = -brushSize; y <= brushSize; y++) {
    for (let x = -brushSize; x <= brushSize; x++) {
      const share = Math.min(1, rimWidth + 0.5 - Math.hypot(x, y));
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
        const index = toY * width + toX;
        paper[index] = Math.max(paper[index] ?? 0, alpha * share);
      }
    }
  }
  const result = new Uint8ClampedArray(pixels);
  for (let i = 0; i < paper.length; i++) {
    const ownAlpha = (pixels[i * 4 + 3] ?? 0) / 255;
    const totalAlpha = Math.max(ownAlpha, (paper[i] ?? 0) / 255);
    if (totalAlpha === 0) continue;
    for (let channel = 0; channel < 3; channel++) {
      result[i * 4 + channel] =
        ((pixels[i * 4 + channel] ?? 0) * ownAlpha + 255 * (totalAlpha - ownAlpha)) / totalAlpha;
    }
    result[i * 4 + 3] = totalAlpha * 255;
  }
  return result;
}

/** All neighbours of this pixel are opaque. Such pixels can be skipped: only the outline creates the rim. */
function isInside(pixels: Uint8ClampedArray, width: number, height: number, x: number, y: number): boolean {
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
