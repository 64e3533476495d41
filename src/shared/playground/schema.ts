// Functions that create JSON schemas. AI assistants get them as descriptions of the tools' arguments.
// Example:
//
//   const point = object({ x: number(0, 10, 'Metres'), name: string({ max: 20 }) }, ['x']);
//   type Point = Infer<typeof point>; // { x: number; name?: string }

/** The features of JSON Schema that the tools' schemas use. */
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

declare const matchingType: unique symbol;
/** A schema and, for TypeScript only, the type of the values that match it. */
export type Schema<T = unknown> = JsonSchema & { readonly [matchingType]?: T };
/** The type of the values that match a schema. */
export type Infer<S> = S extends Schema<infer T> ? T : never;

export const string = (limits: { max?: number; min?: number; pattern?: string }, description?: string) =>
  createSchema<string>({
    type: 'string',
    ...(limits.pattern !== undefined && { pattern: limits.pattern }),
    ...(limits.min !== undefined && { minLength: limits.min }),
    ...(limits.max !== undefined && { maxLength: limits.max }),
    ...toDescription(description),
  });

export const number = (minimum: number, maximum: number, description?: string) =>
  createSchema<number>({ type: 'number', minimum, maximum, ...toDescription(description) });

export const integer = (minimum: number, maximum: number | null, description?: string) =>
  createSchema<number>({
    type: 'integer',
    minimum,
    ...(maximum !== null && { maximum }),
    ...toDescription(description),
  });

export const boolean = (description?: string) =>
  createSchema<boolean>({ type: 'boolean', ...toDescription(description) });

export const oneOf = <const T extends string | number>(values: readonly T[], description?: string) =>
  createSchema<T>({
    type: typeof values[0] === 'number' ? 'integer' : 'string',
    enum: values,
    ...toDescription(description),
  });

export const array = <T>(
  items: Schema<T>,
  [minItems, maxItems]: readonly [number, number],
  description?: string,
) =>
  createSchema<T[]>({
    type: 'array',
    items,
    ...(minItems > 0 && { minItems }),
    maxItems,
    ...toDescription(description),
  });

type Fields = Readonly<Record<string, Schema>>;
type ObjectValue<F extends Fields, R extends keyof F> = { [K in R]: Infer<F[K]> } & {
  [K in Exclude<keyof F, R>]?: Infer<F[K]>;
};

/** An object with these properties. Other properties aren't allowed. */
export const object = <const F extends Fields, const R extends keyof F & string = never>(
  properties: F,
  required: readonly R[] = [],
  description?: string,
) =>
  createSchema<ObjectValue<F, R>>({
    type: 'object',
    properties,
    ...(required.length > 0 && { required }),
    additionalProperties: false,
    ...toDescription(description),
  });

export const orNull = <T>(base: Schema<T>): Schema<T | null> => {
  const { type, enum: values } = base;
  return createSchema<T | null>({
    ...base,
    type: [...(typeof type === 'string' ? [type] : type), 'null'],
    ...(values && { enum: [...values, null] }),
  });
};

function createSchema<T>(definition: JsonSchema): Schema<T> {
  return definition;
}
const toDescription = (description?: string) => (description === undefined ? {} : { description });
