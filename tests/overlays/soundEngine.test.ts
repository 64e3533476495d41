import { afterAll, beforeAll, expect, test } from 'vitest';
import type { ZLPack } from '../../src/overlays/sounds/sfx_pack.script.ts';
import type { ZLSynth } from '../../src/overlays/sounds/sfx_synth.script.ts';
import type { SoundEngineRule } from '../../src/shared/records/sounds.ts';
import { gift } from './gifts.ts';
import { openWidgetBrowser, type WidgetBrowser } from './openWidgetBrowser.ts';

declare const ZLPack: ZLPack;
declare const ZLSynth: ZLSynth;

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser();
});
afterAll(() => widgetBrowser.close());

test('the volume of an alert is multiplied by Studio’s volume, and unknown sounds are never requested', async () => {
  const { page, sendEvent, errors } = await widgetBrowser.open('sound_engine');
  await page.evaluate(() => {
    const playedSounds: string[] = [];
    HTMLMediaElement.prototype.play = function play(this: HTMLMediaElement) {
      playedSounds.push(`${this.getAttribute('src')} ${this.volume.toFixed(2)}`);
      return Promise.reject(new DOMException('not allowed'));
    };
    Object.assign(window, { played: playedSounds });
  });
  const createRule = (id: string, sound: Partial<SoundEngineRule>): SoundEngineRule => ({
    id,
    trigger: { type: 'gift', giftId: 5655 },
    volume: 0.5,
    cooldownMs: 0,
    ...sound,
  });
  const rules = [
    createRule('a', { pack: 'coin' }),
    createRule('b', { pack: 'nope' }),
    createRule('c', { url: '/sfx/mine.mp3' }),
  ];
  await sendEvent('onSoundConfig', { rules });
  await sendEvent('onSfxVolume', 0.6);
  await sendEvent('onTiktokGift', gift());
  await sendEvent('onPlaySound', { pack: 'tada', volume: 1 });
  expect(await page.evaluate(() => (window as unknown as { played: string[] }).played)).toEqual([
    'sfx/coin.mp3 0.30',
    '/sfx/mine.mp3 0.30',
    'sfx/tada.mp3 0.60',
  ]);
  expect(errors).toEqual([]);
});

test('a change of the volume also applies to an alert that is already playing', async () => {
  const { page, sendEvent } = await widgetBrowser.open('sound_engine');
  const startedSounds = await page.evaluateHandle(() => {
    const sounds: { song?: HTMLMediaElement } = {};
    HTMLMediaElement.prototype.play = function play(this: HTMLMediaElement) {
      sounds.song = this;
      return Promise.resolve();
    };
    return sounds;
  });
  const getVolume = () => startedSounds.evaluate((sounds) => sounds.song?.volume);
  await sendEvent('onPlaySound', { url: '/sfx/song.mp3', volume: 0.5 });
  expect(await getVolume()).toBe(0.5);
  await sendEvent('onSfxVolume', 0);
  expect(await getVolume()).toBe(0);
  await sendEvent('onSfxVolume', 0.5);
  expect(await getVolume()).toBe(0.25);
});

test('the catalogues contain a hundred recordings and sixteen generated sounds, and all of these can be played', async () => {
  const { page } = await widgetBrowser.open('sound_engine');
  const catalogues = await page.evaluate(() => ({
    pack: new Set(ZLPack.LIST.map((entry) => ZLPack.file(entry.id))).size,
    groups: [...new Set(ZLSynth.LIST.map((entry) => entry.group))],
    plays: ZLSynth.LIST.filter((entry) => ZLSynth.play(entry.id, 2)).length,
    unknown: [ZLPack.file('nope'), ZLSynth.play('nope')],
  }));
  expect(catalogues).toEqual({
    pack: 100,
    groups: ['Alerts', 'Hype', 'Game', 'Negative'],
    plays: 16,
    unknown: [null, false],
  });
});
