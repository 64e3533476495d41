import type { CountedEvent, EventsOfViewer } from '../../shared/actions/triggerTypes.ts';
import type { SoundEngineRule, SoundPlayRequest } from '../../shared/records/sounds.ts';
import type { WidgetApi } from '../link/gameApi.ts';
import type { ZLPack } from './sfx_pack.script.ts';
import type { ZLSynth } from './sfx_synth.script.ts';
import { createSoundRuleMatcher } from './soundRuleMatcher.ts';

// Plays the streamer's sound alerts and the sounds of actions. The capture window and each web source load
// this invisible page once.

/**
 * `ZLPack` and `ZLSynth` are undefined if their scripts failed to load. The streamer's own sound files can
 * still play then.
 */
const soundLibraries = window as { ZLPack?: ZLPack; ZLSynth?: ZLSynth };

/** Studio's volume for all overlays, from 0 to 1. */
let masterVolume = 1;
const getVolume = ({ volume }: SoundPlayRequest): number =>
  Math.min(1, Math.max(0, (volume ?? 1) * masterVolume));

/** The files that are playing, for changes of the volume: one of the streamer's own may be a whole song. */
const playingSounds = new Map<HTMLAudioElement, SoundPlayRequest>();

const play = (source: SoundPlayRequest): void => {
  if (source.synth) {
    soundLibraries.ZLSynth?.play(source.synth, getVolume(source));
    return;
  }
  const url = source.pack ? soundLibraries.ZLPack?.file(source.pack) : source.url;
  if (!url) return;
  try {
    const audio = new Audio(url);
    audio.volume = getVolume(source);
    playingSounds.set(audio, source);
    // Browsers limit the number of media players in a page, and free unused ones late. Without this, later
    // alerts would be silent in a long rush of gifts.
    const freePlayer = () => {
      playingSounds.delete(audio);
      audio.removeAttribute('src');
      audio.load();
    };
    audio.onended = freePlayer;
    // `play` fails if the file is missing, and in browsers that require a click before a page may play sound.
    audio.play().catch(freePlayer);
  } catch {
    // The computer has no audio device.
  }
};

/**
 * The shortest time between two sounds of the same rule, in ms. After a lost connection, all missed events
 * come at once, and the same sound would play many times at the same moment.
 */
const MIN_GAP_MS = 100;
const lastPlayedAt = new Map<string, number>();
const playAlert = (rule: SoundEngineRule): void => {
  const now = performance.now();
  if (now - (lastPlayedAt.get(rule.id) ?? -Infinity) < MIN_GAP_MS) return;
  lastPlayedAt.set(rule.id, now);
  play(rule);
};

// Don't use the time of day for the cooldowns. If the computer's clock is set back, a rule could be silent
// for hours.
const rules = createSoundRuleMatcher(playAlert, () => performance.now());

// In older launchers, `gameAPI` lacks some of these methods.
const api: Partial<WidgetApi> | undefined = window.gameAPI;
api?.onSoundConfig?.((config) => rules.configure(config));
api?.onSfxVolume?.((volume) => {
  if (typeof volume !== 'number' || !Number.isFinite(volume)) return;
  masterVolume = Math.min(1, Math.max(0, volume));
  for (const [audio, source] of playingSounds) audio.volume = getVolume(source);
});
api?.onPlaySound?.((request) => {
  if (request) play(request);
});
api?.onTiktokGift?.((gift) => rules.handleGift(gift));

/** Subscribes to the events that rules count. */
const subscribeByEvent: Record<CountedEvent, (listener: (events: EventsOfViewer) => void) => void> = {
  'tiktok:like': (listener) => api?.onTiktokLike?.(listener),
  'tiktok:follow': (listener) => api?.onTiktokFollow?.(listener),
};
for (const [event, subscribe] of Object.entries(subscribeByEvent))
  subscribe((events) => rules.countEvents(event as CountedEvent, events));

api?.requestSoundConfig?.();
