import { bake, fingerprint } from './bake.ts';
import { darkroom } from './develop.ts';
import { encode, fullPng } from './encode.ts';
import { encodeIcon, type IconLayer } from './encodeIcon.ts';
import { openScreen } from './screen.ts';
import type { Picture, Pictures } from './shot.ts';

export interface Order {
  /** Group and name: `puddle/wave`. */
  id: string;
  /** How many renders are averaged. Large pictures need fewer: nobody looks at their single pixels. */
  turns?: number;
  /** Skips the render when the scene still has this print. */
  known?: string;
  /** Only takes the print. */
  accept?: boolean;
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

  const photograph = (picture: Picture, [width, height]: readonly [number, number], turns: number) => {
    const shot = picture.draw(width);
    develop ??= darkroom(openScreen());
    return develop(shot, bake(shot.things, shot.view?.from), { width, height, turns });
  };

  const icon = async (picture: Picture, sizes: readonly number[], turns: number) => {
    const layers: IconLayer[] = [];
    for (const size of sizes) {
      const pixels = photograph(picture, [size, size], turns);
      layers.push({ size, pixels, ...(size >= 64 && { png: await fullPng(pixels, size, size) }) });
    }
    return encodeIcon(layers);
  };

  const printOf = (picture: Picture) => {
    const sizes = picture.sizes ?? [picture.size[0]];
    const { draw, ...frame } = picture;
    return sizes
      .map((size) => {
        const { things, ...settings } = draw(size);
        return fingerprint(bake(things, settings.view?.from), { settings, frame });
      })
      .join('');
  };

  return {
    list: () =>
      Object.entries(groups).flatMap(([group, all]) =>
        Object.entries(all).map(([name, { file }]) => ({ id: `${group}/${name}`, file })),
      ),
    async render({ id, turns: asked, known, accept }: Order): Promise<Delivery> {
      const start = performance.now();
      const [group = '', name = ''] = id.split('/');
      const picture = groups[group]?.[name];
      if (!picture) throw new Error(`No picture is called ${id}`);
      const print = printOf(picture);
      const seconds = () => (performance.now() - start) / 1000;
      if (accept || print === known) return { file: picture.file, print, seconds: seconds() };
      const [width, height] = picture.size;
      const turns = asked ?? (Math.max(width, height) > 700 ? 24 : 44);
      const bytes = picture.sizes
        ? await icon(picture, picture.sizes, turns)
        : await encode(photograph(picture, picture.size, turns), width, height, picture);
      let text = '';
      for (let i = 0; i < bytes.length; i += 32768)
        text += String.fromCharCode(...bytes.subarray(i, i + 32768));
      return { file: picture.file, print, bytes: btoa(text), seconds: seconds() };
    },
  };
}
