/**
 * An `AudioContext` starts within this time, in ms. If it doesn't, the browser blocks it until somebody
 * clicks into the page.
 */
const MAX_START_MS = 1000;
/**
 * The context is suspended after this time without use, in ms. Even a silent context takes one to two percent
 * of a processor core. The time is long enough for the longest synthesized sound, even if that had to wait
 * for the start.
 */
const MAX_IDLE_MS = MAX_START_MS + 2500;

/**
 * By default, browsers use the shortest audio buffer. Beside a game and streaming software, sounds would then
 * stutter.
 */
export const createAudioContext = (): AudioContext => new AudioContext({ latencyHint: 'playback' });

/** The page's only audio context. */
let context: AudioContext | undefined;
/** When the context was asked to start; undefined once it runs. */
let startingSince: number | undefined;
let suspendTimer = 0;

/** Starts the context if needed, and returns it. It is suspended again after `MAX_IDLE_MS`. */
const startContext = (): AudioContext => {
  context ??= createAudioContext();
  startingSince ??= performance.now();
  context.resume().then(
    () => (startingSince = undefined),
    () => {},
  );
  clearTimeout(suspendTimer);
  suspendTimer = window.setTimeout(() => void context?.suspend(), MAX_IDLE_MS);
  return context;
};

/**
 * Returns the context for synthesized sounds, or undefined while the browser blocks it. Sounds that are
 * scheduled on a blocked context would all play at once after the first click, perhaps those of several
 * hours.
 */
export const getAudioContext = (): AudioContext | undefined => {
  const startedContext = startContext();
  const isBlocked = startingSince !== undefined && performance.now() - startingSince >= MAX_START_MS;
  return isBlocked ? undefined : startedContext;
};

/**
 * Creates an audio element that plays through the page's own context. By default, the browser would play it
 * through the context of the first frame that made a sound. When that frame is removed from the scene, all
 * others would be silent.
 */
export const createAudioElement = (url: string): HTMLAudioElement => {
  const element = new Audio(url);
  element.preload = 'auto';
  // If the page was opened from disk, browsers don't allow a context to use the file's sound. The context
  // isn't needed there, because no other frame plays sounds.
  if (location.protocol === 'file:') return element;
  const startedContext = startContext();
  startedContext.createMediaElementSource(element).connect(startedContext.destination);
  // `timeupdate` fires four times a second during playback. It prevents that the context is suspended.
  element.onplay = element.onplaying = element.ontimeupdate = startContext;
  return element;
};
