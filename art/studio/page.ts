import { bake, type Baked, fingerprint } from './bake.ts';
import { ownShape, seenAt } from './camera.ts';
import { darkroom, programsFor } from './develop.ts';
import { loadDisplay, withDisplay } from './display.ts';
import { encode, fullPng, type Photo } from './encode.ts';
import { encodeIcon, type IconLayer } from './encodeIcon.ts';
import { encodeModel } from './model.ts';
import { photographModel } from './modelPhoto.ts';
import { onPaper } from './paper.ts';
import { openScreen } from './screen.ts';
import type { Picture, Pictures, Shot } from './shot.ts';

export interface Order {
  /** Group and name: `puddle/wave`, `covers/pony-derby/wide`. */
  id: string;
  /** How many renders are averaged, where it isn't the usual number. */
  turns?: number;
  /** Draws it no wider than this: a quick look. */
  widest?: number;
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
  /** What a model looks like: base64 of a PNG. */
  photo?: string;
  seconds: number;
}

const widthOf = ({ size }: Picture) => (typeof size === 'number' ? size : size[0]);

function narrowed(size: Picture['size'], widest = Infinity): Picture['size'] {
  if (typeof size === 'number') return Math.min(size, widest);
  const share = Math.min(1, widest / size[0]);
  return [Math.round(size[0] * share), Math.round(size[1] * share)];
}

/** Large pictures need fewer renders: nobody looks at their single pixels. */
const usualTurns = ({ size, turns }: Picture) => turns ?? (Math.max(...[size].flat()) > 700 ? 16 : 44);

interface Scene {
  shot: Shot;
  baked: Baked;
}

function base64(bytes: Uint8Array): string {
  let text = '';
  for (let i = 0; i < bytes.length; i += 32768) text += String.fromCharCode(...bytes.subarray(i, i + 32768));
  return btoa(text);
}

/** What scripts/art.mjs calls in the headless browser. */
export function openStudio(groups: Record<string, Pictures>) {
  let develop: ReturnType<typeof darkroom> | undefined;

  /** Drawing a scene can take longer than photographing it: it is done once for the print and the picture. */
  const scene = (picture: Picture, width: number) => {
    const shot = picture.draw(width);
    return { shot, baked: bake(shot.things, shot.view?.from) };
  };

  const photograph = (
    { shot, baked }: Scene,
    { paper = 0 }: Pick<Picture, 'paper'>,
    size: Picture['size'],
    turns: number,
  ): Photo => {
    develop ??= darkroom(openScreen());
    const [width, height] = typeof size === 'number' ? ownShape(shot, baked.corners, size) : size;
    // Smooth edges reach a pixel further than the thing.
    const whole = { ...shot, ...(typeof size === 'number' && { fill: 1 - (2 * paper + 3) / size }) };
    const pixels = develop(whole, baked, { width, height, turns });
    return { pixels: paper ? onPaper(pixels, width, height, paper) : pixels, width, height };
  };

  /** What lies flat over a photo. The counted toy is photographed by itself, like a sticker. */
  const displayOf = async ({ shot }: Scene) => {
    const { display } = shot;
    if (!display) return;
    const things = [display.toy()];
    const toy = { shot: { things, view: { from: [0, 1, 16], lens: 16 } as const }, baked: bake(things) };
    const pictures = await loadDisplay(display);
    return {
      print: fingerprint(toy.baked, pictures.print),
      over: (photo: Photo, turns: number) => {
        const size = Math.ceil(photo.width / 8);
        const small = photograph(toy, { paper: size / 36 }, size, turns);
        const strikes = seenAt(shot, display.strikes, photo.width / photo.height);
        return withDisplay(photo, display, pictures, small, strikes);
      },
    };
  };

  const icon = async (picture: Picture, scenes: readonly Scene[], turns: number) => {
    const layers: IconLayer[] = [];
    for (const [i, size] of (picture.sizes ?? []).entries()) {
      const drawn = scenes[i];
      if (!drawn) continue;
      const { pixels } = photograph(drawn, picture, [size, size], turns);
      layers.push({ size, pixels, ...(size >= 64 && { png: await fullPng(pixels, size, size) }) });
    }
    return encodeIcon(layers);
  };

  const printOf = (picture: Picture, scenes: readonly Scene[]) =>
    scenes
      .map(({ shot, baked }) =>
        // Neither functions nor what is undefined get into the print.
        fingerprint(baked, {
          settings: { ...shot, things: undefined },
          frame: picture,
          turns: usualTurns(picture),
          with: programsFor(shot, baked),
        }),
      )
      .join('');

  return {
    list: () =>
      Object.entries(groups).flatMap(([group, all]) =>
        Object.entries(all).map(([name, { file }]) => ({ id: `${group}/${name}`, file })),
      ),
    async render({ id, turns: asked, widest, known, accept }: Order): Promise<Delivery> {
      const start = performance.now();
      const group = id.slice(0, id.indexOf('/'));
      const picture = groups[group]?.[id.slice(group.length + 1)];
      if (!picture) throw new Error(`No picture is called ${id}`);
      const seconds = () => (performance.now() - start) / 1000;
      if ('model' in picture) {
        const bytes = await encodeModel(picture);
        const photo = await photographModel(bytes, widest ?? 480);
        return {
          file: picture.file,
          print: '',
          bytes: base64(bytes),
          photo: base64(photo),
          seconds: seconds(),
        };
      }
      const scenes = (picture.sizes ?? [widthOf(picture)]).map((width) => scene(picture, width));
      const [drawn] = scenes;
      if (!drawn) throw new Error(`${id} has no size`);
      const display = await displayOf(drawn);
      const print = printOf(picture, scenes) + (display?.print ?? '');
      if (accept || print === known) return { file: picture.file, print, seconds: seconds() };
      const turns = asked ?? usualTurns(picture);
      const photo = () => photograph(drawn, picture, narrowed(picture.size, widest), turns);
      const bytes = picture.sizes
        ? await icon(picture, scenes, turns)
        : await encode(display ? await display.over(photo(), turns) : photo(), picture);
      return { file: picture.file, print, bytes: base64(bytes), seconds: seconds() };
    },
  };
}
