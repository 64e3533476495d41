import { readdirSync } from 'node:fs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { distance, measure, type Measured } from '../../art/sounds/studio/measure.ts';
import type { ZLSynth } from '../../src/overlays/sounds/sfx_synth.script.ts';
import { soundPack } from '../../src/overlays/sounds/soundPack.ts';
import { synthSounds } from '../../src/overlays/sounds/synthSounds.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

const RATE = 44_100;
/** In dB: two takes of one recipe, with other chance, are 1 to 4 apart. */
const TWINS = 5;
const filesIn = (folder: string) => readdirSync(`src/overlays/${folder}`).map((file) => `${folder}/${file}`);

let overlays: Overlays;
let surface: WidgetPage;
beforeAll(async () => {
  overlays = await openOverlays();
  surface = await overlays.open('sound_engine');
  await surface.page.addScriptTag({ content: `window.send = ${sendSound.toString()}` });
});
afterAll(() => overlays.close());

/** Hands a sound over as the browser plays it: 16 bits, channels in turn, behind their number. */
const sendSound = async (sound: AudioBuffer): Promise<string> => {
  const count = sound.numberOfChannels;
  const pcm = new Int16Array(sound.length * count);
  for (let side = 0; side < count; side++) {
    sound.getChannelData(side).forEach((value, i) => (pcm[i * count + side] = value * 32_767));
  }
  const reader = new FileReader();
  reader.readAsDataURL(new Blob([pcm]));
  await new Promise((done) => reader.addEventListener('load', done));
  return `${count}${reader.result as string}`;
};
declare const send: typeof sendSound;
declare const ZLSynth: ZLSynth;

const received = (sent: string): Measured => {
  const count = Number(sent[0]);
  const bytes = Uint8Array.from(Buffer.from(sent.slice(sent.indexOf(',') + 1), 'base64'));
  const pcm = new Int16Array(bytes.buffer);
  const channels = Array.from({ length: count }, () => new Float32Array(pcm.length / count));
  channels.forEach((channel, side) => {
    for (let i = 0; i < channel.length; i++) channel[i] = (pcm[i * count + side] ?? 0) / 32_767;
  });
  return measure(channels, RATE);
};

const heardIn = async (file: string): Promise<Measured> =>
  received(
    await surface.page.evaluate(
      async ([file, rate]) => {
        const bytes = await (await fetch(file)).arrayBuffer();
        return send(await new OfflineAudioContext(2, 1, rate).decodeAudioData(bytes));
      },
      [file, RATE] as const,
    ),
  );

const listen = async (files: readonly string[]): Promise<Map<string, Measured>> =>
  new Map(await Promise.all(files.map(async (file) => [file, await heardIn(file)] as const)));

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
    'is lost on a phone': heard.onPhone < -13,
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
  expect(closestPair(heard).apart).toBeGreaterThan(TWINS);
  expect(filesIn('sfx')).toHaveLength(soundPack.length);
});

test('the widgets’ cues are clean, equally loud and each a sound of its own', async () => {
  const heard = await listen([...filesIn('wsfx'), 'countdown_sound.mp3']);
  // The reels' sound runs in a circle: it has no end that could be faded.
  const once = [...heard].filter(([file]) => file !== 'wsfx/slot_spin.mp3');
  expect(once.flatMap(([file, measured]) => faultsOf(file, measured))).toEqual([]);
  expect(spreadOf(heard)).toBeLessThan(3);
  expect(closestPair(heard).apart).toBeGreaterThan(TWINS);
});

test('sounds made while they play are heard for as long as their label says, and don’t clip', async () => {
  const faults: string[] = [];
  for (const { id, dur } of synthSounds) {
    const heard = received(
      await surface.page.evaluate(
        async ([id, rate]) => {
          // The script makes its audio device once, so each sound gets a fresh script over a device that records.
          const device = new OfflineAudioContext(1, 3 * rate, rate);
          Reflect.deleteProperty(window, 'ZLSynth');
          Reflect.set(window, 'AudioContext', function AudioContext() {
            return device;
          });
          const script = document.createElement('script');
          script.src = 'sfx_synth.js';
          document.head.append(script);
          await new Promise((done) => script.addEventListener('load', done));
          ZLSynth.play(id, 1);
          return send(await device.startRendering());
        },
        [id, RATE] as const,
      ),
    );
    if (heard.peak > -1 || heard.loudness < -35 || heard.heardUntil > dur) faults.push(id);
  }
  expect(faults).toEqual([]);
});
