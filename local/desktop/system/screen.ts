import { EventEmitter } from 'node:events';
import { throwIfAppIsStarting } from '../processState.ts';
import type { Rectangle } from '../window/options.ts';

/** Height of the simulated task bar, in pixels. */
const TASK_BAR_HEIGHT = 40;

/**
 * The size of the simulated screen. It can be set with the environment variable ZANDERLOOP_SCREEN, e.g.
 * `1366x768`.
 */
const readScreenSize = (): { width: number; height: number } => {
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

const createDisplay = (bounds: Rectangle, workArea: Rectangle, scaleFactor = 1): Display => ({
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
  #realDisplays: Display[] | null = null;

  /** Sets the computer's real displays, as the browser reports them. */
  setDisplays(realDisplays: { bounds: Rectangle; workArea: Rectangle; scaleFactor: number }[]): void {
    this.#realDisplays = realDisplays.map(({ bounds, workArea, scaleFactor }) =>
      createDisplay(bounds, workArea, scaleFactor),
    );
  }

  getAllDisplays(): Display[] {
    throwIfAppIsStarting('screen');
    const { width, height } = readScreenSize();
    const simulatedDisplay = createDisplay(
      { x: 0, y: 0, width, height },
      { x: 0, y: 0, width, height: height - TASK_BAR_HEIGHT },
    );
    return this.#realDisplays ?? [simulatedDisplay];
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

/** The simulated screen as the value of Chromium's switch `screen-info`. */
export const getScreenSwitchValue = (): string => {
  const { width, height } = readScreenSize();
  return `{${width}x${height} workAreaBottom=${TASK_BAR_HEIGHT}}`;
};
