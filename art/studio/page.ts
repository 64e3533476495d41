import { bake, fingerprint } from './bake.ts';
import { darkroom } from './develop.ts';
import { encode } from './encode.ts';
import { openScreen } from './screen.ts';
import type { Pictures } from './shot.ts';

export interface Order {
  /** Group and name: `puddle/wave`. */
  id: string;
  turns: number;
  /** Skips the render when the scene still has this print. */
  known?: string;
}

export interface Delivery {
  file: string;
  print: string;
  /** Base64; absent when nothing changed. */
  bytes?: string;
  seconds: number;
}

/** What scripts/art.mjs calls in the headless browser. */
export function openStudio(groups: Record<string, Pictures>) {
  let develop: ReturnType<typeof darkroom> | undefined;
  return {
    ids: () =>
      Object.entries(groups).flatMap(([group, all]) => Object.keys(all).map((name) => `${group}/${name}`)),
    async render({ id, turns, known }: Order): Promise<Delivery> {
      const start = performance.now();
      const [group = '', name = ''] = id.split('/');
      const picture = groups[group]?.[name];
      if (!picture) throw new Error(`No picture is called ${id}`);
      const shot = picture.draw();
      const baked = bake(shot.things);
      const { draw: _draw, ...frame } = picture;
      const print = fingerprint(baked, { ...shot, things: undefined, frame });
      const done = () => (performance.now() - start) / 1000;
      if (print === known) return { file: picture.file, print, seconds: done() };
      develop ??= darkroom(openScreen());
      const [width, height] = picture.size;
      const pixels = develop(shot, baked, { width, height, turns });
      const bytes = await encode(pixels, width, height, picture);
      let text = '';
      for (let i = 0; i < bytes.length; i += 32768)
        text += String.fromCharCode(...bytes.subarray(i, i + 32768));
      return { file: picture.file, print, bytes: btoa(text), seconds: done() };
    },
  };
}
