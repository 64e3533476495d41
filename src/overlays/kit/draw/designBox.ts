export interface DesignBoxOptions {
  /** Design pixels */
  width: number;
  height: number;
  /** The smallest scale; 0 for none */
  floor?: number;
  /** The share of the frame that the box may take */
  factor?: number;
  /** Takes the frame's shape instead of leaving room beside itself: `width` and `height` are the least it gets */
  fills?: boolean;
  /** Runs after every change of the scale, for what is drawn in the screen's pixels */
  onScale?: (k: number) => void;
}

export interface DesignBox {
  /** Screen pixels to one design pixel. Lengths of an effect on a full-frame canvas are multiplied by it */
  k(): number;
  /** A design point in window pixels, without reading the layout */
  toScreen(x: number, y: number): { x: number; y: number };
}

/**
 * Scales a `wk-box` as one object into whatever frame the streamer drags: centered, never stretched, and nothing
 * inside is laid out again.
 */
export const designBox = (
  element: HTMLElement,
  { width, height, floor = 0.1, factor = 1, fills = false, onScale }: DesignBoxOptions,
): DesignBox => {
  let k = 1;
  let size = { width, height };
  element.classList.add('wk-box');
  const scale = (): void => {
    k = Math.max(floor, Math.min(window.innerWidth / width, window.innerHeight / height) * factor);
    if (fills) {
      size = {
        width: Math.max(width, (window.innerWidth * factor) / k),
        height: Math.max(height, (window.innerHeight * factor) / k),
      };
    }
    element.style.width = `${size.width}px`;
    element.style.height = `${size.height}px`;
    element.style.setProperty('--k', k.toFixed(4));
    onScale?.(k);
  };
  window.addEventListener('resize', scale);
  scale();
  return {
    k: () => k,
    toScreen: (x, y) => ({
      x: window.innerWidth / 2 + (x - size.width / 2) * k,
      y: window.innerHeight / 2 + (y - size.height / 2) * k,
    }),
  };
};
