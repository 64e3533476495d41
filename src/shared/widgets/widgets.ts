/// <reference types="vite/types/importMeta.d.ts" />
import type { Widget } from './widget.ts';

const files = import.meta.glob<Record<string, unknown>>(['./*.ts', '!./*.test.ts'], { eager: true });

const isWidget = (value: unknown): value is Widget =>
  typeof value === 'object' && value !== null && 'kind' in value && 'settings' in value;

/** All widgets by their kind, in the order of the asset library. Widgets that only games add come last. */
export const widgets: ReadonlyMap<string, Widget> = new Map(
  Object.values(files)
    .flatMap((file) => Object.values(file).filter(isWidget))
    .sort((a, b) => (a.library?.order ?? Infinity) - (b.library?.order ?? Infinity) || 0)
    .map((widget) => [widget.kind, widget] as const),
);

/** The widgets that the streamer can configure. The others only follow their game. */
export const editableWidgets: ReadonlyMap<string, Widget> = new Map(
  [...widgets].filter(([, { settings }]) => Object.values(settings).some(({ hidden }) => !hidden)),
);
