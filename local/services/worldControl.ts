import type { Room } from '../room/room.ts';
import type { RoomCommand, RoomState } from '../room/roomEvents.ts';
import type { Accounts } from './accounts/accounts.ts';
import { isOwnPage } from './http/frontDoor.ts';
import type { Fault, Faults } from './http/faults.ts';
import type { Entry, Journal } from './http/journal.ts';
import type { Routes } from './http/route.ts';
import type { createLauncherStatus, LauncherStatus } from './site/launcherStatus.ts';

/** How a test, or a developer, makes the world misbehave and looks at what the launcher did. */
export interface WorldControl {
  /** A delay, a refusal or a lost answer for the next request or socket event that fits. */
  addFault(fault: Fault): void;
  clearFaults(): void;
  /** Every access token handed out so far counts as expired; refreshing works. */
  expireTokens(): void;
  /** How long, in seconds, the next access tokens live. */
  setTokenLifetime(seconds: number): void;
  /** Refreshing fails as well. */
  endSessions(): void;
  setLauncherStatus(part: Partial<LauncherStatus>): void;
  actInRoom(command: RoomCommand): void;
  roomState(): RoomState;
  /** What was asked, under names like "POST /api/gifts/ingest" or "/web-live live:connect". */
  entries(name: string): Entry[];
  /** The first such request whose body has these fields: waits for it when there is none yet. */
  until(name: string, fields?: Record<string, unknown>): Promise<Entry>;
}

export function createWorldControl(deps: {
  faults: Faults;
  journal: Journal;
  accounts: Accounts;
  launcherStatus: ReturnType<typeof createLauncherStatus>;
  room: Room;
}): WorldControl {
  const { faults, journal, accounts, launcherStatus, room } = deps;
  return {
    addFault: faults.add,
    clearFaults: faults.clear,
    expireTokens: accounts.expireTokens,
    setTokenLifetime: accounts.setTokenLifetime,
    endSessions: accounts.endSessions,
    setLauncherStatus: launcherStatus.change,
    actInRoom: room.act,
    roomState: room.state,
    entries: journal.entries,
    until: journal.until,
  };
}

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
