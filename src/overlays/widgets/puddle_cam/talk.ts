import type { HostLine } from '../../../shared/records/cohost.ts';
import type { HostOptions } from './hostCharacter.ts';
import { type MouthMark, marksFromText, type MouthShape, getShapeAt } from './marks.ts';

/** What the mouth does at this moment. */
export interface MouthState {
  shape: MouthShape;
  /** 0 to 1; null for a line without a voice */
  loudness: number | null;
}

interface PlayingLine {
  onEnd(): void;
  marks: readonly MouthMark[];
  /** Seconds */
  duration: number;
  /** Seconds since the line began; null while its voice is being decoded */
  clock: (() => number) | null;
  voice: { source: AudioBufferSourceNode; analyser: AnalyserNode } | null;
  audio: AudioContext | null;
  /** ms */
  born: number;
}

const SAMPLE_COUNT = 512;
const LOUDNESS_FACTOR = 5.5;
/** An audio device that stands still so long has stopped. Seconds */
const STALLED_SECONDS = 1.2;
/** No line is held up longer than this beyond its length. Seconds */
const MAX_DELAY_SECONDS = 4;
/** Where no frames are drawn, this ends the lines. */
const CHECK_MS = 250;

const decodeBase64 = (text: string) => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0)).buffer;

function readMarks(raw: unknown): readonly MouthMark[] {
  const isMark = (mark: unknown): mark is MouthMark => Array.isArray(mark) && typeof mark[0] === 'number';
  return Array.isArray(raw) ? raw.filter(isMark) : [];
}

interface TalkOptions {
  host: HostOptions;
  /** For mouth shapes that are made from the text */
  letterMs: number;
  /** How far the lips are ahead of the sound, seconds */
  lipLead?: number;
  now?: () => number;
}

/**
 * Plays lines, one at a time: the voice, and the mouth to it. Whatever goes wrong with the voice, the mouth says the
 * line in silence, so that nobody waits for it in vain.
 */
export function createTalk({ host, letterMs, lipLead = 0, now = () => performance.now() }: TalkOptions) {
  const samples = new Uint8Array(SAMPLE_COUNT);
  let line: PlayingLine | null = null;
  let checkTimer: ReturnType<typeof setInterval> | undefined;

  const stopVoice = ({ voice }: PlayingLine) => {
    if (!voice) return;
    voice.source.onended = null;
    try {
      voice.source.stop();
    } catch {
      // It had not begun, or has ended.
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
    newLine.duration = Math.max(newLine.duration, (newLine.marks.at(-1)?.[0] ?? 0) + 0.1);
    newLine.clock = () => (now() - startedAt) / 1000;
  };
  const playVoice = async (newLine: PlayingLine, audio: AudioContext, text: string) => {
    if (audio.state !== 'running') {
      // The next line may be heard.
      audio.resume().catch(() => {});
      return playSilently(newLine);
    }
    try {
      const buffer = await audio.decodeAudioData(decodeBase64(text));
      if (line !== newLine) return;
      const source = audio.createBufferSource();
      const analyser = audio.createAnalyser();
      source.buffer = buffer;
      analyser.fftSize = SAMPLE_COUNT;
      source.connect(analyser).connect(host.output ?? audio.destination);
      newLine.voice = { source, analyser };
      newLine.duration = buffer.duration;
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

  /** Keeps the line going; null while there is none, or nothing to see of it yet. */
  const readMouth = (): MouthState | null => {
    if (!line) return null;
    const age = (now() - line.born) / 1000;
    if (line.voice && line.audio?.state !== 'running' && age > STALLED_SECONDS) {
      stopVoice(line);
      const startedAt = now();
      line.voice = null;
      line.clock = () => (now() - startedAt) / 1000;
    }
    const seconds = line.clock?.() ?? 0;
    if (age > line.duration + MAX_DELAY_SECONDS || (line.clock && !line.voice && seconds > line.duration)) {
      stop();
      return null;
    }
    if (!line.clock || seconds < 0) return null;
    return {
      shape: getShapeAt(line.marks, seconds + lipLead),
      loudness: line.voice ? getLoudness(line.voice.analyser) : null,
    };
  };

  return {
    readMouth,
    stop,
    get isSpeaking() {
      return line !== null;
    },
    speak({ text, audio: voice, marks: raw, durMs }: HostLine, audio: AudioContext | null) {
      stop();
      return new Promise<void>((onEnd) => {
        const marks = readMarks(raw);
        const newLine: PlayingLine = {
          onEnd,
          marks: marks.length > 0 ? marks : marksFromText(text, durMs, letterMs),
          duration: Math.max(0.3, (durMs ?? 0) / 1000),
          clock: null,
          voice: null,
          audio,
          born: now(),
        };
        line = newLine;
        checkTimer = setInterval(readMouth, CHECK_MS);
        if (voice && audio) void playVoice(newLine, audio, voice);
        else playSilently(newLine);
      });
    },
  };
}
