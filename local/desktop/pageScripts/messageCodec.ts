/** Converts bytes to text and back. Node and pages do this differently. */
export interface BytesConverter {
  toText(bytes: Uint8Array): string;
  toBytes(text: string): Uint8Array;
}

export interface MessageCodec {
  encode(value: unknown): string;
  decode(text: string): unknown;
  /**
   * `toJsonValue` and `fromJsonValue` do the same as `encode` and `decode`, but with a JSON value instead of
   * a JSON text. Use them for a part of a larger message.
   */
  toJsonValue(value: unknown): unknown;
  fromJsonValue(value: unknown): unknown;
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
   * Marks an object that stands for a value that JSON doesn't have. This key contains the value's kind, and
   * `v` its content.
   */
  const KIND_KEY = '$';
  /** Values that are nested more deeply are treated as circular. No real message is nested so deeply. */
  const MAX_DEPTH = 200;
  const createMarkedValue = (kind: string, content?: unknown) => ({ [KIND_KEY]: kind, v: content });
  const throwNotCloneable = (): never => {
    throw new Error('An object could not be cloned.');
  };

  const objectToJsonValue = (value: object, depth: number): unknown => {
    if (depth > MAX_DEPTH) return throwNotCloneable();
    if (Array.isArray(value)) return value.map((item) => toJsonValue(item, depth + 1));
    if (value instanceof Date) return createMarkedValue('date', value.getTime());
    if (value instanceof Map) return createMarkedValue('map', toJsonValue([...value], depth + 1));
    if (value instanceof Set) return createMarkedValue('set', toJsonValue([...value], depth + 1));
    if (value instanceof Error) return createMarkedValue('error', [value.name, value.message, value.stack]);
    if (value instanceof ArrayBuffer)
      return createMarkedValue('buffer', bytesConverter.toText(new Uint8Array(value)));
    if (ArrayBuffer.isView(value)) {
      const text = bytesConverter.toText(new Uint8Array(value.buffer, value.byteOffset, value.byteLength));
      const kind = value.constructor.name;
      // Pages don't have Node's `Buffer`. They get a `Uint8Array`.
      return createMarkedValue('view', [kind === 'Buffer' ? 'Uint8Array' : kind, text]);
    }
    if (value instanceof Promise || value instanceof WeakMap) return throwNotCloneable();
    const copy: Record<string, unknown> = {};
    for (const key of Object.keys(value))
      copy[key] = toJsonValue((value as Record<string, unknown>)[key], depth + 1);
    return Object.hasOwn(value, KIND_KEY) ? createMarkedValue('object', Object.entries(copy)) : copy;
  };

  const toJsonValue = (value: unknown, depth = 0): unknown => {
    switch (typeof value) {
      case 'string':
      case 'boolean':
        return value;
      case 'number':
        return Number.isFinite(value) && !Object.is(value, -0)
          ? value
          : createMarkedValue('number', Object.is(value, -0) ? '-0' : String(value));
      case 'undefined':
        return createMarkedValue('undefined');
      case 'bigint':
        return createMarkedValue('bigint', String(value));
      case 'object':
        return value === null ? null : objectToJsonValue(value, depth);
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
    const bytes = bytesConverter.toBytes(text);
    return bytes.buffer.slice(bytes.byteOffset, bytes.byteOffset + bytes.byteLength) as ArrayBuffer;
  };

  const restoreMarkedValue = (kind: unknown, content: unknown): unknown => {
    switch (kind) {
      case 'undefined':
        return undefined;
      case 'number':
        return Number(content);
      case 'bigint':
        return BigInt(content as string);
      case 'date':
        return new Date(content === null ? NaN : (content as number));
      case 'map':
        return new Map(fromJsonValue(content) as [unknown, unknown][]);
      case 'set':
        return new Set(fromJsonValue(content) as unknown[]);
      case 'buffer':
        return toArrayBuffer(content as string);
      case 'view': {
        const [name, text] = content as [string, string];
        return new (VIEW_TYPES[name] ?? Uint8Array)(toArrayBuffer(text));
      }
      case 'error': {
        const [name, message, stack] = content as [string, string, string | undefined];
        return Object.assign(new Error(message), { name, stack });
      }
      default:
        return Object.fromEntries(
          (content as [string, unknown][]).map(([key, item]) => [key, fromJsonValue(item)]),
        );
    }
  };

  const fromJsonValue = (value: unknown): unknown => {
    if (typeof value !== 'object' || value === null) return value;
    if (Array.isArray(value)) {
      for (let index = 0; index < value.length; index++) value[index] = fromJsonValue(value[index]);
      return value;
    }
    const record = value as Record<string, unknown>;
    if (Object.hasOwn(record, KIND_KEY)) return restoreMarkedValue(record[KIND_KEY], record['v']);
    for (const key of Object.keys(record)) {
      const item = record[key];
      if (typeof item === 'object' && item !== null) record[key] = fromJsonValue(item);
    }
    return record;
  };

  return {
    toJsonValue,
    fromJsonValue,
    encode: (value) => JSON.stringify(toJsonValue(value)),
    decode: (text) => fromJsonValue(JSON.parse(text)),
  };
};
