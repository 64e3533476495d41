import { WebGLRenderer, type WebGLRendererParameters } from 'three';

// Draws 3D views into elements of a page, with a single canvas.
//
// Browsers allow only about 16 WebGL canvases in a page, and don't free them: further ones stay blank. So all
// views share one canvas, which is moved into the element of the latest view. The earlier views keep a
// picture of their last frame.
//
// Example: a page shows a room, and then opens a dialog with a turning figure. While the dialog is open, the
// canvas is in the dialog, and the room behind it is a still picture. When the dialog closes, the canvas
// moves back.

/** What a view needs to draw a frame. */
export interface FrameInfo {
  /** The size of the element, in px. */
  width: number;
  height: number;
  /** The time since the previous frame; 0 after a pause. */
  seconds: number;
}

export interface View {
  /** Draws one frame. Return true if something is moving, so that another frame is needed. */
  draw(renderer: WebGLRenderer, frame: FrameInfo): boolean;
  /** The highest number of frames per second. */
  fps?: number;
  /**
   * The highest number of canvas pixels per px, to save processor time on high-resolution screens. By default
   * 2.
   */
  maxPixelRatio?: number;
}

export interface ShownView {
  /** Draws the view again. Call this when something has changed. */
  redraw(): void;
  remove(): void;
}

export interface ModelRenderer {
  /** Shows a view in an element. It becomes the latest view, so all others stop moving. */
  show(element: HTMLElement, view: View): ShownView;
  /** While the renderer is paused, nothing moves: views are only drawn once after each `redraw`. */
  setPaused(isPaused: boolean): void;
}

/**
 * The longest time that a view gets for one frame, in seconds. Otherwise everything would jump after a long
 * frame.
 */
const MAX_FRAME_SECONDS = 0.1;

interface Entry {
  element: HTMLElement;
  view: View;
  /** Whether the element is in the visible part of the page. */
  isVisible: boolean;
  /** The picture of the last frame, while another view has the canvas. */
  picture?: HTMLCanvasElement;
}

/**
 * Creates the renderer of a page. Call this only once in a page. Returns null if the computer doesn't support
 * WebGL.
 *
 * If a view changes settings of the `WebGLRenderer`, such as its tone mapping, they also apply to later
 * views.
 */
export function createModelRenderer(parameters: WebGLRendererParameters = {}): ModelRenderer | null {
  const renderer = createRenderer(parameters);
  if (!renderer) return null;
  const canvas = renderer.domElement;
  /** All views, the latest one last. */
  const entries: Entry[] = [];
  /** The view that has the canvas. */
  let activeEntry: Entry | undefined;
  let frameRequest = 0;
  let previousTime: number | undefined;
  let isPaused = false;

  const draw = ({ element, view }: Entry, seconds: number) => {
    const [width, height] = [Math.max(1, element.clientWidth), Math.max(1, element.clientHeight)];
    const pixelRatio = Math.min(window.devicePixelRatio || 1, view.maxPixelRatio ?? 2);
    const hasRightSize =
      canvas.width === Math.floor(width * pixelRatio) && canvas.height === Math.floor(height * pixelRatio);
    if (!hasRightSize) {
      renderer.setPixelRatio(pixelRatio);
      renderer.setSize(width, height, false);
    }
    return view.draw(renderer, { width, height, seconds });
  };

  const requestFrame = () => {
    frameRequest ||= requestAnimationFrame(drawFrame);
  };
  const drawFrame = (now: number) => {
    frameRequest = 0;
    if (!activeEntry?.isVisible) {
      previousTime = undefined;
      return;
    }
    const minFrameMs = 1000 / (activeEntry.view.fps ?? Infinity) - 1;
    if (previousTime !== undefined && now - previousTime < minFrameMs) return requestFrame();
    const seconds = previousTime === undefined ? 0 : Math.min(MAX_FRAME_SECONDS, (now - previousTime) / 1000);
    previousTime = now;
    // If `draw` throws, still request the next frame: the error may not occur again.
    let isMoving = true;
    try {
      isMoving = draw(activeEntry, seconds);
    } finally {
      if (isMoving && !isPaused) requestFrame();
      else previousTime = undefined;
    }
  };

  /** Replaces the canvas in a view's element by a picture of it. */
  const leavePicture = (entry: Entry) => {
    draw(entry, 0);
    const picture = document.createElement('canvas');
    picture.width = canvas.width;
    picture.height = canvas.height;
    picture.style.cssText = canvas.style.cssText;
    picture.getContext('2d')?.drawImage(canvas, 0, 0);
    canvas.replaceWith(picture);
    entry.picture = picture;
  };

  const moveCanvasToLatestView = () => {
    const latestEntry = entries.at(-1);
    if (latestEntry === activeEntry) return;
    if (activeEntry && entries.includes(activeEntry)) leavePicture(activeEntry);
    activeEntry = latestEntry;
    previousTime = undefined;
    if (!latestEntry) return canvas.remove();
    latestEntry.element.append(canvas);
    // Draw at once. Otherwise the canvas would show the previous view for a moment.
    draw(latestEntry, 0);
    latestEntry.picture?.remove();
    requestFrame();
  };

  canvas.style.cssText = 'display: block; width: 100%; height: 100%';
  // While the graphics driver restarts, browsers show a broken picture, so hide the canvas. Draw again
  // afterwards, because the view may not be moving.
  canvas.addEventListener('webglcontextlost', () => (canvas.style.visibility = 'hidden'));
  canvas.addEventListener('webglcontextrestored', () => {
    canvas.style.visibility = '';
    requestFrame();
  });

  return {
    setPaused(shouldPause) {
      isPaused = shouldPause;
      requestFrame();
    },
    show(element, view) {
      const entry: Entry = { element, view, isVisible: true };
      const redraw = () => {
        if (entry === activeEntry) requestFrame();
      };
      const visibilityObserver = new IntersectionObserver((changes) => {
        entry.isVisible = changes.at(-1)?.isIntersecting ?? true;
        redraw();
      });
      const sizeObserver = new ResizeObserver(redraw);
      visibilityObserver.observe(element);
      sizeObserver.observe(element);
      entries.push(entry);
      moveCanvasToLatestView();
      return {
        redraw,
        remove() {
          const index = entries.indexOf(entry);
          if (index < 0) return;
          visibilityObserver.disconnect();
          sizeObserver.disconnect();
          entries.splice(index, 1);
          entry.picture?.remove();
          moveCanvasToLatestView();
        },
      };
    },
  };
}

function createRenderer(parameters: WebGLRendererParameters): WebGLRenderer | null {
  try {
    return new WebGLRenderer({ antialias: true, ...parameters });
  } catch {
    return null;
  }
}
