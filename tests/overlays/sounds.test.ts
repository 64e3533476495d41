import { readdirSync } from 'node:fs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { distance, measure, type Measured } from '../../art/sounds/studio/measure.ts';
import { soundPack } from '../../src/overlays/sounds/soundPack.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

const RATE = 44_100;
const filesIn = (folder: string) => readdirSync(`src/overlays/${folder}`).map((file) => `${folder}/${file}`);

let overlays: Overlays;
let surface: WidgetPage;
beforeAll(async () => {
  overlays = await openOverlays();
  surface = await overlays.open('sound_engine');
});
afterAll(() => overlays.close());

/** As the browser plays it: two channels of 16 bits, in turn. */
const decoded = async (file: string): Promise<Float32Array[]> => {
  const address = await surface.page.evaluate(
    async ([file, rate]) => {
      const bytes = await (await fetch(file)).arrayBuffer();
      const sound = await new OfflineAudioContext(2, 1, rate).decodeAudioData(bytes);
      const count = sound.numberOfChannels;
      const pcm = new Int16Array(sound.length * count);
      for (let side = 0; side < count; side++) {
        sound.getChannelData(side).forEach((value, i) => (pcm[i * count + side] = value * 32_767));
      }
      const reader = new FileReader();
      reader.readAsDataURL(new Blob([pcm]));
      await new Promise((done) => reader.addEventListener('load', done));
      return `${count}${reader.result as string}`;
    },
    [file, RATE] as const,
  );
  const count = Number(address[0]);
  const bytes = Uint8Array.from(Buffer.from(address.slice(address.indexOf(',') + 1), 'base64'));
  const pcm = new Int16Array(bytes.buffer);
  return Array.from({ length: count }, (_, side) =>
    Float32Array.from({ length: pcm.length / count }, (_value, i) => (pcm[i * count + side] ?? 0) / 32_767),
  );
};

const listen = async (files: readonly string[]): Promise<Map<string, Measured>> =>
  new Map(await Promise.all(files.map(async (file) => [file, measure(await decoded(file), RATE)] as const)));

const closestPair = (heard: ReadonlyMap<string, Measured>) => {
  const all = [...heard];
  return all
    .flatMap(([file, one], i) =>
      all.slice(i + 1).map(([other, two]) => ({ files: `${file} ${other}`, apart: distance(one, two) })),
    )
    .reduce((nearest, pair) => (pair.apart < nearest.apart ? pair : nearest));
};

/** Every fault of a file, in words, so that one run names them all. */
const faultsOf = (file: string, heard: Measured, seconds = heard.seconds): string[] =>
  Object.entries({
    'is not as long as its label says': Math.abs(heard.seconds - seconds) > 0.02,
    clips: heard.peak > -1,
    'begins late': heard.head > 0.01,
    'is over long before its end': heard.heardUntil < seconds / 2,
    'is cut off': heard.end > -40,
    'pushes the speakers to one side': heard.offset > -50,
  }).flatMap(([fault, isSo]) => (isSo ? [`${file} ${fault}`] : []));

const spreadOf = (heard: ReadonlyMap<string, Measured>): number => {
  const levels = [...heard.values()].map(({ loudness }) => loudness);
  return Math.max(...levels) - Math.min(...levels);
};

test('the hundred recordings are there, clean, equally loud and each a sound of its own', async () => {
  const heard = await listen(soundPack.map(({ id }) => `sfx/${id}.mp3`));
  const faults = soundPack.flatMap(({ id, dur }) => {
    const file = `sfx/${id}.mp3`;
    return faultsOf(file, heard.get(file) as Measured, dur);
  });
  expect(faults).toEqual([]);
  expect(spreadOf(heard)).toBeLessThan(3);
  expect(closestPair(heard).apart).toBeGreaterThan(5);
  expect(filesIn('sfx')).toHaveLength(soundPack.length);
});

test('the widgets’ cues are clean, equally loud and each a sound of its own', async () => {
  const heard = await listen(filesIn('wsfx'));
  // The reels' sound runs in a circle: it has no end that could be faded.
  const once = [...heard].filter(([file]) => file !== 'wsfx/slot_spin.mp3');
  expect(once.flatMap(([file, measured]) => faultsOf(file, measured))).toEqual([]);
  expect(spreadOf(heard)).toBeLessThan(3);
  expect(closestPair(heard).apart).toBeGreaterThan(5);
});
