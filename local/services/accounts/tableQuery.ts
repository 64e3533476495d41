import type { TableRow } from './tables.ts';

export interface TableQuery {
  matches(row: TableRow): boolean;
  /** Sorts the rows, limits their number, and keeps only the requested columns. */
  selectRows(rows: TableRow[]): TableRow[];
}

/** The most rows that one request returns. */
const MAX_ROWS = 1000;
const NON_FILTER_PARAMETERS = new Set(['select', 'order', 'limit', 'offset', 'on_conflict', 'columns']);

const OPERATORS = new Map<string, (value: unknown, expected: string) => boolean>([
  ['eq', (value, expected) => isEqual(value, expected)],
  ['neq', (value, expected) => !isEqual(value, expected)],
  ['gt', (value, expected) => compare(value, expected) > 0],
  ['gte', (value, expected) => compare(value, expected) >= 0],
  ['lt', (value, expected) => compare(value, expected) < 0],
  ['lte', (value, expected) => compare(value, expected) <= 0],
  ['is', (value, expected) => toPlainText(value ?? null) === expected],
  ['in', (value, expected) => parseList(expected).some((entry) => isEqual(value, entry))],
]);

/**
 * Reads a query such as `key=eq.app-prefs&order=started_at.desc&limit=8`. Returns an error message if a
 * filter is invalid.
 */
export function parseTableQuery(query: URLSearchParams): TableQuery | string {
  const conditions: ((row: TableRow) => boolean)[] = [];
  for (const [column, condition] of query) {
    if (NON_FILTER_PARAMETERS.has(column)) continue;
    const [, negation, name = '', expected = ''] = /^(not\.)?([a-z]+)\.(.*)$/s.exec(condition) ?? [];
    const operator = OPERATORS.get(name);
    if (!operator) return `"failed to parse filter (${condition})"`;
    conditions.push((row) => operator(row[column], expected) !== Boolean(negation));
  }
  const sortColumns = (query.get('order') ?? '').split(',').filter(Boolean);
  const columns = (query.get('select') ?? '*').split(',').map((column) => column.trim());
  const offset = Number(query.get('offset') ?? 0);
  const limit = Math.min(MAX_ROWS, Number(query.get('limit') ?? MAX_ROWS));

  return {
    matches: (row) => conditions.every((matchesCondition) => matchesCondition(row)),
    selectRows: (rows) =>
      rows
        .toSorted((a, b) => {
          for (const sortColumn of sortColumns) {
            const [column = '', ...modifiers] = sortColumn.split('.');
            const difference = compare(a[column], b[column]);
            if (difference !== 0) return modifiers.includes('desc') ? -difference : difference;
          }
          return 0;
        })
        .slice(offset, offset + limit)
        .map((row) =>
          columns.includes('*')
            ? row
            : Object.fromEntries(columns.map((column) => [column, row[column] ?? null])),
        ),
  };
}

const toPlainText = (value: unknown): string =>
  typeof value === 'object' && value !== null ? JSON.stringify(value) : String(value);

const isEqual = (value: unknown, expected: string): boolean =>
  isTime(value) && isTime(expected)
    ? Date.parse(value) === Date.parse(expected)
    : toPlainText(value) === expected;

function compare(a: unknown, b: unknown): number {
  // Null is the greatest value, as in the real database.
  if (a === null || a === undefined) return b === null || b === undefined ? 0 : 1;
  if (b === null || b === undefined) return -1;
  const difference = Number(a) - Number(b);
  if (!Number.isNaN(difference)) return difference;
  // Compare dates by their time, because one may end with "Z" and the other with "+00:00".
  if (isTime(a) && isTime(b)) return Date.parse(a) - Date.parse(b);
  return toPlainText(a).localeCompare(toPlainText(b));
}

const isTime = (value: unknown): value is string =>
  typeof value === 'string' && /^\d{4}-\d\d-\d\d([T ]|$)/.test(value);

const parseList = (text: string): string[] =>
  text
    .slice(1, -1)
    .split(',')
    .map((entry) => entry.replace(/^"(.*)"$/s, '$1'));
