/** How one side turns bytes into text and back. */
export interface BytesAsText {
  toText(bytes: Uint8Array): string;
  toBytes(text: string): Uint8Array;
}

export interface MessageCodec {
  encode(value: unknown): string;
  decode(text: string): unknown;
  /** The same for a part of a larger JSON text. */
  pack(value: unknown): unknown;
  unpack(value: unknown): unknown;
}

/**
 * Messages as JSON that keeps what a copy between processes keeps: undefined, dates, maps, sets, big numbers,
 * errors and bytes. It is also sent to pages as source, so it may use nothing from outside itself.
 */
export const createMessageCodec = (bytes: BytesAsText): MessageCodec => {
  /** Marks a value that JSON has no form for: {$: kind, v: its parts}. */
  const MARK = '$';
  /** Deeper than any real message: the value holds itself. */
  const DEEPEST = 200;
  const mark = (kind: string, v?: unknown) => ({ [MARK]: kind, v });
  const refuse = (): never => {
    throw new Error('An object could not be cloned.');
  };

  const packObject = (value: object, depth: number): unknown => {
    if (depth > DEEPEST) return refuse();
    if (Array.isArray(value)) return value.map((each) => pack(each, depth + 1));
    if (value instanceof Date) return mark('date', value.getTime());
    if (value instanceof Map) return mark('map', pack([...value], depth + 1));
    if (value instanceof Set) return mark('set', pack([...value], depth + 1));
    if (value instanceof Error) return mark('error', [value.name, value.message, value.stack]);
    if (value instanceof ArrayBuffer) return mark('buffer', bytes.toText(new Uint8Array(value)));
    if (ArrayBuffer.isView(value)) {
      const text = bytes.toText(new Uint8Array(value.buffer, value.byteOffset, value.byteLength));
      const kind = value.constructor.name;
      // Node's own kind of bytes arrives as the plain one.
      return mark('view', [kind === 'Buffer' ? 'Uint8Array' : kind, text]);
    }
    if (value instanceof Promise || value instanceof WeakMap) return refuse();
    const copy: Record<string, unknown> = {};
    for (const key of Object.keys(value))
      copy[key] = pack((value as Record<string, unknown>)[key], depth + 1);
    return Object.hasOwn(value, MARK) ? mark('object', Object.entries(copy)) : copy;
  };

  const pack = (value: unknown, depth = 0): unknown => {
    switch (typeof value) {
      case 'string':
      case 'boolean':
        return value;
      case 'number':
        return Number.isFinite(value) && !Object.is(value, -0)
          ? value
          : mark('number', Object.is(value, -0) ? '-0' : String(value));
      case 'undefined':
        return mark('undefined');
      case 'bigint':
        return mark('bigint', String(value));
      case 'object':
        return value === null ? null : packObject(value, depth);
      default:
        return refuse();
    }
  };

  const VIEWS: Record<string, new (buffer: ArrayBuffer) => ArrayBufferView> = {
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
  const exactBuffer = (text: string): ArrayBuffer => {
    const found = bytes.toBytes(text);
    return found.buffer.slice(found.byteOffset, found.byteOffset + found.byteLength) as ArrayBuffer;
  };

  const readMarked = (kind: unknown, v: unknown): unknown => {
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
        return exactBuffer(v as string);
      case 'view': {
        const [name, text] = v as [string, string];
        return new (VIEWS[name] ?? Uint8Array)(exactBuffer(text));
      }
      case 'error': {
        const [name, message, stack] = v as [string, string, string | undefined];
        return Object.assign(new Error(message), { name, stack });
      }
      default:
        return Object.fromEntries((v as [string, unknown][]).map(([key, each]) => [key, unpack(each)]));
    }
  };

  const unpack = (value: unknown): unknown => {
    if (typeof value !== 'object' || value === null) return value;
    if (Array.isArray(value)) {
      for (let index = 0; index < value.length; index++) value[index] = unpack(value[index]);
      return value;
    }
    const record = value as Record<string, unknown>;
    if (Object.hasOwn(record, MARK)) return readMarked(record[MARK], record['v']);
    for (const key of Object.keys(record)) {
      const each = record[key];
      if (typeof each === 'object' && each !== null) record[key] = unpack(each);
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
