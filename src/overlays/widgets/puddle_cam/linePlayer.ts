import type { HostLine } from '../../../shared/records/cohost.ts';
import type { CharacterOptions } from './character.ts';
import { type MouthMark, marksFromText, type MouthShape, getMouthShapeAt } from './mouthMarks.ts';

/** How the mouth looks at the moment. */
export interface MouthState {
  shape: MouthShape;
  /** From 0 to 1; null for a line without a voice. */
  loudness: number | null;
}

interface PlayingLine {
  onEnd(): void;
  marks: readonly MouthMark[];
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
/** A line ends at the latest this long after its planned end, in seconds. */
const MAX_DELAY_SECONDS = 4;
/**
 * How often a timer checks whether the line has ended, in ms. Frames can't be used for that, because a hidden
 * page draws none.
 */
const CHECK_MS = 250;

const decodeBase64 = (text: string) => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0)).buffer;

function readMarks(receivedMarks: unknown): readonly MouthMark[] {
  const isMark = (mark: unknown): mark is MouthMark => Array.isArray(mark) && typeof mark[0] === 'number';
  return Array.isArray(receivedMarks) ? receivedMarks.filter(isMark) : [];
}

interface LinePlayerOptions {
  characterOptions: CharacterOptions;
  /** How long each letter takes, in ms, if the marks of the mouth are made from the text. */
  letterMs: number;
  /** How far the lips are ahead of the sound, in seconds. */
  lipLeadSeconds?: number;
  now?: () => number;
}

/**
 * Plays the lines of the co-host, one at a time: the voice, and the matching shapes of the mouth. If the
 * voice can't be played, the mouth moves without sound. So every line ends, and its promise always resolves.
 */
export function createLinePlayer({
  characterOptions,
  letterMs,
  lipLeadSeconds = 0,
  now = () => performance.now(),
}: LinePlayerOptions) {
  const samples = new Uint8Array(SAMPLE_COUNT);
  let line: PlayingLine | null = null;
  let checkTimer: ReturnType<typeof setInterval> | undefined;

  const stopVoice = ({ voice }: PlayingLine) => {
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
    const endedLine = line;
    if (!endedLine) return;
    line = null;
    clearInterval(checkTimer);
    stopVoice(endedLine);
    endedLine.onEnd();
  };

  const playSilently = (newLine: PlayingLine) => {
    const startedAt = now();
    newLine.voice = null;
    newLine.durationSeconds = Math.max(newLine.durationSeconds, (newLine.marks.at(-1)?.[0] ?? 0) + 0.1);
    newLine.clock = () => (now() - startedAt) / 1000;
  };
  const playVoice = async (newLine: PlayingLine, audio: AudioContext, encodedVoice: string) => {
    if (audio.state !== 'running') {
      // Start the audio device for the next line.
      audio.resume().catch(() => {});
      return playSilently(newLine);
    }
    try {
      const buffer = await audio.decodeAudioData(decodeBase64(encodedVoice));
      if (line !== newLine) return;
      const source = audio.createBufferSource();
      const analyser = audio.createAnalyser();
      source.buffer = buffer;
      analyser.fftSize = SAMPLE_COUNT;
      source.connect(analyser).connect(characterOptions.output ?? audio.destination);
      newLine.voice = { source, analyser };
      newLine.durationSeconds = buffer.duration;
      const start = audio.currentTime + 0.02;
      source.onended = () => line === newLine && stop();
      source.start(start);
      newLine.clock = () => audio.currentTime - start;
    } catch {
      if (line === newLine) playSilently(newLine);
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
    if (!line) return null;
    const ageSeconds = (now() - line.born) / 1000;
    if (line.voice && line.audio?.state !== 'running' && ageSeconds > STALLED_SECONDS) {
      stopVoice(line);
      const startedAt = now();
      line.voice = null;
      line.clock = () => (now() - startedAt) / 1000;
    }
    const seconds = line.clock?.() ?? 0;
    if (
      ageSeconds > line.durationSeconds + MAX_DELAY_SECONDS ||
      (line.clock && !line.voice && seconds > line.durationSeconds)
    ) {
      stop();
      return null;
    }
    if (!line.clock || seconds < 0) return null;
    return {
      shape: getMouthShapeAt(line.marks, seconds + lipLeadSeconds),
      loudness: line.voice ? getLoudness(line.voice.analyser) : null,
    };
  };

  return {
    readMouth,
    stop,
    get isSpeaking() {
      return line !== null;
    },
    speak({ text, audio: encodedVoice, marks: rawMarks, durMs }: HostLine, audio: AudioContext | null) {
      stop();
      return new Promise<void>((onEnd) => {
        const marks = readMarks(rawMarks);
        const newLine: PlayingLine = {
          onEnd,
          marks: marks.length > 0 ? marks : marksFromText(text, durMs, letterMs),
          durationSeconds: Math.max(0.3, (durMs ?? 0) / 1000),
          clock: null,
          voice: null,
          audio,
          born: now(),
        };
        line = newLine;
        checkTimer = setInterval(readMouth, CHECK_MS);
        if (encodedVoice && audio) void playVoice(newLine, audio, encodedVoice);
        else playSilently(newLine);
      });
    },
  };
}
