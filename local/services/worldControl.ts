import type { Ground } from './ground.ts';
import { isOwnPage } from './http/frontDoor.ts';
import type { Routes } from './http/route.ts';
import type * as SUBJECTS from './subjects.ts';

type ControlOf<Open> = Open extends (ground: Ground) => { control: infer Control } ? Control : never;
type All<One> = (One extends unknown ? (one: One) => void : never) extends (all: infer Every) => void
  ? Every
  : never;

/** How a test, or a developer, plays with the world: what each subject offers under `control`, all together. */
export type WorldControl = All<ControlOf<(typeof SUBJECTS)[keyof typeof SUBJECTS]>>;

/** The same over the loopback address: the arguments travel as a JSON list. */
export const controlRoutes = (control: WorldControl): Routes => ({
  'POST /control/:name': async (call) => {
    if (!isOwnPage(call.headers)) return { status: 403, json: { error: 'Not from another site' } };
    const operation = new Map<string, unknown>(Object.entries(control)).get(call.params.name ?? '');
    if (typeof operation !== 'function') return { status: 404, json: { error: 'No such operation' } };
    const answer: unknown = await operation(...(Array.isArray(call.json) ? (call.json as unknown[]) : []));
    return { json: answer ?? null };
  },
});

type Remote<T> = {
  [Name in keyof T]: T[Name] extends (...args: infer Args) => infer Result
    ? (...args: Args) => Promise<Awaited<Result>>
    : never;
};

/** Drives a world that runs in another process. */
export function remoteWorldControl(controlUrl: string): Remote<WorldControl> {
  const call = async (name: string, args: unknown[]): Promise<unknown> => {
    const answer = await fetch(`${controlUrl}/${name}`, { method: 'POST', body: JSON.stringify(args) });
    if (!answer.ok) throw new Error(`${name}: ${await answer.text()}`);
    return answer.json();
  };
  return new Proxy({} as Remote<WorldControl>, {
    get: (_, name) => (name === 'then' ? undefined : (...args: unknown[]) => call(String(name), args)),
  });
}
