import type { SoundEngineRule, SoundPlayRequest } from '../../shared/records/sounds.ts';
import type { ZLPack } from './sfx_pack.script.ts';
import type { ZLSynth } from './sfx_synth.script.ts';
import { createSoundRuleMatcher } from './soundRuleMatcher.ts';

/** Missing when their scripts failed to load; the streamer's own files play all the same. */
const catalogues = window as { ZLPack?: ZLPack; ZLSynth?: ZLSynth };

/** Studio's overlay volume */
let master = 1;
const loudnessOf = ({ volume }: SoundEngineRule | SoundPlayRequest): number =>
  Math.min(1, Math.max(0, (volume ?? 1) * master));

/** The files that sound now: a streamer's own may be a whole song. */
const playing = new Map<HTMLAudioElement, SoundEngineRule | SoundPlayRequest>();

const play = (source: SoundEngineRule | SoundPlayRequest): void => {
  if (source.synth) {
    catalogues.ZLSynth?.play(source.synth, loudnessOf(source));
    return;
  }
  const address = source.pack ? catalogues.ZLPack?.file(source.pack) : source.url;
  if (!address) return;
  try {
    const audio = new Audio(address);
    audio.volume = loudnessOf(source);
    playing.set(audio, source);
    // Browsers allow a page so many players, and clear up late: in a long rush the next alerts would be mute.
    const letGo = () => {
      playing.delete(audio);
      audio.removeAttribute('src');
      audio.load();
    };
    audio.onended = letGo;
    // Refused before the first click in a browser source, or a file that is gone: silence.
    audio.play().catch(letGo);
  } catch {
    // No audio device.
  }
};

/** What a page has missed while its line was down comes at once: of one alert, that would only be noise. ms */
const AT_ONCE_MS = 100;
const playedAt = new Map<string, number>();
const alert = (rule: SoundEngineRule): void => {
  const now = performance.now();
  if (now - (playedAt.get(rule.id) ?? -Infinity) < AT_ONCE_MS) return;
  playedAt.set(rule.id, now);
  play(rule);
};

// Not the time of day: a corrected clock would silence a rule until it had caught up.
const rules = createSoundRuleMatcher(alert, () => performance.now());

// Each only where the surface's bridge offers it.
const api = window.gameAPI;
api?.onSoundConfig?.((config) => rules.configure(config));
api?.onSfxVolume?.((volume) => {
  if (typeof volume !== 'number' || !Number.isFinite(volume)) return;
  master = Math.min(1, Math.max(0, volume));
  for (const [audio, source] of playing) audio.volume = loudnessOf(source);
});
api?.onPlaySound?.((request) => {
  if (request) play(request);
});
api?.onTiktokGift?.((gift) => rules.handleGift(gift));
api?.onTiktokLike?.((like) => rules.handleLike(like));
api?.onTiktokFollow?.(() => rules.handleFollow());
api?.requestSoundConfig?.();
