/** Converts bytes to text and back. Node and pages do this differently. */
export interface BytesConverter {
  toText(bytes: Uint8Array): string;
  toBytes(text: string): Uint8Array;
}

export interface MessageCodec {
  encode(value: unknown): string;
  decode(text: string): unknown;
  /**
   * `pack` and `unpack` do the same, but with a JSON value instead of a JSON text. Use them for a part of a
   * larger message.
   */
  pack(value: unknown): unknown;
  unpack(value: unknown): unknown;
}

/**
 * Creates an encoder for messages between the app and its pages. It keeps the same values as Electron does:
 * besides JSON's values also undefined, dates, maps, sets, big integers, errors and bytes. Example: a date
 * becomes `{ "$": "date", "v": 1767225600000 }`.
 *
 * This function is also sent to pages as source code, so it can't use anything from outside itself.
 */
export const createMessageCodec = (bytesConverter: BytesConverter): MessageCodec => {
  /**
   * The key that marks a value that JSON doesn't have. Its kind stands under this key, its content under `v`.
   */
  const MARK = '$';
  /** No real message is nested more deeply: the value must contain itself. */
  const MAX_DEPTH = 200;
  const markValue = (kind: string, v?: unknown) => ({ [MARK]: kind, v });
  const throwNotCloneable = (): never => {
    throw new Error('An object could not be cloned.');
  };

  const packObject = (value: object, depth: number): unknown => {
    if (depth > MAX_DEPTH) return throwNotCloneable();
    if (Array.isArray(value)) return value.map((item) => pack(item, depth + 1));
    if (value instanceof Date) return markValue('date', value.getTime());
    if (value instanceof Map) return markValue('map', pack([...value], depth + 1));
    if (value instanceof Set) return markValue('set', pack([...value], depth + 1));
    if (value instanceof Error) return markValue('error', [value.name, value.message, value.stack]);
    if (value instanceof ArrayBuffer)
      return markValue('buffer', bytesConverter.toText(new Uint8Array(value)));
    if (ArrayBuffer.isView(value)) {
      const text = bytesConverter.toText(new Uint8Array(value.buffer, value.byteOffset, value.byteLength));
      const kind = value.constructor.name;
      // Pages don't have Node's `Buffer`. They get a `Uint8Array`.
      return markValue('view', [kind === 'Buffer' ? 'Uint8Array' : kind, text]);
    }
    if (value instanceof Promise || value instanceof WeakMap) return throwNotCloneable();
    const copy: Record<string, unknown> = {};
    for (const key of Object.keys(value))
      copy[key] = pack((value as Record<string, unknown>)[key], depth + 1);
    return Object.hasOwn(value, MARK) ? markValue('object', Object.entries(copy)) : copy;
  };

  const pack = (value: unknown, depth = 0): unknown => {
    switch (typeof value) {
      case 'string':
      case 'boolean':
        return value;
      case 'number':
        return Number.isFinite(value) && !Object.is(value, -0)
          ? value
          : markValue('number', Object.is(value, -0) ? '-0' : String(value));
      case 'undefined':
        return markValue('undefined');
      case 'bigint':
        return markValue('bigint', String(value));
      case 'object':
        return value === null ? null : packObject(value, depth);
      default:
        return throwNotCloneable();
    }
  };

  const VIEW_TYPES: Record<string, new (buffer: ArrayBuffer) => ArrayBufferView> = {
    Uint8Array,
    Int8Array,
    Uint8ClampedArray,
    Uint16Array,
    Int16Array,
    Uint32Array,
    Int32Array,
    Float32Array,
    Float64Array,
    BigInt64Array,
    BigUint64Array,
    DataView,
  };
  const toArrayBuffer = (text: string): ArrayBuffer => {
    const foundBytes = bytesConverter.toBytes(text);
    return foundBytes.buffer.slice(
      foundBytes.byteOffset,
      foundBytes.byteOffset + foundBytes.byteLength,
    ) as ArrayBuffer;
  };

  const unpackMarked = (kind: unknown, v: unknown): unknown => {
    switch (kind) {
      case 'undefined':
        return undefined;
      case 'number':
        return Number(v);
      case 'bigint':
        return BigInt(v as string);
      case 'date':
        return new Date(v === null ? NaN : (v as number));
      case 'map':
        return new Map(unpack(v) as [unknown, unknown][]);
      case 'set':
        return new Set(unpack(v) as unknown[]);
      case 'buffer':
        return toArrayBuffer(v as string);
      case 'view': {
        const [name, text] = v as [string, string];
        return new (VIEW_TYPES[name] ?? Uint8Array)(toArrayBuffer(text));
      }
      case 'error': {
        const [name, message, stack] = v as [string, string, string | undefined];
        return Object.assign(new Error(message), { name, stack });
      }
      default:
        return Object.fromEntries((v as [string, unknown][]).map(([key, item]) => [key, unpack(item)]));
    }
  };

  const unpack = (value: unknown): unknown => {
    if (typeof value !== 'object' || value === null) return value;
    if (Array.isArray(value)) {
      for (let index = 0; index < value.length; index++) value[index] = unpack(value[index]);
      return value;
    }
    const record = value as Record<string, unknown>;
    if (Object.hasOwn(record, MARK)) return unpackMarked(record[MARK], record['v']);
    for (const key of Object.keys(record)) {
      const item = record[key];
      if (typeof item === 'object' && item !== null) record[key] = unpack(item);
    }
    return record;
  };

  return {
    pack,
    unpack,
    encode: (value) => JSON.stringify(pack(value)),
    decode: (text) => unpack(JSON.parse(text)),
  };
};
