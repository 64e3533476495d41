/*
 * Offers the features' control functions to other processes. Their types are merged from all
 * features, the route calls a function by its name, and the client turns each method call into a
 * request to that route.
 */
import type { LocalServicesContext } from './serviceContext.ts';
import { isFromOwnOrigin } from './http/httpServer.ts';
import type { Routes } from './http/route.ts';
import type * as FEATURES from './features.ts';

/**
 * A feature without `testControls` yields `never`, which disappears from the union.
 */
type TestControlsOfFeature<CreateFeature> = CreateFeature extends (context: LocalServicesContext) => {
  testControls: infer Control;
}
  ? Control
  : never;
/**
 * Turns a union into an intersection by inferring from a parameter position: `{ a } | { b }`
 * becomes `{ a } & { b }`.
 */
type IntersectionOf<Member> = (Member extends unknown ? (member: Member) => void : never) extends (
  intersection: infer Intersection,
) => void
  ? Intersection
  : never;

/**
 * The functions with which tests and developers control the services. Each feature adds some under
 * `testControls`.
 */
export type TestControls = IntersectionOf<TestControlsOfFeature<(typeof FEATURES)[keyof typeof FEATURES]>>;

/**
 * Makes the functions of `TestControls` available over HTTP: POST /control/NAME with the arguments as a
 * JSON list.
 */
export const createTestControlRoutes = (testControls: TestControls): Routes => ({
  'POST /control/:name': async (request) => {
    if (!isFromOwnOrigin(request.headers)) return { status: 403, json: { error: 'Not from another site' } };
    // The map holds only the object's own entries, so a name such as `toString` gets 404.
    const testControl = new Map<string, unknown>(Object.entries(testControls)).get(request.params.name ?? '');
    if (typeof testControl !== 'function') return { status: 404, json: { error: 'No such operation' } };
    const result: unknown = await testControl(
      ...(Array.isArray(request.json) ? (request.json as unknown[]) : []),
    );
    // JSON has no `undefined`; without `null`, the client could not parse the answer of a function
    // that returns nothing.
    return { json: result ?? null };
  },
});

type AsyncVersionOf<T> = {
  [Name in keyof T]: T[Name] extends (...args: infer Args) => infer Result
    ? (...args: Args) => Promise<Awaited<Result>>
    : never;
};

/** Controls services that run in another process. */
export function createTestControlsClient(testControlsUrl: string): AsyncVersionOf<TestControls> {
  // The URL must include `/control`, as only the name is appended.
  const callCommand = async (name: string, args: unknown[]): Promise<unknown> => {
    const response = await fetch(`${testControlsUrl}/${name}`, {
      method: 'POST',
      body: JSON.stringify(args),
    });
    if (!response.ok) throw new Error(`${name}: ${await response.text()}`);
    return response.json();
  };
  return new Proxy({} as AsyncVersionOf<TestControls>, {
    // With a `then` function, `await` would take the client for a promise and send a request
    // called `then`.
    get: (_, name) => (name === 'then' ? undefined : (...args: unknown[]) => callCommand(String(name), args)),
  });
}
