import { readdirSync } from 'node:fs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { getDifference, measureChannels, type SoundMeasurement } from '../../art/sounds/studio/measure.ts';
import type { ZLSynth } from '../../src/overlays/sounds/sfx_synth.script.ts';
import { soundPack } from '../../src/overlays/sounds/soundPack.ts';
import { synthSounds } from '../../src/overlays/sounds/synthSounds.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

const RATE = 44_100;
/**
 * The smallest allowed difference between two sounds, in dB. For comparison: a generated sound with other
 * random numbers differs by 1 to 4 dB.
 */
const MIN_DISTANCE = 5;
const listFiles = (folder: string) =>
  readdirSync(`src/overlays/${folder}`).map((file) => `${folder}/${file}`);

let widgetBrowser: WidgetBrowser;
let soundPage: WidgetPage;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser();
  soundPage = await widgetBrowser.open('sound_engine');
  await soundPage.page.addScriptTag({ content: `window.encodeSoundInPage = ${encodeSound.toString()}` });
});
afterAll(() => widgetBrowser.close());

/**
 * Runs in the page. Returns a sound as text: the number of its channels, and then a data URL with its
 * samples. They have 16 bits each, and alternate between the channels.
 */
const encodeSound = async (sound: AudioBuffer): Promise<string> => {
  const count = sound.numberOfChannels;
  const pcm = new Int16Array(sound.length * count);
  for (let channel = 0; channel < count; channel++) {
    sound.getChannelData(channel).forEach((value, i) => (pcm[i * count + channel] = value * 32_767));
  }
  const reader = new FileReader();
  reader.readAsDataURL(new Blob([pcm]));
  await new Promise((finish) => reader.addEventListener('load', finish));
  return `${count}${reader.result as string}`;
};
declare const encodeSoundInPage: typeof encodeSound;
declare const ZLSynth: ZLSynth;

const decodeSound = (encodedSound: string): SoundMeasurement => {
  const count = Number(encodedSound[0]);
  const bytes = Uint8Array.from(Buffer.from(encodedSound.slice(encodedSound.indexOf(',') + 1), 'base64'));
  const pcm = new Int16Array(bytes.buffer);
  const channels = Array.from({ length: count }, () => new Float32Array(pcm.length / count));
  channels.forEach((channel, index) => {
    for (let i = 0; i < channel.length; i++) channel[i] = (pcm[i * count + index] ?? 0) / 32_767;
  });
  return measureChannels(channels, RATE);
};

const measureFile = async (file: string): Promise<SoundMeasurement> =>
  decodeSound(
    await soundPage.page.evaluate(
      async ([file, rate]) => {
        const bytes = await (await fetch(file)).arrayBuffer();
        return encodeSoundInPage(await new OfflineAudioContext(2, 1, rate).decodeAudioData(bytes));
      },
      [file, RATE] as const,
    ),
  );

const measureFiles = async (files: readonly string[]): Promise<Map<string, SoundMeasurement>> =>
  new Map(await Promise.all(files.map(async (file) => [file, await measureFile(file)] as const)));

const findClosestPair = (sounds: ReadonlyMap<string, SoundMeasurement>) => {
  const entries = [...sounds];
  return entries
    .flatMap(([file, sound], i) =>
      entries.slice(i + 1).map(([otherFile, otherSound]) => ({
        files: `${file} ${otherFile}`,
        apart: getDifference(sound, otherSound),
      })),
    )
    .reduce((closestPair, pair) => (pair.apart < closestPair.apart ? pair : closestPair));
};

/** Returns all faults of a sound file as texts, so that a single run of the test reports all of them. */
const findFaults = (file: string, sound: SoundMeasurement, seconds = sound.seconds): string[] =>
  Object.entries({
    'is not as long as its label says': Math.abs(sound.seconds - seconds) > 0.02,
    clips: sound.peak > -1,
    'is lost on a phone': sound.loudnessChangeOnPhoneSpeaker < -13,
    'begins late': sound.leadingSilence > 0.01,
    'is over long before its end': sound.audibleUntil < seconds / 2,
    'is cut off': sound.endLevel > -40,
    'pushes the speakers to one side': sound.dcOffset > -50,
  }).flatMap(([fault, hasFault]) => (hasFault ? [`${file} ${fault}`] : []));

const getLoudnessRange = (sounds: ReadonlyMap<string, SoundMeasurement>): number => {
  const loudnessLevels = [...sounds.values()].map(({ loudness }) => loudness);
  return Math.max(...loudnessLevels) - Math.min(...loudnessLevels);
};

test('the hundred recordings exist, have no faults, are equally loud, and all sound different', async () => {
  const sounds = await measureFiles(soundPack.map(({ id }) => `sfx/${id}.mp3`));
  const faults = soundPack.flatMap(({ id, dur }) => {
    const file = `sfx/${id}.mp3`;
    return findFaults(file, sounds.get(file) as SoundMeasurement, dur);
  });
  expect(faults).toEqual([]);
  expect(getLoudnessRange(sounds)).toBeLessThan(3);
  expect(findClosestPair(sounds).apart).toBeGreaterThan(MIN_DISTANCE);
  expect(listFiles('sfx')).toHaveLength(soundPack.length);
});

test('the sounds of the widgets have no faults, are equally loud, and all sound different', async () => {
  const sounds = await measureFiles([...listFiles('wsfx'), 'countdown_sound.mp3']);
  // The sound of the reels is a loop, so it doesn't fade out at the end.
  const soundsWithEnd = [...sounds].filter(([file]) => file !== 'wsfx/slot_spin.mp3');
  expect(soundsWithEnd.flatMap(([file, measured]) => findFaults(file, measured))).toEqual([]);
  expect(getLoudnessRange(sounds)).toBeLessThan(3);
  expect(findClosestPair(sounds).apart).toBeGreaterThan(MIN_DISTANCE);
});

test('generated sounds are audible, end within the duration on their label, and don’t clip', async () => {
  const faults: string[] = [];
  for (const { id, dur } of synthSounds) {
    const sound = decodeSound(
      await soundPage.page.evaluate(
        async ([id, rate]) => {
          // The script creates its audio device only once. So load it again for each sound, with a device
          // that records.
          const device = new OfflineAudioContext(1, 3 * rate, rate);
          Reflect.deleteProperty(window, 'ZLSynth');
          Reflect.set(window, 'AudioContext', function AudioContext() {
            return device;
          });
          const script = document.createElement('script');
          script.src = 'sfx_synth.js';
          document.head.append(script);
          await new Promise((finish) => script.addEventListener('load', finish));
          ZLSynth.play(id, 1);
          return encodeSoundInPage(await device.startRendering());
        },
        [id, RATE] as const,
      ),
    );
    if (sound.peak > -1 || sound.loudness < -35 || sound.audibleUntil > dur) faults.push(id);
  }
  expect(faults).toEqual([]);
});
