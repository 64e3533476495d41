import type { HostLine } from '../../../shared/records/cohost.ts';
import type { HostOptions } from './hostCharacter.ts';
import { type Mark, marksFromText, type Shape, shapeAt } from './marks.ts';

/** What the mouth does at this moment. */
export interface Speech {
  shape: Shape;
  /** 0 to 1; null for a line without a voice */
  loudness: number | null;
}

interface Line {
  end(): void;
  marks: readonly Mark[];
  /** Seconds */
  length: number;
  /** Seconds since the line began; null while its voice is being decoded */
  clock: (() => number) | null;
  voice: { source: AudioBufferSourceNode; analyser: AnalyserNode } | null;
  audio: AudioContext | null;
  /** ms */
  born: number;
}

const SAMPLES = 512;
const LOUDNESS = 5.5;
/** An audio device that stands still so long has stopped. Seconds */
const STALLED = 1.2;
/** No line is held up longer than this beyond its length. Seconds */
const GRACE = 4;
/** Where no frames are drawn, this ends the lines. */
const WATCH_MS = 250;

const decodeBase64 = (text: string) => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0)).buffer;

function readMarks(raw: unknown): readonly Mark[] {
  const isMark = (mark: unknown): mark is Mark => Array.isArray(mark) && typeof mark[0] === 'number';
  return Array.isArray(raw) ? raw.filter(isMark) : [];
}

interface TalkOptions {
  host: HostOptions;
  /** For mouth shapes that are made from the text */
  letterMs: number;
  /** How far the lips are ahead of the sound, seconds */
  lead?: number;
  now?: () => number;
}

/**
 * Plays lines, one at a time: the voice, and the mouth to it. Whatever goes wrong with the voice, the mouth says the
 * line in silence, so that nobody waits for it in vain.
 */
export function createTalk({ host, letterMs, lead = 0, now = () => performance.now() }: TalkOptions) {
  const samples = new Uint8Array(SAMPLES);
  let line: Line | null = null;
  let watch: ReturnType<typeof setInterval> | undefined;

  const letGo = ({ voice }: Line) => {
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
    const ended = line;
    if (!ended) return;
    line = null;
    clearInterval(watch);
    letGo(ended);
    ended.end();
  };

  const playSilently = (own: Line) => {
    const from = now();
    own.voice = null;
    own.length = Math.max(own.length, (own.marks.at(-1)?.[0] ?? 0) + 0.1);
    own.clock = () => (now() - from) / 1000;
  };
  const playVoice = async (own: Line, audio: AudioContext, text: string) => {
    if (audio.state !== 'running') {
      // The next line may be heard.
      audio.resume().catch(() => {});
      return playSilently(own);
    }
    try {
      const buffer = await audio.decodeAudioData(decodeBase64(text));
      if (line !== own) return;
      const source = audio.createBufferSource();
      const analyser = audio.createAnalyser();
      source.buffer = buffer;
      analyser.fftSize = SAMPLES;
      source.connect(analyser).connect(host.output ?? audio.destination);
      own.voice = { source, analyser };
      own.length = buffer.duration;
      const start = audio.currentTime + 0.02;
      source.onended = () => line === own && stop();
      source.start(start);
      own.clock = () => audio.currentTime - start;
    } catch {
      if (line === own) playSilently(own);
    }
  };

  const loudnessOf = (analyser: AnalyserNode) => {
    analyser.getByteTimeDomainData(samples);
    let sum = 0;
    for (const sample of samples) sum += ((sample - 128) / 128) ** 2;
    return Math.min(1, Math.sqrt(sum / SAMPLES) * LOUDNESS);
  };

  /** Keeps the line going; null while there is none, or nothing to see of it yet. */
  const read = (): Speech | null => {
    if (!line) return null;
    const age = (now() - line.born) / 1000;
    if (line.voice && line.audio?.state !== 'running' && age > STALLED) {
      letGo(line);
      const from = now();
      line.voice = null;
      line.clock = () => (now() - from) / 1000;
    }
    const at = line.clock?.() ?? 0;
    if (age > line.length + GRACE || (line.clock && !line.voice && at > line.length)) {
      stop();
      return null;
    }
    if (!line.clock || at < 0) return null;
    return {
      shape: shapeAt(line.marks, at + lead),
      loudness: line.voice ? loudnessOf(line.voice.analyser) : null,
    };
  };

  return {
    read,
    stop,
    get isSpeaking() {
      return line !== null;
    },
    speak({ text, audio: voice, marks: raw, durMs }: HostLine, audio: AudioContext | null) {
      stop();
      return new Promise<void>((end) => {
        const marks = readMarks(raw);
        const own: Line = {
          end,
          marks: marks.length > 0 ? marks : marksFromText(text, durMs, letterMs),
          length: Math.max(0.3, (durMs ?? 0) / 1000),
          clock: null,
          voice: null,
          audio,
          born: now(),
        };
        line = own;
        watch = setInterval(read, WATCH_MS);
        if (voice && audio) void playVoice(own, audio, voice);
        else playSilently(own);
      });
    },
  };
}
