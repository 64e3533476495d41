import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { marksFromText, getShapeAt } from './marks.ts';
import { createTalk } from './talk.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const createTestTalk = () => createTalk({ host: {}, letterMs: 60, now: Date.now });
const createLine = (more: object = {}) => ({ id: '1', text: 'hi', ...more });

test.each([
  ['hi', undefined, ['L', 'I', '_']],
  ['Été', undefined, ['E', 'L', 'E', '_']],
  ['bf a', 400, ['M', 'F', '_', 'A', '_']],
  ['!', undefined, ['L', '_']],
])('the mouth of %j', (text, durMs, shapes) => {
  const marks = marksFromText(text, durMs, 60);
  expect(marks.map(([, shape]) => shape)).toEqual(shapes);
  expect(marks.at(-1)?.[0]).toBeCloseTo((durMs ?? (shapes.length - 1) * 60) / 1000);
});

test('a mouth moves in every writing', () => {
  for (const text of ['こんにちは、みなさん', 'Привет всем', '大家晚上好']) {
    const shapes = marksFromText(text, 1500, 60).map(([, shape]) => shape);
    expect(new Set(shapes).size).toBeGreaterThan(2);
  }
  expect(getShapeAt([[0, 'Q']], 1)).toBe('_');
});

test('a line ends by itself where no frames are drawn, and when the next begins', async () => {
  const talk = createTestTalk();
  const ended: string[] = [];
  void talk.speak(createLine({ durMs: 2000, marks: [[2.5, 'A']] }), null).then(() => ended.push('long'));
  await vi.advanceTimersByTimeAsync(2_400);
  expect(ended).toEqual([]);
  await vi.advanceTimersByTimeAsync(600);
  expect(ended).toEqual(['long']);
  void talk.speak(createLine({ durMs: 5000 }), null).then(() => ended.push('first'));
  void talk.speak(createLine(), null).then(() => ended.push('second'));
  await vi.advanceTimersByTimeAsync(0);
  expect(ended).toEqual(['long', 'first']);
  await vi.advanceTimersByTimeAsync(600);
  expect(ended).toEqual(['long', 'first', 'second']);
  expect(talk.isSpeaking).toBe(false);
});

/** A fake audio device. A voice is only decoded when the test calls `decode`. */
function createFakeAudio(state = 'running') {
  let decoded: ((buffer: object) => void) | undefined;
  const node = { connect: (to: unknown) => to, disconnect: () => {}, getByteTimeDomainData: () => {} };
  const source = { ...node, start: vi.fn(), stop: vi.fn(), onended: null as (() => void) | null };
  const audio = {
    state,
    currentTime: 0,
    destination: node,
    resume: vi.fn(async () => {}),
    decodeAudioData: vi.fn(() => new Promise((done) => void (decoded = done))),
    createBufferSource: () => source,
    createAnalyser: () => node,
  };
  return {
    audio: audio as unknown as AudioContext,
    device: audio,
    source,
    decode: () => decoded?.({ duration: 3 }),
  };
}

test('a voice that can’t be heard is a silent line, and nobody waits for it', async () => {
  const voicedLine = createLine({ audio: 'AAAA', durMs: 500 });
  const cases = [
    createFakeAudio('suspended'),
    Object.assign(createFakeAudio(), { text: '%%%' }),
    createFakeAudio(), // never decoded
  ];
  for (const { audio, ...more } of cases) {
    const ended = vi.fn();
    void createTestTalk()
      .speak({ ...voicedLine, ...('text' in more && { audio: more.text as string }) }, audio)
      .then(ended);
    await vi.advanceTimersByTimeAsync(4_900);
    expect(ended).toHaveBeenCalledTimes(1);
  }
});

test('a device that stops in mid-line leaves the mouth to finish', async () => {
  const { audio, device, source, decode } = createFakeAudio();
  const talk = createTestTalk();
  const ended = vi.fn();
  void talk.speak(createLine({ audio: 'AAAA', marks: [[0, 'O']] }), audio).then(ended);
  await vi.advanceTimersByTimeAsync(100);
  decode();
  await vi.advanceTimersByTimeAsync(0);
  device.currentTime = 0.5;
  expect(talk.readMouth()).toEqual({ shape: 'O', loudness: expect.any(Number) });
  device.state = 'suspended';
  await vi.advanceTimersByTimeAsync(1_500);
  expect(source.stop).toHaveBeenCalled();
  expect(talk.readMouth()).toEqual({ shape: 'O', loudness: null });
  await vi.advanceTimersByTimeAsync(3_200);
  expect(ended).toHaveBeenCalled();
});
