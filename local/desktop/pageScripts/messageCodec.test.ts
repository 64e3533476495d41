/*
 * Encodes values to JSON text and decodes them again in one process, with Node's `Buffer`
 * converting the bytes.
 */
import { expect, test } from 'vitest';
import { createMessageCodec } from './messageCodec.ts';

const codec = createMessageCodec({
  toText: (bytes) => Buffer.from(bytes).toString('base64'),
  // Node may place a small `Buffer` inside a larger shared pool, so the codec must respect
  // `byteOffset`.
  toBytes: (text) => Buffer.from(text, 'base64'),
});
const sendThroughCodec = (value: unknown) => codec.decode(codec.encode(value));

test.each([
  ['undefined fields', { a: undefined, b: [undefined, null] }],
  ['numbers that JSON doesn’t have', [NaN, -Infinity, -0, 12n]],
  ['dates, maps and sets', [new Date(7), new Date(NaN), new Map([[{ k: 1 }, new Set(['x'])]])]],
  [
    'bytes',
    [
      new Uint8Array([1, 2]),
      new Uint8Array([0, 9, 8]).subarray(1),
      new Float32Array([0.5]),
      new ArrayBuffer(3),
    ],
  ],
  ['fields that look like the codec’s own marks', { $: 'date', v: { $: 5, v: undefined } }],
])('%s don’t change when they are encoded and decoded', (_what, value) => {
  // `toEqual` would treat `{ a: undefined }` and `{}` as equal.
  expect(sendThroughCodec(value)).toStrictEqual(value);
});

test('an error keeps its name, message and stack', () => {
  const sent = new RangeError('too far');
  // Decoding creates a plain `Error` and assigns the name, so the result isn't a `RangeError`
  // instance.
  expect(sendThroughCodec(sent)).toMatchObject({ name: 'RangeError', message: 'too far', stack: sent.stack });
});

test('values that can’t be sent cause an error and aren’t just left out', () => {
  const circularObject: Record<string, unknown> = {};
  // The codec follows `self` until the depth exceeds 200, then throws.
  circularObject['self'] = circularObject;
  for (const value of [() => 1, { deep: [Symbol('s')] }, circularObject]) {
    expect(() => codec.encode(value)).toThrow('An object could not be cloned.');
  }
});
