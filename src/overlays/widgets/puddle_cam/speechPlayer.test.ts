/*
 * Checks how text becomes mouth shapes and that every line of the speech player ends, with or
 * without a working voice. Fake timers drive both the clock and the player's regular check, so
 * seconds of speech pass at once. A hand-made audio device lets a test decide when decoding
 * finishes and when the device stops.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { marksFromText, getMouthShapeAt } from './mouthShapes.ts';
import { createSpeechPlayer } from './speechPlayer.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * Date.now has to be read here, inside a running test, to get the fake clock and not the real one.
 */
const createTestPlayer = () => createSpeechPlayer({ characterOptions: {}, msPerLetter: 60, now: Date.now });
const createLine = (more: object = {}) => ({ id: '1', text: 'hi', ...more });

test.each([
  ['hi', undefined, ['L', 'I', '_']],
  ['Été', undefined, ['E', 'L', 'E', '_']],
  ['bf a', 400, ['M', 'F', '_', 'A', '_']],
  ['!', undefined, ['L', '_']],
])('the shapes of the mouth for %j', (text, durMs, shapes) => {
  const mouthShapes = marksFromText(text, durMs, 60);
  expect(mouthShapes.map(([, shape]) => shape)).toEqual(shapes);
  // The last mark closes the mouth at the end of the line: for "hi", after two letters of 60 ms,
  // at 0.12 s.
  expect(mouthShapes.at(-1)?.[0]).toBeCloseTo((durMs ?? (shapes.length - 1) * 60) / 1000);
});

test('the mouth moves for every script', () => {
  for (const text of ['こんにちは、みなさん', 'Привет всем', '大家晚上好']) {
    const shapes = marksFromText(text, 1500, 60).map(([, shape]) => shape);
    expect(new Set(shapes).size).toBeGreaterThan(2);
  }
  expect(getMouthShapeAt([[0, 'Q']], 1)).toBe('_');
});

test('a line also ends if no frames are drawn, and when the next line starts', async () => {
  const speechPlayer = createTestPlayer();
  const endedLines: string[] = [];
  void speechPlayer
    .speak(createLine({ durMs: 2000, marks: [[2.5, 'A']] }), null)
    .then(() => endedLines.push('long'));
  // The last mark extends the line from 2 s to 2.5 + 0.1 = 2.6 s. The check runs every 250 ms, so
  // the line ends at 2.75 s.
  await vi.advanceTimersByTimeAsync(2_400);
  expect(endedLines).toEqual([]);
  await vi.advanceTimersByTimeAsync(600);
  expect(endedLines).toEqual(['long']);
  void speechPlayer.speak(createLine({ durMs: 5000 }), null).then(() => endedLines.push('first'));
  void speechPlayer.speak(createLine(), null).then(() => endedLines.push('second'));
  await vi.advanceTimersByTimeAsync(0);
  expect(endedLines).toEqual(['long', 'first']);
  await vi.advanceTimersByTimeAsync(600);
  expect(endedLines).toEqual(['long', 'first', 'second']);
  expect(speechPlayer.isSpeaking).toBe(false);
});

/** A fake audio device. A voice is only decoded when the test calls `decode`. */
function createFakeAudio(state = 'running') {
  let finishDecoding: ((buffer: object) => void) | undefined;
  // `connect` returns its target, because the player chains its calls.
  const node = { connect: (to: unknown) => to, disconnect: () => {}, getByteTimeDomainData: () => {} };
  const source = { ...node, start: vi.fn(), stop: vi.fn(), onended: null as (() => void) | null };
  const audio = {
    state,
    currentTime: 0,
    destination: node,
    resume: vi.fn(async () => {}),
    decodeAudioData: vi.fn(() => new Promise((resolve) => void (finishDecoding = resolve))),
    createBufferSource: () => source,
    createAnalyser: () => node,
  };
  // `audio` and `device` are the same object under two types, so a change to `device.state`
  // reaches the player.
  return {
    audio: audio as unknown as AudioContext,
    device: audio,
    source,
    decode: () => finishDecoding?.({ duration: 3 }),
  };
}

test('if a voice can’t be played, the line ends on time without sound', async () => {
  const voicedLine = createLine({ audio: 'AAAA', durMs: 500 });
  const cases = [
    createFakeAudio('suspended'),
    Object.assign(createFakeAudio(), { text: '%%%' }),
    createFakeAudio(), // never decoded
  ];
  // The first two cases turn silent at once, the second because its text isn't valid Base64. The
  // third ends only through the limit of 0.5 + 4 s, at the check after 4.75 s.
  for (const { audio, ...more } of cases) {
    const onEnd = vi.fn();
    void createTestPlayer()
      .speak({ ...voicedLine, ...('text' in more && { audio: more.text as string }) }, audio)
      .then(onEnd);
    await vi.advanceTimersByTimeAsync(4_900);
    expect(onEnd).toHaveBeenCalledTimes(1);
  }
});

test('if the audio device stops during a line, the mouth finishes the line without sound', async () => {
  const { audio, device, source, decode } = createFakeAudio();
  const speechPlayer = createTestPlayer();
  const onEnd = vi.fn();
  void speechPlayer.speak(createLine({ audio: 'AAAA', marks: [[0, 'O']] }), audio).then(onEnd);
  await vi.advanceTimersByTimeAsync(100);
  decode();
  await vi.advanceTimersByTimeAsync(0);
  device.currentTime = 0.5;
  expect(speechPlayer.readMouth()).toEqual({ shape: 'O', loudness: expect.any(Number) });
  device.state = 'suspended';
  // The check at 1.25 s finds the device stopped for a line older than 1.2 s. It restarts the
  // line's clock at 0, so the 3 s of the voice run again, in silence, and end at 4.5 s.
  await vi.advanceTimersByTimeAsync(1_500);
  expect(source.stop).toHaveBeenCalled();
  expect(speechPlayer.readMouth()).toEqual({ shape: 'O', loudness: null });
  await vi.advanceTimersByTimeAsync(3_200);
  expect(onEnd).toHaveBeenCalled();
});
