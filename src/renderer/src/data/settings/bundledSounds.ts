import type { PlaybackVolume, VolumeInPercent } from '../../../../shared/records/sounds.ts';
import { createStore, useStore } from '../createStore.ts';
import { loadScript } from '../loadScript.ts';

/** One of the sounds that come with Zanderloop. */
export interface BundledSound {
  id: string;
  label: string;
  group: string;
}

export interface BundledSounds {
  /** Recorded sounds. */
  recordedSounds: readonly BundledSound[];
  /** Synthesized sounds. */
  synthesizedSounds: readonly BundledSound[];
}

/**
 * The globals that the widgets' scripts define to play these sounds. Pages use the scripts' own lists, so
 * they offer exactly the sounds that widgets can play.
 */
interface SoundScripts {
  ZLPack?: { LIST: readonly BundledSound[]; file(id: string): string | null };
  ZLSynth?: { LIST: readonly BundledSound[]; play(id: string, volume: PlaybackVolume): boolean };
}
const soundScripts = globalThis as SoundScripts;

let loading: Promise<unknown> | undefined;
const loadSoundScripts = () =>
  (loading ??= Promise.all([loadScript('overlays/sfx_pack.js'), loadScript('overlays/sfx_synth.js')]));

const bundledSounds = createStore<BundledSounds>({ recordedSounds: [], synthesizedSounds: [] }, () => {
  void loadSoundScripts().then(() =>
    bundledSounds.set({
      recordedSounds: soundScripts.ZLPack?.LIST ?? [],
      synthesizedSounds: soundScripts.ZLSynth?.LIST ?? [],
    }),
  );
  return () => {};
});
/** The sounds that come with Zanderloop. */
export const useBundledSounds = () => useStore(bundledSounds);

/** Plays a sound in this window, not on the stream. */
export async function previewSound(soundId: string, volume: VolumeInPercent = 100) {
  await loadSoundScripts();
  const [, soundKind, id = ''] = /^(pack|builtin):(.*)$/s.exec(soundId) ?? [];
  if (soundKind === 'builtin') return void soundScripts.ZLSynth?.play(id, volume / 100);
  const file = soundKind && soundScripts.ZLPack?.file(id);
  const url = soundKind ? file && `overlays/${file}` : await window.api?.getSoundUrl(soundId);
  // Missing or damaged files are silent.
  if (!url) return;
  const sound = new Audio(url);
  sound.volume = volume / 100;
  await sound.play().catch(() => {});
}
