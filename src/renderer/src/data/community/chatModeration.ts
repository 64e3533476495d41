import type { ChatConnection } from './chatConnection.ts';
import { toRequestFailure, type RequestResult } from './chatSending.ts';
import type { BlockedUser, ChatCore } from './chatState.ts';
import { truncateToCodePoints } from './chatText.ts';
import {
  type AckResult,
  clipField,
  type FilterLists,
  parseBannedUser,
  parseFilterLists,
  parsePlaygroundRecent,
  parseChatReport,
  type PlaygroundRecent,
  type ReportReason,
} from './chatProtocol.ts';
import { fieldsOf, listOf } from '../../../../shared/fields.ts';

const MOST_BLOCKED = 500;
const FORMER_KEY = 'zl-community-blocked';
const keyOf = (userId: string) => `${FORMER_KEY}:${userId}`;

export const banLengths = { tenMin: 10, hour: 60, day: 1440, week: 10_080, forever: 0 } as const;

/** On this computer alone, for this account. */
export function loadBlocked({ storage }: Pick<ChatCore, 'storage'>, userId: string): readonly BlockedUser[] {
  const key = keyOf(userId);
  // Older launchers kept one list for everybody: it is the first account's.
  const former = storage.read(key) === null ? storage.read(FORMER_KEY) : null;
  if (former !== null) {
    storage.write(key, former);
    storage.write(FORMER_KEY, null);
  }
  try {
    return listOf(JSON.parse(storage.read(key) ?? '[]'))
      .map((entry) => {
        const { userId: id, name, at } = fieldsOf(entry);
        return { userId: clipField(id, 100), name: clipField(name, 80), at: clipField(at, 40) };
      })
      .filter(({ userId: id }) => id !== '')
      .slice(0, MOST_BLOCKED);
  } catch {
    return [];
  }
}

const done = (answer: AckResult): RequestResult => (answer.ok ? { ok: true } : toRequestFailure(answer));

/** What everybody can do against somebody else, and what only admins can. */
export function createChatModeration(
  { state, clock, storage, isBlocked }: ChatCore,
  {
    line,
    account,
    recompute,
    removeMessage,
  }: {
    line: ChatConnection;
    account(): string | null;
    recompute(): void;
    removeMessage(id: string): void;
  },
) {
  const saveBlocked = (blocked: readonly BlockedUser[]) => {
    const userId = account();
    if (userId !== null) storage.write(keyOf(userId), JSON.stringify(blocked));
    state.change({ blocked });
    recompute();
  };

  const adminRequest = async (name: string, payload: object = {}): Promise<AckResult> => {
    const answer = await line.request(name, payload);
    const wantsToken = !answer.ok && answer.code === 'forbidden' && answer.reauth === true;
    return wantsToken && (await line.refreshAuth()) ? line.request(name, payload) : answer;
  };
  const fetchBans = async (): Promise<RequestResult> => {
    const answer = await adminRequest('chat:bans');
    if (answer.ok)
      state.change({ bans: listOf(answer.bans).flatMap((entry) => parseBannedUser(entry) ?? []) });
    return done(answer);
  };
  const filterOutcome = (
    answer: AckResult,
  ): ({ ok: true } & FilterLists) | Extract<RequestResult, { ok: false }> =>
    answer.ok ? { ok: true, ...parseFilterLists(answer) } : toRequestFailure(answer);

  const forPages = {
    isBlocked,
    block(userId: string, name: string) {
      if (userId === '' || userId === state.get().me?.id || isBlocked(userId)) return;
      const entry = { userId, name: name.slice(0, 80), at: new Date(clock.now()).toISOString() };
      saveBlocked([entry, ...state.get().blocked].slice(0, MOST_BLOCKED));
    },
    unblock: (userId: string) => saveBlocked(state.get().blocked.filter((user) => user.userId !== userId)),
    report: async (id: string, reason: ReportReason) =>
      done(await line.request('chat:report', { id, reason })),

    async deleteMessage(id: string): Promise<RequestResult> {
      const answer = await adminRequest('chat:delete', { id });
      // Somebody else was faster.
      const isGone = answer.ok || answer.code === 'not-found';
      if (isGone) removeMessage(id);
      return isGone ? { ok: true } : toRequestFailure(answer);
    },
    async ban(
      userId: string,
      minutes: number,
      reason: string,
      { purge = false }: { purge?: boolean } = {},
    ): Promise<{ ok: true; removed?: number; purgeFailed?: true } | Extract<RequestResult, { ok: false }>> {
      const answer = await adminRequest('chat:ban', {
        userId,
        minutes: Math.max(0, Math.floor(minutes) || 0),
        reason: truncateToCodePoints(reason.trim(), 200),
        ...(purge && { purge }),
      });
      if (!answer.ok) return toRequestFailure(answer);
      if (state.get().bans) void fetchBans();
      return {
        ok: true,
        ...(typeof answer.removed === 'number' && { removed: answer.removed }),
        ...(answer.purgeFailed === true && { purgeFailed: true }),
      };
    },
    async unban(userId: string): Promise<RequestResult> {
      const answer = await adminRequest('chat:unban', { userId });
      const { bans } = state.get();
      if (answer.ok && bans) state.change({ bans: bans.filter((ban) => ban.userId !== userId) });
      return done(answer);
    },
    fetchBans,
    async fetchReports(): Promise<RequestResult> {
      const answer = await adminRequest('chat:reports');
      if (answer.ok) {
        const timeOf = (at: string) => Date.parse(at) || 0;
        const reports = listOf(answer.reports)
          .flatMap((entry) => parseChatReport(entry) ?? [])
          .toSorted((one, other) => timeOf(other.latestAt) - timeOf(one.latestAt));
        state.change({ reports, reportsOpen: reports.length });
      }
      return done(answer);
    },
    async resolveReport(messageId: string): Promise<RequestResult> {
      const answer = await adminRequest('chat:resolve', { messageId });
      if (!answer.ok && answer.code !== 'not-found') return toRequestFailure(answer);
      const reports = state.get().reports?.filter(({ message }) => message.id !== messageId);
      if (reports) state.change({ reports, reportsOpen: reports.length });
      return { ok: true };
    },
    fetchFilter: async () => filterOutcome(await adminRequest('chat:filter')),
    saveFilter: async (block: readonly string[], mask: readonly string[]) =>
      filterOutcome(await adminRequest('chat:filterSet', { block, mask })),
    async fetchPlaygroundRecent(): Promise<
      ({ ok: true } & PlaygroundRecent) | Extract<RequestResult, { ok: false }>
    > {
      const answer = await adminRequest('chat:pgRecent');
      return answer.ok ? { ok: true, ...parsePlaygroundRecent(answer) } : toRequestFailure(answer);
    },
    async takeDownPlaygroundGame(id: string, note: string): Promise<RequestResult> {
      const answer = await adminRequest('chat:pgTakedown', {
        id,
        note: truncateToCodePoints(note.trim(), 300),
      });
      return answer.code === 'not-found' ? { ok: true } : done(answer);
    },
  };

  return {
    forPages,
    events: {
      'chat:reportsOpen'(raw: unknown) {
        const { count } = fieldsOf(raw);
        if (typeof count === 'number' && count >= 0 && Number.isFinite(count)) {
          state.change({ reportsOpen: Math.floor(count) });
        }
      },
    },
  };
}
