import type { WebPreferences } from '../web/WebContents.ts';

export interface Size {
  width: number;
  height: number;
}

export interface Rectangle extends Size {
  x: number;
  y: number;
}

/** The window options that the launcher uses. `frame`, `skipTaskbar` and `resizable` have no effect here. */
export interface BrowserWindowOptions extends Partial<Rectangle> {
  minWidth?: number;
  minHeight?: number;
  maxWidth?: number;
  maxHeight?: number;
  title?: string;
  show?: boolean;
  frame?: boolean;
  transparent?: boolean;
  backgroundColor?: string;
  alwaysOnTop?: boolean;
  skipTaskbar?: boolean;
  minimizable?: boolean;
  resizable?: boolean;
  webPreferences?: WebPreferences;
}
