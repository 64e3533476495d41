import type { getBannerSizes } from './bannerSizes.ts';

/**
 * Draws one end of a ribbon, which has a notch. It is darkest beside the ribbon, which casts a shadow on it.
 */
export const drawTail = (
  svg: SVGSVGElement,
  {
    tail: tailWidth,
    plate: plateHeight,
    outline: outlineWidth,
  }: Pick<ReturnType<typeof getBannerSizes>, 'tail' | 'plate' | 'outline'>,
  isLeft: boolean,
): void => {
  const [width, height] = [tailWidth + 0.3 * plateHeight, 0.78 * plateHeight];
  const [strokeInset, notchDepth] = [outlineWidth / 2, 0.42 * tailWidth];
  const mirrorX = (x: number): number => (isLeft ? x : width - x);
  const corners = [
    [width - strokeInset, strokeInset],
    [strokeInset, strokeInset],
    [notchDepth, height / 2],
    [strokeInset, height - strokeInset],
    [width - strokeInset, height - strokeInset],
  ] as const;
  const points = corners.map(([x, y]) => `${mirrorX(x).toFixed(2)},${y.toFixed(2)}`).join(' ');
  const id = isLeft ? 'left' : 'right';
  const [startX, endX] = isLeft ? [1, 0] : [0, 1];
  // This markup only contains numbers and ids from the code, and no text that somebody has typed.
  svg.innerHTML = `<linearGradient id="${id}" x1="${startX}" x2="${endX}">
    <stop class="under" /><stop class="fold" offset="0.45" /><stop class="end" offset="1" />
  </linearGradient>
  <polygon points="${points}" fill="url(#${id})" stroke="#0a0810" stroke-width="${outlineWidth.toFixed(2)}" stroke-linejoin="round" />`;
  svg.setAttribute('viewBox', `0 0 ${width.toFixed(2)} ${height.toFixed(2)}`);
};
