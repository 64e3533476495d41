/*
 * Speaks real sentences through one synthesizer, whose thread starts with the first sentence and
 * ends after all tests, and checks the phoneme parser without it.
 */
import { afterAll, expect, test } from 'vitest';
import { parseMouthShapes, createSpeechSynthesizer } from './speechSynthesizer.ts';

const synthesizer = createSpeechSynthesizer();
afterAll(synthesizer.close);

test('synthesizes a sentence with sound and mouth shapes', async () => {
  const speech = await synthesizer.speak('puddle', 'Thank you, Mia! 🎉');
  expect(Buffer.from(speech?.audio ?? '', 'base64').toString('latin1', 0, 4)).toBe('RIFF');
  expect(speech?.durMs).toBeGreaterThan(800);
  expect(new Set(speech?.marks.map(([, shape]) => shape)).size).toBeGreaterThan(4);
  // No Latin letter remains of this text, so speak returns null before it posts to the thread.
  expect(await synthesizer.speak('leo', 'こんにちは')).toBeNull();
});

test('each mouth shape starts when the previous phoneme ends', () => {
  expect(parseMouthShapes('pau:0.195 m:0.239 iy:0.386 ')).toEqual([
    [0, '_'],
    [0.195, 'M'],
    [0.239, 'I'],
  ]);
});
