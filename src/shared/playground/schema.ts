/** The part of JSON Schema that the tools of an AI assistant are described in. */
export interface JsonSchema {
  readonly type: SchemaType | readonly SchemaType[];
  readonly description?: string;
  readonly enum?: readonly (string | number | null)[];
  readonly pattern?: string;
  readonly minLength?: number;
  readonly maxLength?: number;
  readonly minimum?: number;
  readonly maximum?: number;
  readonly default?: string | number | boolean;
  readonly items?: JsonSchema;
  readonly minItems?: number;
  readonly maxItems?: number;
  readonly properties?: Readonly<Record<string, JsonSchema>>;
  readonly required?: readonly string[];
  readonly additionalProperties?: false;
}

type SchemaType = 'string' | 'number' | 'integer' | 'boolean' | 'array' | 'object' | 'null';

declare const fitting: unique symbol;
/** A schema that knows the type of what fits it, so that no record is written down twice. */
export type Schema<T = unknown> = JsonSchema & { readonly [fitting]?: T };
export type Fitting<S> = S extends Schema<infer T> ? T : never;

export const text = (limits: { max?: number; min?: number; pattern?: string }, about?: string) =>
  schema<string>({
    type: 'string',
    ...(limits.pattern !== undefined && { pattern: limits.pattern }),
    ...(limits.min !== undefined && { minLength: limits.min }),
    ...(limits.max !== undefined && { maxLength: limits.max }),
    ...described(about),
  });

export const number = (minimum: number, maximum: number, about?: string) =>
  schema<number>({ type: 'number', minimum, maximum, ...described(about) });

export const whole = (minimum: number, maximum: number | null, about?: string) =>
  schema<number>({
    type: 'integer',
    minimum,
    ...(maximum !== null && { maximum }),
    ...described(about),
  });

export const flag = (about?: string) => schema<boolean>({ type: 'boolean', ...described(about) });

export const oneOf = <const T extends string | number>(values: readonly T[], about?: string) =>
  schema<T>({
    type: typeof values[0] === 'number' ? 'integer' : 'string',
    enum: values,
    ...described(about),
  });

export const list = <T>(items: Schema<T>, [minItems, maxItems]: readonly [number, number], about?: string) =>
  schema<T[]>({ type: 'array', items, ...(minItems > 0 && { minItems }), maxItems, ...described(about) });

type Fields = Readonly<Record<string, Schema>>;
type Whole<F extends Fields, R extends keyof F> = { [K in R]: Fitting<F[K]> } & {
  [K in Exclude<keyof F, R>]?: Fitting<F[K]>;
};

/** A record with these fields and no others. */
export const record = <const F extends Fields, const R extends keyof F & string = never>(
  properties: F,
  required: readonly R[] = [],
  about?: string,
) =>
  schema<Whole<F, R>>({
    type: 'object',
    properties,
    ...(required.length > 0 && { required }),
    additionalProperties: false,
    ...described(about),
  });

export const orNull = <T>(base: Schema<T>): Schema<T | null> => {
  const { type, enum: values } = base;
  return schema<T | null>({
    ...base,
    type: [...(typeof type === 'string' ? [type] : type), 'null'],
    ...(values && { enum: [...values, null] }),
  });
};

function schema<T>(made: JsonSchema): Schema<T> {
  return made;
}
const described = (description?: string) => (description === undefined ? {} : { description });
