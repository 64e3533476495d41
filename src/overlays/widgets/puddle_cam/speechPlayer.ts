import type { HostLine } from '../../../shared/records/cohost.ts';
import type { CharacterOptions } from './character.ts';
import { type TimedMouthShape, marksFromText, type MouthShape, getMouthShapeAt } from './mouthShapes.ts';

/** How the mouth looks at the moment. */
export interface MouthState {
  shape: MouthShape;
  /** From 0 to 1; null for a line without a voice. */
  loudness: number | null;
}

/** What the character is saying at the moment. */
interface SpokenLine {
  onEnd(): void;
  /** How the mouth moves. */
  marks: readonly TimedMouthShape[];
  /** In seconds. */
  durationSeconds: number;
  /** Returns the seconds since the start of the line. Null while the voice is being decoded. */
  clock: (() => number) | null;
  voice: { source: AudioBufferSourceNode; analyser: AnalyserNode } | null;
  audio: AudioContext | null;
  /** When the line started, in ms. */
  born: number;
}

const SAMPLE_COUNT = 512;
const LOUDNESS_FACTOR = 5.5;
/**
 * If the audio device isn't running this long after the start of a line, the line continues without sound. In
 * seconds.
 */
const STALLED_SECONDS = 1.2;
/** A spoken line may last this much longer than planned, in seconds. Then it is stopped. */
const MAX_DELAY_SECONDS = 4;
/**
 * How often a timer checks whether the line has ended, in ms. Frames can't be used for that, because a hidden
 * page draws none.
 */
const CHECK_MS = 250;

const decodeBase64 = (text: string) => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0)).buffer;

function readMouthShapes(received: unknown): readonly TimedMouthShape[] {
  const isTimedShape = (value: unknown): value is TimedMouthShape =>
    Array.isArray(value) && typeof value[0] === 'number';
  return Array.isArray(received) ? received.filter(isTimedShape) : [];
}

interface SpeechPlayerOptions {
  characterOptions: CharacterOptions;
  /**
   * How long the mouth takes for each letter, in ms. Only used for lines without mouth shapes: these are then
   * made from the text.
   */
  msPerLetter: number;
  /** How far the lips are ahead of the sound, in seconds. */
  lipsAheadSeconds?: number;
  now?: () => number;
}

/**
 * Plays the lines of the co-host, one at a time: the voice, and the matching shapes of the mouth. If the
 * voice can't be played, the mouth moves without sound. So every line ends, and its promise always resolves.
 */
export function createSpeechPlayer({
  characterOptions,
  msPerLetter,
  lipsAheadSeconds = 0,
  now = () => performance.now(),
}: SpeechPlayerOptions) {
  const samples = new Uint8Array(SAMPLE_COUNT);
  let currentLine: SpokenLine | null = null;
  let checkTimer: ReturnType<typeof setInterval> | undefined;

  const stopVoice = ({ voice }: SpokenLine) => {
    if (!voice) return;
    voice.source.onended = null;
    try {
      voice.source.stop();
    } catch {
      // The voice hasn't started yet, or has already ended.
    }
    voice.source.disconnect();
    voice.analyser.disconnect();
  };
  const stop = () => {
    const endedLine = currentLine;
    if (!endedLine) return;
    currentLine = null;
    clearInterval(checkTimer);
    stopVoice(endedLine);
    endedLine.onEnd();
  };

  const playSilently = (newLine: SpokenLine) => {
    const startedAt = now();
    newLine.voice = null;
    newLine.durationSeconds = Math.max(newLine.durationSeconds, (newLine.marks.at(-1)?.[0] ?? 0) + 0.1);
    newLine.clock = () => (now() - startedAt) / 1000;
  };
  const playVoice = async (newLine: SpokenLine, audio: AudioContext, encodedVoice: string) => {
    if (audio.state !== 'running') {
      // Start the audio device for the next line.
      audio.resume().catch(() => {});
      return playSilently(newLine);
    }
    try {
      const buffer = await audio.decodeAudioData(decodeBase64(encodedVoice));
      if (currentLine !== newLine) return;
      const source = audio.createBufferSource();
      const analyser = audio.createAnalyser();
      source.buffer = buffer;
      analyser.fftSize = SAMPLE_COUNT;
      source.connect(analyser).connect(characterOptions.output ?? audio.destination);
      newLine.voice = { source, analyser };
      newLine.durationSeconds = buffer.duration;
      const voiceStartsAt = audio.currentTime + 0.02;
      source.onended = () => currentLine === newLine && stop();
      source.start(voiceStartsAt);
      newLine.clock = () => audio.currentTime - voiceStartsAt;
    } catch {
      if (currentLine === newLine) playSilently(newLine);
    }
  };

  const getLoudness = (analyser: AnalyserNode) => {
    analyser.getByteTimeDomainData(samples);
    let sum = 0;
    for (const sample of samples) sum += ((sample - 128) / 128) ** 2;
    return Math.min(1, Math.sqrt(sum / SAMPLE_COUNT) * LOUDNESS_FACTOR);
  };

  /**
   * Returns how the mouth looks now; null if no line is playing, or if it hasn't started yet. Also ends the
   * line when its time is over.
   */
  const readMouth = (): MouthState | null => {
    if (!currentLine) return null;
    const ageSeconds = (now() - currentLine.born) / 1000;
    if (currentLine.voice && currentLine.audio?.state !== 'running' && ageSeconds > STALLED_SECONDS) {
      stopVoice(currentLine);
      const startedAt = now();
      currentLine.voice = null;
      currentLine.clock = () => (now() - startedAt) / 1000;
    }
    const seconds = currentLine.clock?.() ?? 0;
    if (
      ageSeconds > currentLine.durationSeconds + MAX_DELAY_SECONDS ||
      (currentLine.clock && !currentLine.voice && seconds > currentLine.durationSeconds)
    ) {
      stop();
      return null;
    }
    if (!currentLine.clock || seconds < 0) return null;
    return {
      shape: getMouthShapeAt(currentLine.marks, seconds + lipsAheadSeconds),
      loudness: currentLine.voice ? getLoudness(currentLine.voice.analyser) : null,
    };
  };

  return {
    readMouth,
    stop,
    get isSpeaking() {
      return currentLine !== null;
    },
    speak({ text, audio: encodedVoice, marks: receivedMarks, durMs }: HostLine, audio: AudioContext | null) {
      stop();
      return new Promise<void>((onEnd) => {
        const receivedShapes = readMouthShapes(receivedMarks);
        const newLine: SpokenLine = {
          onEnd,
          marks: receivedShapes.length > 0 ? receivedShapes : marksFromText(text, durMs, msPerLetter),
          durationSeconds: Math.max(0.3, (durMs ?? 0) / 1000),
          clock: null,
          voice: null,
          audio,
          born: now(),
        };
        currentLine = newLine;
        checkTimer = setInterval(readMouth, CHECK_MS);
        if (encodedVoice && audio) void playVoice(newLine, audio, encodedVoice);
        else playSilently(newLine);
      });
    },
  };
}
