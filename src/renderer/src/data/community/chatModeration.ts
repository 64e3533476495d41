import type { ChatConnection } from './chatConnection.ts';
import { toRequestFailure, type RequestResult } from './chatSending.ts';
import type { BlockedUser, ChatContext } from './chatState.ts';
import { truncateByCodePoints } from './chatText.ts';
import { recordOwnRemoval } from '../ownRemovals.ts';
import {
  type AckResult,
  clipField,
  type FilterLists,
  parseBannedUser,
  parseFilterLists,
  parsePlaygroundModerationOverview,
  parseChatReport,
  type PlaygroundRecent,
  type ReportReason,
} from './chatProtocol.ts';
import { asRecord, asList } from '../../../../shared/fields.ts';

const MAX_BLOCKED_USERS = 500;
const LEGACY_BLOCKED_USERS_KEY = 'zl-community-blocked';
const getBlockedUsersKey = (userId: string) => `${LEGACY_BLOCKED_USERS_KEY}:${userId}`;

/** The lengths of bans that admins can choose, in minutes. 0 means forever. */
export const banLengths = { tenMin: 10, hour: 60, day: 1440, week: 10_080, forever: 0 } as const;

/** Loads the users that this account has blocked. The list is stored only on this computer. */
export function loadBlocked(
  { storage }: Pick<ChatContext, 'storage'>,
  userId: string,
): readonly BlockedUser[] {
  const key = getBlockedUsersKey(userId);
  // Older launchers kept one list for all accounts. Give it to the first account that signs in.
  const legacyList = storage.read(key) === null ? storage.read(LEGACY_BLOCKED_USERS_KEY) : null;
  if (legacyList !== null) {
    storage.write(key, legacyList);
    storage.write(LEGACY_BLOCKED_USERS_KEY, null);
  }
  try {
    return asList(JSON.parse(storage.read(key) ?? '[]'))
      .map((entry) => {
        const { userId: id, name, at } = asRecord(entry);
        return { userId: clipField(id, 100), name: clipField(name, 80), at: clipField(at, 40) };
      })
      .filter(({ userId: id }) => id !== '')
      .slice(0, MAX_BLOCKED_USERS);
  } catch {
    return [];
  }
}

const toRequestResult = (response: AckResult): RequestResult =>
  response.ok ? { ok: true } : toRequestFailure(response);

/**
 * Blocking and reporting users, and the functions for admins: deleting messages, bans, reports and forbidden
 * words.
 */
export function createChatModeration(
  { state, clock, storage, isBlocked }: ChatContext,
  {
    connection,
    getAccountId,
    recomputeUnread,
    removeMessage,
  }: {
    connection: ChatConnection;
    getAccountId(): string | null;
    recomputeUnread(): void;
    removeMessage(id: string): void;
  },
) {
  const saveBlockedUsers = (blocked: readonly BlockedUser[]) => {
    const userId = getAccountId();
    if (userId !== null) storage.write(getBlockedUsersKey(userId), JSON.stringify(blocked));
    state.change({ blocked });
    recomputeUnread();
  };

  /**
   * Sends an admin's request. If the server refuses it because the access token is old, sends the server a
   * new token and then repeats the request.
   */
  const adminRequest = async (name: string, payload: object = {}): Promise<AckResult> => {
    const response = await connection.request(name, payload);
    const needsTokenRefresh = !response.ok && response.code === 'forbidden' && response.reauth === true;
    return needsTokenRefresh && (await connection.refreshAuth())
      ? connection.request(name, payload)
      : response;
  };
  const fetchBans = async (): Promise<RequestResult> => {
    const response = await adminRequest('chat:bans');
    if (response.ok)
      state.change({ bans: asList(response.bans).flatMap((entry) => parseBannedUser(entry) ?? []) });
    return toRequestResult(response);
  };
  const toFilterResult = (
    response: AckResult,
  ): ({ ok: true } & FilterLists) | Extract<RequestResult, { ok: false }> =>
    response.ok ? { ok: true, ...parseFilterLists(response) } : toRequestFailure(response);

  const pageApi = {
    isBlocked,
    block(userId: string, name: string) {
      if (userId === '' || userId === state.get().me?.id || isBlocked(userId)) return;
      const entry = { userId, name: name.slice(0, 80), at: new Date(clock.now()).toISOString() };
      saveBlockedUsers([entry, ...state.get().blocked].slice(0, MAX_BLOCKED_USERS));
    },
    unblock: (userId: string) =>
      saveBlockedUsers(state.get().blocked.filter((user) => user.userId !== userId)),
    report: async (id: string, reason: ReportReason) =>
      toRequestResult(await connection.request('chat:report', { id, reason })),

    async deleteMessage(id: string): Promise<RequestResult> {
      const response = await adminRequest('chat:delete', { id });
      // "not-found": another admin has already deleted the message.
      const isGone = response.ok || response.code === 'not-found';
      if (isGone) removeMessage(id);
      return isGone ? { ok: true } : toRequestFailure(response);
    },
    async ban(
      userId: string,
      minutes: number,
      reason: string,
      { purge = false }: { purge?: boolean } = {},
    ): Promise<{ ok: true; removed?: number; purgeFailed?: true } | Extract<RequestResult, { ok: false }>> {
      const response = await adminRequest('chat:ban', {
        userId,
        minutes: Math.max(0, Math.floor(minutes) || 0),
        reason: truncateByCodePoints(reason.trim(), 200),
        ...(purge && { purge }),
      });
      if (!response.ok) return toRequestFailure(response);
      if (state.get().bans) void fetchBans();
      return {
        ok: true,
        ...(typeof response.removed === 'number' && { removed: response.removed }),
        ...(response.purgeFailed === true && { purgeFailed: true }),
      };
    },
    async unban(userId: string): Promise<RequestResult> {
      const response = await adminRequest('chat:unban', { userId });
      const { bans } = state.get();
      if (response.ok) recordOwnRemoval(userId);
      if (response.ok && bans) state.change({ bans: bans.filter((ban) => ban.userId !== userId) });
      return toRequestResult(response);
    },
    fetchBans,
    async fetchReports(): Promise<RequestResult> {
      const response = await adminRequest('chat:reports');
      if (response.ok) {
        const parseTime = (at: string) => Date.parse(at) || 0;
        const reports = asList(response.reports)
          .flatMap((entry) => parseChatReport(entry) ?? [])
          .toSorted((first, second) => parseTime(second.latestAt) - parseTime(first.latestAt));
        state.change({ reports, reportsOpen: reports.length });
      }
      return toRequestResult(response);
    },
    async resolveReport(messageId: string): Promise<RequestResult> {
      const response = await adminRequest('chat:resolve', { messageId });
      if (!response.ok && response.code !== 'not-found') return toRequestFailure(response);
      recordOwnRemoval(messageId);
      const reports = state.get().reports?.filter(({ message }) => message.id !== messageId);
      if (reports) state.change({ reports, reportsOpen: reports.length });
      return { ok: true };
    },
    /** Loads the forbidden words. */
    fetchFilter: async () => toFilterResult(await adminRequest('chat:filter')),
    saveFilter: async (block: readonly string[], mask: readonly string[]) =>
      toFilterResult(await adminRequest('chat:filterSet', { block, mask })),
    async fetchPlaygroundRecent(): Promise<
      ({ ok: true } & PlaygroundRecent) | Extract<RequestResult, { ok: false }>
    > {
      const response = await adminRequest('chat:pgRecent');
      return response.ok
        ? { ok: true, ...parsePlaygroundModerationOverview(response) }
        : toRequestFailure(response);
    },
    async takeDownPlaygroundGame(id: string, note: string): Promise<RequestResult> {
      const response = await adminRequest('chat:pgTakedown', {
        id,
        note: truncateByCodePoints(note.trim(), 300),
      });
      const isGone = response.ok || response.code === 'not-found';
      if (isGone) recordOwnRemoval(id);
      return isGone ? { ok: true } : toRequestFailure(response);
    },
  };

  return {
    pageApi,
    events: {
      'chat:reportsOpen'(raw: unknown) {
        const { count } = asRecord(raw);
        if (typeof count === 'number' && count >= 0 && Number.isFinite(count)) {
          state.change({ reportsOpen: Math.floor(count) });
        }
      },
    },
  };
}
