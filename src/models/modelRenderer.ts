import { WebGLRenderer, type WebGLRendererParameters } from 'three';

export interface FrameInfo {
  /** Size of the picture in the page's pixels */
  width: number;
  height: number;
  /** Since the frame before; 0 after a rest */
  seconds: number;
}

export interface View {
  /** Draws one frame. True asks for the next: nothing is drawn while nothing moves. */
  draw(renderer: WebGLRenderer, frame: FrameInfo): boolean;
  /** At most so many a second */
  fps?: number;
  /** Sharper screens get no more pixels than this many to one of the page's */
  maxPixelRatio?: number;
}

export interface ShownView {
  /** Call it whenever something has changed. */
  redraw(): void;
  remove(): void;
}

export interface ModelRenderer {
  /** Shows a view in an element, over those before it: only the last one moves, the others keep their last picture. */
  show(place: HTMLElement, view: View): ShownView;
  /** While the page is out of sight, nothing moves: a view is drawn once after each `redraw`. */
  setPaused(isResting: boolean): void;
}

/** A page that stood still mustn't jump. */
const LONGEST_STEP = 0.1;

interface Entry {
  place: HTMLElement;
  view: View;
  isSeen: boolean;
  still?: HTMLCanvasElement;
}

/**
 * The one drawing canvas of a page, which moves to whatever is to be drawn. Make one and keep it: a browser gives a
 * page about 16 of them and takes none back, so that later ones stay blank. Null where there is no WebGL.
 *
 * What a view sets on the renderer, such as its tone mapping, the next view finds there.
 */
export function createModelRenderer(parameters: WebGLRendererParameters = {}): ModelRenderer | null {
  const renderer = openRenderer(parameters);
  if (!renderer) return null;
  const canvas = renderer.domElement;
  const entries: Entry[] = [];
  let front: Entry | undefined;
  let frame = 0;
  let last: number | undefined;
  let rests = false;

  const draw = ({ place, view }: Entry, seconds: number) => {
    const [width, height] = [Math.max(1, place.clientWidth), Math.max(1, place.clientHeight)];
    const ratio = Math.min(window.devicePixelRatio || 1, view.maxPixelRatio ?? 2);
    const isFitting =
      canvas.width === Math.floor(width * ratio) && canvas.height === Math.floor(height * ratio);
    if (!isFitting) {
      renderer.setPixelRatio(ratio);
      renderer.setSize(width, height, false);
    }
    return view.draw(renderer, { width, height, seconds });
  };

  const ask = () => {
    frame ||= requestAnimationFrame(run);
  };
  const run = (now: number) => {
    frame = 0;
    if (!front?.isSeen) {
      last = undefined;
      return;
    }
    if (last !== undefined && now - last < 1000 / (front.view.fps ?? Infinity) - 1) return ask();
    const seconds = last === undefined ? 0 : Math.min(LONGEST_STEP, (now - last) / 1000);
    last = now;
    // One frame that fails isn't the last.
    let isMoving = true;
    try {
      isMoving = draw(front, seconds);
    } finally {
      if (isMoving && !rests) ask();
      else last = undefined;
    }
  };

  /** What lies under a dialog keeps its picture. */
  const leaveStill = (entry: Entry) => {
    draw(entry, 0);
    const still = document.createElement('canvas');
    still.width = canvas.width;
    still.height = canvas.height;
    still.style.cssText = canvas.style.cssText;
    still.getContext('2d')?.drawImage(canvas, 0, 0);
    canvas.replaceWith(still);
    entry.still = still;
  };

  const moveToLast = () => {
    const next = entries.at(-1);
    if (next === front) return;
    if (front && entries.includes(front)) leaveStill(front);
    front = next;
    last = undefined;
    if (!next) return canvas.remove();
    next.place.append(canvas);
    // In the same moment, so that it never shows what was drawn elsewhere.
    draw(next, 0);
    next.still?.remove();
    ask();
  };

  canvas.style.cssText = 'display: block; width: 100%; height: 100%';
  // While the graphics driver restarts, the browser shows a broken picture. Afterwards nothing may be moving.
  canvas.addEventListener('webglcontextlost', () => (canvas.style.visibility = 'hidden'));
  canvas.addEventListener('webglcontextrestored', () => {
    canvas.style.visibility = '';
    ask();
  });

  return {
    setPaused(isResting) {
      rests = isResting;
      ask();
    },
    show(place, view) {
      const entry: Entry = { place, view, isSeen: true };
      const redraw = () => {
        if (entry === front) ask();
      };
      const sight = new IntersectionObserver((changes) => {
        entry.isSeen = changes.at(-1)?.isIntersecting ?? true;
        redraw();
      });
      const size = new ResizeObserver(redraw);
      sight.observe(place);
      size.observe(place);
      entries.push(entry);
      moveToLast();
      return {
        redraw,
        remove() {
          const at = entries.indexOf(entry);
          if (at < 0) return;
          sight.disconnect();
          size.disconnect();
          entries.splice(at, 1);
          entry.still?.remove();
          moveToLast();
        },
      };
    },
  };
}

function openRenderer(parameters: WebGLRendererParameters): WebGLRenderer | null {
  try {
    return new WebGLRenderer({ antialias: true, ...parameters });
  } catch {
    return null;
  }
}
