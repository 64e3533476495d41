export interface ScaledBoxOptions {
  /** The size for which the widget is designed. These lengths are called design pixels. */
  width: number;
  height: number;
  /** The smallest scale; 0 for no limit. */
  minScale?: number;
  /** How much of the page's window the box may take, from 0 to 1. */
  maxWindowShare?: number;
  /** If true, the box takes the window's shape, and `width` and `height` are only its smallest size. */
  fillsWindow?: boolean;
  /** Called at the start and after every change of the scale. */
  onScaleChange?: (scale: number) => void;
}

export interface ScaledBox {
  /**
   * Returns the size of a design pixel on the page, in px. If you draw on a canvas outside the box, multiply
   * all lengths by this size.
   */
  scale(): number;
  /**
   * Converts a point of the box from design pixels to px of the page. Unlike `getBoundingClientRect`, it
   * needs no reflow.
   */
  toScreen(x: number, y: number): { x: number; y: number };
}

/**
 * For a widget that is designed for one fixed size. Centers its element in the window, and scales it as a
 * whole to any size that the streamer chooses. So nothing inside the element has to adapt.
 */
export const createScaledBox = (
  element: HTMLElement,
  {
    width: designWidth,
    height: designHeight,
    minScale = 0.1,
    maxWindowShare = 1,
    fillsWindow = false,
    onScaleChange,
  }: ScaledBoxOptions,
): ScaledBox => {
  let scale = 1;
  let size = { width: designWidth, height: designHeight };
  element.classList.add('wk-box');
  const updateScale = (): void => {
    scale = Math.max(
      minScale,
      Math.min(window.innerWidth / designWidth, window.innerHeight / designHeight) * maxWindowShare,
    );
    if (fillsWindow) {
      size = {
        width: Math.max(designWidth, (window.innerWidth * maxWindowShare) / scale),
        height: Math.max(designHeight, (window.innerHeight * maxWindowShare) / scale),
      };
    }
    element.style.width = `${size.width}px`;
    element.style.height = `${size.height}px`;
    element.style.setProperty('--k', scale.toFixed(4));
    onScaleChange?.(scale);
  };
  window.addEventListener('resize', updateScale);
  updateScale();
  return {
    scale: () => scale,
    toScreen: (x, y) => ({
      x: window.innerWidth / 2 + (x - size.width / 2) * scale,
      y: window.innerHeight / 2 + (y - size.height / 2) * scale,
    }),
  };
};
