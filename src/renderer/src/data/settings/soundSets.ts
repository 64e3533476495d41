import { createStore, useStore } from '../createStore.ts';
import { loadScript } from '../loadScript.ts';

export interface SoundSetEntry {
  id: string;
  label: string;
  group: string;
}

export interface SoundSets {
  /** Recordings. */
  pack: readonly SoundSetEntry[];
  /** Made while they play. */
  synth: readonly SoundSetEntry[];
}

/** The scripts are the widgets': what is listed here is what they can play. */
interface SoundScripts {
  ZLPack?: { LIST: readonly SoundSetEntry[]; file(id: string): string | null };
  ZLSynth?: { LIST: readonly SoundSetEntry[]; play(id: string, volume: number): boolean };
}
const scripts = globalThis as SoundScripts;

let loading: Promise<unknown> | undefined;
const load = () =>
  (loading ??= Promise.all([loadScript('overlays/sfx_pack.js'), loadScript('overlays/sfx_synth.js')]));

const sets = createStore<SoundSets>({ pack: [], synth: [] }, () => {
  void load().then(() => sets.set({ pack: scripts.ZLPack?.LIST ?? [], synth: scripts.ZLSynth?.LIST ?? [] }));
  return () => {};
});
/** The sounds that everybody has. */
export const useSoundSets = () => useStore(sets);

/** Here, never on the stream; the volume goes up to 100. */
export async function previewSound(soundId: string, volume = 100) {
  await load();
  const [, set, id = ''] = /^(pack|builtin):(.*)$/s.exec(soundId) ?? [];
  if (set === 'builtin') return void scripts.ZLSynth?.play(id, volume / 100);
  const file = set && scripts.ZLPack?.file(id);
  const address = set ? file && `overlays/${file}` : await window.api?.getSoundUrl(soundId);
  // A file that is gone, or can't be played, is silent.
  if (!address) return;
  const sound = new Audio(address);
  sound.volume = volume / 100;
  await sound.play().catch(() => {});
}
