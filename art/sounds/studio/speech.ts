import { execFileSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { SAMPLE_RATE, Wave } from './wave.ts';

/** Voices of the speech program `flite`. */
export type Speaker = 'rms' | 'awb' | 'slt' | 'kal16';
const SPEECH_RATE = 16_000;

const spokenWords = new Map<string, Wave>();

/** Returns a spoken word without silence around it. A `speed` above 1 makes the voice faster and higher. */
export const speech = (speaker: Speaker, word: string, speed = 1): Wave => {
  const key = `${speaker} ${word}`;
  const speechWave = spokenWords.get(key) ?? runFlite(speaker, word);
  spokenWords.set(key, speechWave);
  // Remove frequencies above the recording's own range: they come from the resampling.
  return speechWave
    .changeSpeed((SPEECH_RATE / SAMPLE_RATE) * speed)
    .lowPass(7600)
    .lowPass(7600);
};

const runFlite = (speaker: Speaker, word: string): Wave => {
  const folder = mkdtempSync(join(tmpdir(), 'zanderloop-speech-'));
  const file = join(folder, 'word.wav');
  try {
    execFileSync('flite', ['-voice', speaker, '-t', word, '-o', file]);
    const pcm = readFileSync(file).subarray(44);
    const channel = Float32Array.from({ length: pcm.length >> 1 }, (_, i) => pcm.readInt16LE(i * 2) / 32_768);
    const first = channel.findIndex((value) => Math.abs(value) > 0.02);
    const last = channel.findLastIndex((value) => Math.abs(value) > 0.01);
    return new Wave(channel.slice(Math.max(0, first - 160), last + 320));
  } finally {
    rmSync(folder, { recursive: true });
  }
};
