import { createStore, useStore } from '../createStore.ts';
import { loadScript } from '../loadScript.ts';

/** One of the sounds that come with Zanderloop. */
export interface SoundSetEntry {
  id: string;
  label: string;
  group: string;
}

export interface SoundSets {
  /** Recorded sounds. */
  pack: readonly SoundSetEntry[];
  /** Synthesized sounds. */
  synth: readonly SoundSetEntry[];
}

/**
 * The globals of the widgets' scripts that play these sounds. So the lists contain exactly what widgets can
 * play.
 */
interface SoundScripts {
  ZLPack?: { LIST: readonly SoundSetEntry[]; file(id: string): string | null };
  ZLSynth?: { LIST: readonly SoundSetEntry[]; play(id: string, volume: number): boolean };
}
const scripts = globalThis as SoundScripts;

let loading: Promise<unknown> | undefined;
const loadScripts = () =>
  (loading ??= Promise.all([loadScript('overlays/sfx_pack.js'), loadScript('overlays/sfx_synth.js')]));

const soundSets = createStore<SoundSets>({ pack: [], synth: [] }, () => {
  void loadScripts().then(() =>
    soundSets.set({ pack: scripts.ZLPack?.LIST ?? [], synth: scripts.ZLSynth?.LIST ?? [] }),
  );
  return () => {};
});
/** The sounds that come with Zanderloop. */
export const useSoundSets = () => useStore(soundSets);

/** Plays a sound in this window, not on the stream. `volume` goes from 0 to 100. */
export async function previewSound(soundId: string, volume = 100) {
  await loadScripts();
  const [, set, id = ''] = /^(pack|builtin):(.*)$/s.exec(soundId) ?? [];
  if (set === 'builtin') return void scripts.ZLSynth?.play(id, volume / 100);
  const file = set && scripts.ZLPack?.file(id);
  const url = set ? file && `overlays/${file}` : await window.api?.getSoundUrl(soundId);
  // Missing or damaged files are silent.
  if (!url) return;
  const sound = new Audio(url);
  sound.volume = volume / 100;
  await sound.play().catch(() => {});
}
