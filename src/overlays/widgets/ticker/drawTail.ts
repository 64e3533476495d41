import type { getBannerSizes } from './bannerSizes.ts';

/**
 * Draws one end of a ribbon, which has a notch. It is darkest beside the ribbon, which casts a shadow on it.
 */
export const drawTail = (
  drawing: SVGSVGElement,
  { tail, plate, outline }: Pick<ReturnType<typeof getBannerSizes>, 'tail' | 'plate' | 'outline'>,
  isLeft: boolean,
): void => {
  const [width, height] = [tail + 0.3 * plate, 0.78 * plate];
  const [edge, notch] = [outline / 2, 0.42 * tail];
  const mirrorX = (x: number): number => (isLeft ? x : width - x);
  const corners = [
    [width - edge, edge],
    [edge, edge],
    [notch, height / 2],
    [edge, height - edge],
    [width - edge, height - edge],
  ] as const;
  const points = corners.map(([x, y]) => `${mirrorX(x).toFixed(2)},${y.toFixed(2)}`).join(' ');
  const id = isLeft ? 'left' : 'right';
  const [startX, endX] = isLeft ? [1, 0] : [0, 1];
  // This markup only contains numbers and ids from the code, and no text that somebody has typed.
  drawing.innerHTML = `<linearGradient id="${id}" x1="${startX}" x2="${endX}">
    <stop class="under" /><stop class="fold" offset="0.45" /><stop class="end" offset="1" />
  </linearGradient>
  <polygon points="${points}" fill="url(#${id})" stroke="#0a0810" stroke-width="${outline.toFixed(2)}" stroke-linejoin="round" />`;
  drawing.setAttribute('viewBox', `0 0 ${width.toFixed(2)} ${height.toFixed(2)}`);
};
