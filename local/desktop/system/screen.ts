import { EventEmitter } from 'node:events';
import { needReady } from '../desktop.ts';
import type { Rectangle } from '../window/options.ts';

/** Height of the task bar that a real desktop would have, in pixels. */
const TASK_BAR = 40;

/** The setting ZANDERLOOP_SCREEN gives the size of a screen that isn't there, for example 1366x768. */
const screenSize = (): { width: number; height: number } => {
  const [, width, height] = /^(\d+)x(\d+)$/.exec(process.env['ZANDERLOOP_SCREEN'] ?? '') ?? [];
  return width && height ? { width: Number(width), height: Number(height) } : { width: 1920, height: 1080 };
};

interface Display {
  id: number;
  label: string;
  bounds: Rectangle;
  workArea: Rectangle;
  size: { width: number; height: number };
  workAreaSize: { width: number; height: number };
  scaleFactor: number;
  rotation: number;
  internal: boolean;
}

const displayOf = (bounds: Rectangle, workArea: Rectangle, scaleFactor = 1): Display => ({
  id: 1,
  label: 'Screen',
  bounds,
  workArea,
  size: { width: bounds.width, height: bounds.height },
  workAreaSize: { width: workArea.width, height: workArea.height },
  scaleFactor,
  rotation: 0,
  internal: true,
});

class Screen extends EventEmitter {
  #displays: Display[] | null = null;

  /** What the browser found on a machine with screens. */
  use(found: { bounds: Rectangle; workArea: Rectangle; scaleFactor: number }[]): void {
    this.#displays = found.map(({ bounds, workArea, scaleFactor }) =>
      displayOf(bounds, workArea, scaleFactor),
    );
  }

  getAllDisplays(): Display[] {
    needReady('screen');
    const { width, height } = screenSize();
    const pretended = displayOf(
      { x: 0, y: 0, width, height },
      { x: 0, y: 0, width, height: height - TASK_BAR },
    );
    return this.#displays ?? [pretended];
  }

  getPrimaryDisplay(): Display {
    return this.getAllDisplays()[0]!;
  }

  getDisplayMatching(): Display {
    return this.getPrimaryDisplay();
  }

  getDisplayNearestPoint(): Display {
    return this.getPrimaryDisplay();
  }

  getCursorScreenPoint(): { x: number; y: number } {
    return { x: 0, y: 0 };
  }
}

export const screen = new Screen();

/** The same screen, as the browser wants to be told of it. */
export const screenSwitch = (): string => {
  const { width, height } = screenSize();
  return `{${width}x${height} workAreaBottom=${TASK_BAR}}`;
};
