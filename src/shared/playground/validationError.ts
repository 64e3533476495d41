import type { JsonSchema } from './schema.ts';

/**
 * Checks a value against a schema. Returns an English sentence about the first error, for instance
 * "objects[0].id is missing.", or null if the value is valid. `path` is where the value is, such as
 * "objects[0]"; "" for the whole arguments.
 */
export function getValidationError(schema: JsonSchema, value: unknown, path = ''): string | null {
  const label = path === '' ? 'The arguments' : path;
  const types = typeof schema.type === 'string' ? [schema.type] : schema.type;
  if (!types.some((type) => TYPES[type].matches(value))) {
    return `${label} must be ${types.map((type) => TYPES[type].description).join(' or ')}.`;
  }
  if (schema.enum && !schema.enum.includes(value as string)) {
    return `${label} must be one of ${schema.enum.map((allowedValue) => JSON.stringify(allowedValue)).join(', ')}.`;
  }
  if (typeof value === 'string') return getTextError(schema, value, label);
  if (typeof value === 'number') {
    const { minimum = -Infinity, maximum = Infinity } = schema;
    if (value >= minimum && value <= maximum) return null;
    return `${label} must be ${maximum === Infinity ? `at least ${minimum}` : `from ${minimum} to ${maximum}`}.`;
  }
  if (Array.isArray(value)) return getListError(schema, value, path, label);
  return typeof value === 'object' && value !== null ? getObjectError(schema, value, path, label) : null;
}

const TYPES = {
  string: { description: 'a text', matches: (value: unknown) => typeof value === 'string' },
  number: { description: 'a number', matches: Number.isFinite },
  integer: { description: 'a whole number', matches: Number.isInteger },
  boolean: { description: 'true or false', matches: (value: unknown) => typeof value === 'boolean' },
  array: { description: 'a list', matches: Array.isArray },
  object: {
    description: 'an object',
    matches: (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value),
  },
  null: { description: 'null', matches: (value: unknown) => value === null },
};

function getTextError({ minLength = 0, maxLength, pattern }: JsonSchema, value: string, label: string) {
  // Count an emoji as one character, as other programs do with JSON schemas. `value.length` would count two.
  const { length } = Array.from(value);
  if (length < minLength) return `${label} must not be empty.`;
  if (maxLength !== undefined && length > maxLength) {
    return `${label} must have at most ${maxLength} characters.`;
  }
  return pattern === undefined || new RegExp(pattern, 'u').test(value)
    ? null
    : `${label} must match ${pattern}.`;
}

function getListError(schema: JsonSchema, value: unknown[], path: string, label: string) {
  const { items, minItems = 0, maxItems = Infinity } = schema;
  if (value.length < minItems || value.length > maxItems) {
    const expectedCount = minItems === maxItems ? minItems : `${minItems} to ${maxItems}`;
    return `${label} must have ${expectedCount} entries.`;
  }
  for (const [index, item] of value.entries()) {
    const error = items && getValidationError(items, item, `${path}[${index}]`);
    if (error) return error;
  }
  return null;
}

function getObjectError(schema: JsonSchema, value: object, path: string, label: string) {
  const { properties = {}, required = [] } = schema;
  const getPath = (key: string) => (path === '' ? key : `${path}.${key}`);
  const missingKey = required.find((key) => !Object.hasOwn(value, key));
  if (missingKey !== undefined) return `${getPath(missingKey)} is missing.`;
  for (const [key, item] of Object.entries(value)) {
    const propertySchema = Object.hasOwn(properties, key) ? properties[key] : undefined;
    if (!propertySchema) return `${label} can't have a field ${JSON.stringify(key.slice(0, 60))}.`;
    const error = getValidationError(propertySchema, item, getPath(key));
    if (error) return error;
  }
  return null;
}
