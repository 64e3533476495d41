import { asRecord, isRecord, asList } from '../../../../shared/fields.ts';
import { createStore } from '../createStore.ts';
import { appendIfMissing, removeById } from './board.ts';
import { toRequestFailure } from './chatSending.ts';
import { clipText } from './chatText.ts';
import type { AckResult } from './chatProtocol.ts';
import { recordOwnRemoval } from '../ownRemovals.ts';
import type { PostOrTicketEvent } from './postAndTicketConnection.ts';
import type { CommunityClient } from './communityClient.ts';
import { createLoaderReapplyingChanges } from './createLoaderReapplyingChanges.ts';
import { createSenderPreventingDuplicates, type RequestFailure } from './createSenderPreventingDuplicates.ts';
import { onCommunityOnline } from './onCommunityOnline.ts';

export const ticketCategories = ['bug', 'account', 'billing', 'game', 'other'] as const;
export type TicketCategory = (typeof ticketCategories)[number];
/** "open": waits for the staff. "answered": waits for the user. "closed": done. */
export const ticketStatuses = ['open', 'answered', 'closed'] as const;
export type TicketStatus = (typeof ticketStatuses)[number];
export const ticketFilters = ['all', 'active', 'closed'] as const;
export type TicketFilter = (typeof ticketFilters)[number];

export interface SupportTicket {
  id: string;
  subject: string;
  category: TicketCategory;
  status: TicketStatus;
  name: string;
  /** The user who wrote the ticket. Only staff receive this field. */
  userId?: string;
  /** Information about the user's launcher, which they have sent with the ticket. */
  meta?: Record<string, unknown>;
  unread: boolean;
  /** When the ticket was written, as an ISO time. */
  at: string;
  /** When the ticket last changed, as an ISO time. */
  updatedAt: string;
}
export interface TicketMessage {
  id: string;
  ticketId: string;
  /** Whether the message was written by staff. */
  staff: boolean;
  name: string;
  body: string;
  at: string;
}
/** Information about the launcher, which users can add to a ticket. */
export interface TicketDiagnostics {
  version?: string;
  platform?: string;
  /** The ids of the installed games. */
  games: readonly string[];
}

export function parseSupportTicket(raw: unknown): SupportTicket | null {
  if (!isRecord(raw) || typeof raw.id !== 'string') return null;
  const { category, status, userId, meta } = raw;
  return {
    id: raw.id,
    subject: clipText(raw.subject, 200),
    category: ticketCategories.find((knownCategory) => knownCategory === category) ?? 'other',
    status: status === 'answered' || status === 'closed' ? status : 'open',
    name: clipText(raw.name, 60),
    ...(typeof userId === 'string' && { userId }),
    ...(isRecord(meta) && { meta }),
    unread: raw.unread === true,
    at: clipText(raw.at, 40),
    updatedAt: clipText(raw.updatedAt, 40),
  };
}

export function parseTicketMessage(raw: unknown): TicketMessage | null {
  if (!isRecord(raw) || typeof raw.id !== 'string') return null;
  return {
    id: raw.id,
    ticketId: clipText(raw.ticketId, 30),
    staff: raw.staff === true,
    name: clipText(raw.name, 60),
    body: clipText(raw.body, 8_000),
    at: clipText(raw.at, 40),
  };
}

export const normalizeTickets = (raw: unknown): SupportTicket[] =>
  asList(raw).flatMap((entry) => parseSupportTicket(entry) ?? []);

const getUpdateTime = ({ updatedAt }: SupportTicket) => Date.parse(updatedAt) || 0;
export const byUpdatedDesc = (first: SupportTicket, second: SupportTicket) =>
  getUpdateTime(second) - getUpdateTime(first);

const MAX_ATTEMPTS = 5;
/** How long to wait before trying again, in ms. `standard` is used if the server doesn't request a time. */
const RETRY_WAIT_MS = { min: 1_000, standard: 5_200, max: 8_000 };
const sleep = (ms: number) => new Promise<void>((done) => void setTimeout(done, ms));

/**
 * Changes a ticket's status. If the server refuses because there were too many requests, waits and tries
 * again. That happens when staff close many tickets in a row.
 */
export async function setTicketStatusRetrying(
  { boardCall }: Pick<CommunityClient, 'boardCall'>,
  id: string,
  status: 'open' | 'closed',
  waitFor = sleep,
): Promise<AckResult> {
  let response: AckResult = { ok: false };
  for (let attempt = 0; attempt < MAX_ATTEMPTS; attempt++) {
    response = await boardCall('ticket:status', { id, status });
    if (response.ok || response.code !== 'rate') break;
    const requestedMs = Number(response.retryAfterMs) || RETRY_WAIT_MS.standard;
    await waitFor(Math.min(RETRY_WAIT_MS.max, Math.max(RETRY_WAIT_MS.min, requestedMs)));
  }
  return response;
}

/** One week. */
const STALE_AFTER_MS = 604_800_000;

export interface SupportTicketsState {
  /**
   * Whose tickets are shown. Staff can choose between all tickets and their own. Null until they have chosen.
   */
  listedTickets: 'all' | 'mine' | null;
  ownTicketsFilter: TicketFilter;
  /** The selected tab in the staff's list of tickets. */
  staffTab: TicketStatus;
  /** The streamer's own tickets. This list and the staff's lists are null until the server has responded. */
  ownTickets: readonly SupportTicket[] | null;
  /** For staff: all tickets that aren't closed. */
  staffInbox: readonly SupportTicket[] | null;
  /** When `staffInbox` was loaded, in ms. */
  staffInboxLoadedAt: number;
  /** For staff: all closed tickets. */
  staffClosedTickets: readonly SupportTicket[] | null;
  /** Set while all stale tickets are being closed: ticket number `n` of `of`. */
  closingProgress: { n: number; of: number } | null;
  failure: RequestFailure | null;
  /** The three options above, as they were when the lists were loaded, e.g. "all open all". */
  loadedOptions: string | null;
  /** The ticket that the streamer is reading. */
  openEntry: OpenTicket | null;
  /** Whether the form for a new ticket is open. */
  isFormOpen: boolean;
}
interface OpenTicket {
  id: string;
  ticket: SupportTicket | null;
  messages: readonly TicketMessage[] | null;
  failure: RequestFailure | null;
}
type ListName = 'ownTickets' | 'staffInbox' | 'staffClosedTickets';

/** Tickets that were answered at least a week ago, without any message since. */
export const getStaleTickets = ({
  staffInbox,
  staffInboxLoadedAt,
}: Pick<SupportTicketsState, 'staffInbox' | 'staffInboxLoadedAt'>) =>
  (staffInbox ?? []).filter(
    (ticket) => ticket.status === 'answered' && getUpdateTime(ticket) <= staffInboxLoadedAt - STALE_AFTER_MS,
  );

/**
 * The tickets in one of the staff's tabs. Open tickets are sorted with the oldest first, because their
 * authors have waited longest. Other tabs begin with the newest.
 */
export function getStaffTickets(
  { staffInbox, staffClosedTickets }: Pick<SupportTicketsState, 'staffInbox' | 'staffClosedTickets'>,
  tab: TicketStatus,
) {
  if (tab === 'closed') return staffClosedTickets?.toSorted(byUpdatedDesc) ?? null;
  const ticketsInTab = staffInbox?.filter(({ status }) => status === tab).toSorted(byUpdatedDesc);
  return (tab === 'open' ? ticketsInTab?.toReversed() : ticketsInTab) ?? null;
}

const matchesFilter = (filter: TicketFilter, { status }: SupportTicket) =>
  filter === 'all' || (filter === 'closed') === (status === 'closed');

/**
 * The streamer's support tickets. For staff, also those of all users. `start` connects to the server and
 * returns a function that disconnects.
 */
export function createSupportTicketStore(client: CommunityClient, now = Date.now) {
  const { boardCall } = client;
  const state = createStore<SupportTicketsState>({
    listedTickets: null,
    ownTicketsFilter: 'all',
    staffTab: 'open',
    ownTickets: null,
    staffInbox: null,
    staffInboxLoadedAt: 0,
    staffClosedTickets: null,
    closingProgress: null,
    failure: null,
    loadedOptions: null,
    openEntry: null,
    isFormOpen: false,
  });
  const listLoaders = {
    ownTickets: createLoaderReapplyingChanges<readonly SupportTicket[]>(),
    staffInbox: createLoaderReapplyingChanges<readonly SupportTicket[]>(),
    staffClosedTickets: createLoaderReapplyingChanges<readonly SupportTicket[]>(),
  };
  const messagesLoader = createLoaderReapplyingChanges<readonly TicketMessage[]>();
  const sendTicket = createSenderPreventingDuplicates(client);
  const sendReply = createSenderPreventingDuplicates(client);
  const isOnline = () => client.getState().conn === 'online';
  const isStaff = () => client.getState().me?.admin === true;
  const getListedTickets = () => (isStaff() ? (state.get().listedTickets ?? 'all') : 'mine');

  const changeList = (
    name: ListName,
    change: (list: readonly SupportTicket[]) => readonly SupportTicket[],
  ) => {
    listLoaders[name].recordChange(change);
    const list = state.get()[name];
    if (list) state.change({ [name]: change(list) });
  };
  const changeOpenTicket = (change: Partial<OpenTicket>) => {
    const { openEntry: openTicket } = state.get();
    if (openTicket) state.change({ openEntry: { ...openTicket, ...change } });
  };
  const addMessage = (message: TicketMessage) => {
    const add = (messages: readonly TicketMessage[]) => appendIfMissing(messages, message);
    messagesLoader.recordChange(add);
    const messages = state.get().openEntry?.messages;
    if (messages) changeOpenTicket({ messages: add(messages) });
  };

  const updateStaffLists = (ticket: SupportTicket) => {
    const isClosed = ticket.status === 'closed';
    const placeIn = (belongsHere: boolean) => (list: readonly SupportTicket[]) =>
      belongsHere ? [ticket, ...removeById(list, ticket.id)] : removeById(list, ticket.id);
    changeList('staffInbox', placeIn(!isClosed));
    changeList('staffClosedTickets', placeIn(isClosed));
  };
  const updateOwnList = (ticket: SupportTicket) => {
    const { ownTicketsFilter } = state.get();
    changeList('ownTickets', (list) => [
      ...(matchesFilter(ownTicketsFilter, ticket) ? [ticket] : []),
      ...removeById(list, ticket.id),
    ]);
  };

  const loadList = async (name: ListName, query: object) => {
    const result = await listLoaders[name].load(boardCall('ticket:list', query));
    if (!result) return;
    const { response, reapplyChanges } = result;
    if (!response.ok) return state.change({ failure: toRequestFailure(response) });
    const { ownTicketsFilter, staffTab } = state.get();
    state.change({
      [name]: reapplyChanges(normalizeTickets(response.tickets)),
      ...(name === 'staffInbox' && { staffInboxLoadedAt: now() }),
      failure: null,
      loadedOptions: `${getListedTickets()} ${staffTab} ${ownTicketsFilter}`,
    });
  };
  const load = () => {
    if (!isOnline()) return;
    const { ownTicketsFilter, staffTab } = state.get();
    if (getListedTickets() === 'mine') {
      void loadList('ownTickets', {
        scope: 'mine',
        ...(ownTicketsFilter !== 'all' && { status: ownTicketsFilter }),
      });
      return;
    }
    void loadList('staffInbox', { scope: 'all', status: 'active' });
    if (staffTab === 'closed') void loadList('staffClosedTickets', { scope: 'all', status: 'closed' });
  };

  const loadOpenTicket = async () => {
    const id = state.get().openEntry?.id;
    const result = id === undefined ? null : await messagesLoader.load(boardCall('ticket:get', { id }));
    if (!result) return;
    const { response, reapplyChanges } = result;
    const ticket = response.ok ? parseSupportTicket(response.ticket) : null;
    if (!ticket) {
      return changeOpenTicket({
        failure: response.ok ? { ok: false, code: 'generic' } : toRequestFailure(response),
      });
    }
    const messages = asList(response.messages).flatMap((raw) => parseTicketMessage(raw) ?? []);
    changeOpenTicket({ ticket, messages: reapplyChanges(messages), failure: null });
  };
  const open = (id: string) => {
    state.change({ openEntry: { id, ticket: null, messages: null, failure: null } });
    if (isOnline()) void loadOpenTicket();
  };
  const leave = () => {
    if (!state.get().openEntry) return;
    messagesLoader.cancel();
    state.change({ openEntry: null });
    load();
  };

  const handleEvent = (event: PostOrTicketEvent, raw: unknown) => {
    const fields = asRecord(raw);
    const { openEntry: openTicket } = state.get();
    if (event === 'ticket:message' && fields.ticketId === openTicket?.id) {
      const message = parseTicketMessage(fields.message);
      const isNewMessage = message && !openTicket?.messages?.some(({ id }) => id === message.id);
      if (message) addMessage(message);
      // The streamer has the ticket open and so has read the message. Loading the ticket again marks it as
      // read on the server.
      if (isNewMessage && message.staff === (openTicket?.ticket?.userId === undefined)) void loadOpenTicket();
    }
    const ticket = event === 'ticket:updated' ? parseSupportTicket(fields.ticket) : null;
    if (!ticket) return;
    const { id, userId, status } = ticket;
    if (userId !== undefined) updateStaffLists(ticket);
    if (userId === undefined || userId === client.getState().me?.id) updateOwnList(ticket);
    if (openTicket?.ticket && openTicket.id === id)
      changeOpenTicket({ ticket: { ...openTicket.ticket, status } });
  };

  /** Returns null on success, otherwise the error. */
  const setStatus = async (id: string, status: 'open' | 'closed'): Promise<RequestFailure | null> => {
    const response = await setTicketStatusRetrying(client, id, status);
    if (!response.ok) return toRequestFailure(response);
    const ticket = parseSupportTicket(response.ticket);
    if (!ticket) return { ok: false, code: 'generic' };
    recordOwnRemoval(id);
    if (ticket.userId !== undefined) updateStaffLists(ticket);
    return null;
  };
  const setOpenTicketStatus = async (status: 'open' | 'closed') => {
    const { openEntry: openTicket } = state.get();
    if (!openTicket?.ticket) return false;
    const requestFailure = await setStatus(openTicket.id, status);
    const current = state.get().openEntry;
    if (current?.id !== openTicket.id || !current.ticket) return false;
    changeOpenTicket(
      requestFailure ? { failure: requestFailure } : { failure: null, ticket: { ...current.ticket, status } },
    );
    return requestFailure === null;
  };

  return {
    state,
    start() {
      const unsubscribers = [
        onCommunityOnline(client, () => {
          load();
          void loadOpenTicket();
        }),
        client.onBoardEvent(handleEvent),
      ];
      return () => {
        for (const stop of unsubscribers) stop();
      };
    },
    setListOptions(
      options: Partial<Pick<SupportTicketsState, 'listedTickets' | 'ownTicketsFilter' | 'staffTab'>>,
    ) {
      // Remove the list, because it doesn't match the new filter.
      state.change({
        ...options,
        ...(options.ownTicketsFilter && { ownTickets: null }),
      });
      load();
    },
    open,
    leave,
    setFormOpen(isFormOpen: boolean) {
      leave();
      state.change({ isFormOpen });
    },

    async create(
      ticket: { subject: string; category: TicketCategory; body: string },
      meta: TicketDiagnostics | null,
    ): Promise<RequestFailure | null> {
      const result = await sendTicket('ticket:create', { ...ticket, ...(meta && { meta }) }, (response) =>
        parseSupportTicket(response.ticket),
      );
      if (!('created' in result)) return result;
      const createdTicket = result.created;
      state.change({
        ownTickets: [createdTicket, ...removeById(state.get().ownTickets ?? [], createdTicket.id)],
        isFormOpen: false,
      });
      open(createdTicket.id);
      return null;
    },
    /** Returns whether the reply has been sent. */
    async reply(body: string, { shouldClose = false } = {}): Promise<boolean> {
      const id = state.get().openEntry?.id;
      if (id === undefined) return false;
      changeOpenTicket({ failure: null });
      const result = await sendReply('ticket:reply', { id, body }, ({ message, ticket }) => {
        const sentMessage = parseTicketMessage(message);
        return sentMessage && { sent: sentMessage, status: parseSupportTicket(ticket)?.status };
      });
      const { openEntry: openTicket } = state.get();
      const isStillOpen = openTicket?.id === id;
      if (!('created' in result)) {
        if (isStillOpen) changeOpenTicket({ failure: result });
        return false;
      }
      const { sent: sentMessage, status } = result.created;
      if (isStillOpen) {
        addMessage(sentMessage);
        if (status && openTicket.ticket) changeOpenTicket({ ticket: { ...openTicket.ticket, status } });
        if (shouldClose && (await setOpenTicketStatus('closed'))) leave();
      }
      return true;
    },
    setOpenTicketStatus,
    async setStatus(id: string, status: 'open' | 'closed') {
      state.change({ failure: await setStatus(id, status) });
    },
    /** Closes the tickets one after another. Stops at the first error. */
    async closeStaleTickets() {
      if (state.get().closingProgress) return;
      const staleIds = getStaleTickets(state.get()).map(({ id }) => id);
      state.change({ failure: null });
      for (const [index, id] of staleIds.entries()) {
        state.change({ closingProgress: { n: index + 1, of: staleIds.length } });
        const requestFailure = await setStatus(id, 'closed');
        if (!requestFailure) continue;
        state.change({ failure: requestFailure });
        break;
      }
      state.change({ closingProgress: null });
    },
  };
}
export type SupportTicketStore = ReturnType<typeof createSupportTicketStore>;
