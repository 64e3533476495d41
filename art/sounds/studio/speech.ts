import { execFileSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { RATE, Wave } from './wave.ts';

/** Voices of the free speech program `flite`. */
export type Speaker = 'rms' | 'awb' | 'slt' | 'kal16';
const SPEECH_RATE = 16_000;

const spoken = new Map<string, Wave>();

/** A word from its first sound to its last; `fast` above 1 is quicker and higher. */
export const speech = (speaker: Speaker, word: string, fast = 1): Wave => {
  const key = `${speaker} ${word}`;
  const said = spoken.get(key) ?? say(speaker, word);
  spoken.set(key, said);
  // What lies above comes from stretching, not from the speaker.
  return said
    .speed((SPEECH_RATE / RATE) * fast)
    .low(7600)
    .low(7600);
};

const say = (speaker: Speaker, word: string): Wave => {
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
