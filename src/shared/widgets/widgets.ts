/// <reference types="vite/types/importMeta.d.ts" />
import type { Widget } from './widget.ts';

const files = import.meta.glob<Record<string, unknown>>(['./*.ts', '!./*.test.ts'], { eager: true });

const isWidget = (value: unknown): value is Widget =>
  typeof value === 'object' && value !== null && 'kind' in value && 'settings' in value;

/** Every widget by its kind, in the asset library's order; those that only games bring along come last. */
export const widgets: ReadonlyMap<string, Widget> = new Map(
  Object.values(files)
    .flatMap((file) => Object.values(file).filter(isWidget))
    .sort((a, b) => (a.library?.order ?? Infinity) - (b.library?.order ?? Infinity) || 0)
    .map((widget) => [widget.kind, widget] as const),
);

/** Those that the streamer can set up; the others follow their game alone. */
export const editableWidgets: ReadonlyMap<string, Widget> = new Map(
  [...widgets].filter(([, { settings }]) => Object.values(settings).some(({ hidden }) => !hidden)),
);
