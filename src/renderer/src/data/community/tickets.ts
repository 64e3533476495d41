import { fieldsOf, isRecord, listOf } from '../../../../shared/fields.ts';
import { createStore } from '../createStore.ts';
import { withEntry, withoutId } from './board.ts';
import { toRequestFailure } from './chatSending.ts';
import { clipText } from './chatText.ts';
import type { AckResult } from './chatProtocol.ts';
import type { BoardEvent } from './boardConnection.ts';
import type { CommunityClient } from './communityClient.ts';
import { createLatestRequest } from './createLatestRequest.ts';
import { createIdempotentSender, type RequestFailure } from './createIdempotentSender.ts';
import { onCommunityOnline } from './onCommunityOnline.ts';

export const ticketCategories = ['bug', 'account', 'billing', 'game', 'other'] as const;
export type TicketCategory = (typeof ticketCategories)[number];
/** Waits for the staff, waits for the user, done. */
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
  /** In what the staff sees alone. */
  userId?: string;
  /** What the user has sent along about their launcher. */
  meta?: Record<string, unknown>;
  unread: boolean;
  /** ISO, as `updatedAt`. */
  at: string;
  updatedAt: string;
}
export interface TicketMessage {
  id: string;
  ticketId: string;
  staff: boolean;
  name: string;
  body: string;
  at: string;
}
export interface TicketDiagnostics {
  version?: string;
  platform?: string;
  /** Ids of the installed ones. */
  games: readonly string[];
}

export function parseSupportTicket(raw: unknown): SupportTicket | null {
  if (!isRecord(raw) || typeof raw.id !== 'string') return null;
  const { category, status, userId, meta } = raw;
  return {
    id: raw.id,
    subject: clipText(raw.subject, 200),
    category: ticketCategories.find((one) => one === category) ?? 'other',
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
  listOf(raw).flatMap((entry) => parseSupportTicket(entry) ?? []);

const updatedMs = ({ updatedAt }: SupportTicket) => Date.parse(updatedAt) || 0;
export const byUpdatedDesc = (one: SupportTicket, other: SupportTicket) => updatedMs(other) - updatedMs(one);

const SENDS = 5;
const RATE_WAIT_MS = { least: 1_000, usual: 5_200, most: 8_000 };
const wait = (ms: number) => new Promise<void>((done) => void setTimeout(done, ms));

/** Marking many tickets done in a row is more than the service takes at once. */
export async function setTicketStatusRetrying(
  { boardCall }: Pick<CommunityClient, 'boardCall'>,
  id: string,
  status: 'open' | 'closed',
  pause = wait,
): Promise<AckResult> {
  let answer: AckResult = { ok: false };
  for (let sends = 0; sends < SENDS; sends++) {
    answer = await boardCall('ticket:status', { id, status });
    if (answer.ok || answer.code !== 'rate') break;
    const wish = Number(answer.retryAfterMs) || RATE_WAIT_MS.usual;
    await pause(Math.min(RATE_WAIT_MS.most, Math.max(RATE_WAIT_MS.least, wish)));
  }
  return answer;
}

const QUIET_MS = 604_800_000;

export interface TicketsState {
  /** Whose tickets staff have chosen to see. */
  scope: 'all' | 'mine' | null;
  filter: TicketFilter;
  /** Of the staff's tickets. */
  tab: TicketStatus;
  /** Each list is null until the service has answered. */
  mine: readonly SupportTicket[] | null;
  /** Everybody's that aren't closed. */
  inbox: readonly SupportTicket[] | null;
  /** When that was, epoch ms. */
  inboxLoadedAt: number;
  closed: readonly SupportTicket[] | null;
  /** While all quiet ones are being marked done. */
  closingProgress: { n: number; of: number } | null;
  failure: RequestFailure | null;
  /** Another one when the viewer themself has changed a list. */
  listVersion: number;
  opened: OpenTicket | null;
  /** The form for a new one is open. */
  isFormOpen: boolean;
}
interface OpenTicket {
  id: string;
  ticket: SupportTicket | null;
  messages: readonly TicketMessage[] | null;
  failure: RequestFailure | null;
}
type ListName = 'mine' | 'inbox' | 'closed';

/** Answered at least a week ago, with no word since. */
export const getStaleTickets = ({ inbox, inboxLoadedAt }: Pick<TicketsState, 'inbox' | 'inboxLoadedAt'>) =>
  (inbox ?? []).filter(
    (ticket) => ticket.status === 'answered' && updatedMs(ticket) <= inboxLoadedAt - QUIET_MS,
  );

/** What a tab of the staff's shows: who has waited longest comes first, elsewhere what is newest. */
export function getStaffTickets(
  { inbox, closed }: Pick<TicketsState, 'inbox' | 'closed'>,
  tab: TicketStatus,
) {
  if (tab === 'closed') return closed?.toSorted(byUpdatedDesc) ?? null;
  const shown = inbox?.filter(({ status }) => status === tab).toSorted(byUpdatedDesc);
  return (tab === 'open' ? shown?.toReversed() : shown) ?? null;
}

const admits = (filter: TicketFilter, { status }: SupportTicket) =>
  filter === 'all' || (filter === 'closed') === (status === 'closed');

/** Somebody's support tickets, and for staff everybody's. `start` answers how to leave them. */
export function createTickets(client: CommunityClient, now = Date.now) {
  const { boardCall } = client;
  const state = createStore<TicketsState>({
    scope: null,
    filter: 'all',
    tab: 'open',
    mine: null,
    inbox: null,
    inboxLoadedAt: 0,
    closed: null,
    closingProgress: null,
    failure: null,
    listVersion: 0,
    opened: null,
    isFormOpen: false,
  });
  const asking = {
    mine: createLatestRequest<readonly SupportTicket[]>(),
    inbox: createLatestRequest<readonly SupportTicket[]>(),
    closed: createLatestRequest<readonly SupportTicket[]>(),
  };
  const messages = createLatestRequest<readonly TicketMessage[]>();
  const sendTicket = createIdempotentSender(client);
  const sendReply = createIdempotentSender(client);
  const isOnline = () => client.getState().conn === 'online';
  const isStaff = () => client.getState().me?.admin === true;
  const scopeNow = () => (isStaff() ? (state.get().scope ?? 'all') : 'mine');
  const nextListVersion = () => ({ listVersion: state.get().listVersion + 1 });

  const changeList = (
    name: ListName,
    change: (list: readonly SupportTicket[]) => readonly SupportTicket[],
  ) => {
    asking[name].note(change);
    const list = state.get()[name];
    if (list) state.change({ [name]: change(list) });
  };
  const changeOpened = (change: Partial<OpenTicket>) => {
    const { opened } = state.get();
    if (opened) state.change({ opened: { ...opened, ...change } });
  };
  const addMessage = (message: TicketMessage) => {
    const add = (known: readonly TicketMessage[]) => withEntry(known, message);
    messages.note(add);
    const known = state.get().opened?.messages;
    if (known) changeOpened({ messages: add(known) });
  };

  const fileForStaff = (ticket: SupportTicket) => {
    const isClosed = ticket.status === 'closed';
    const place = (isHere: boolean) => (list: readonly SupportTicket[]) =>
      isHere ? [ticket, ...withoutId(list, ticket.id)] : withoutId(list, ticket.id);
    changeList('inbox', place(!isClosed));
    changeList('closed', place(isClosed));
  };
  const fileOwn = (ticket: SupportTicket) => {
    const { filter } = state.get();
    changeList('mine', (list) => [
      ...(admits(filter, ticket) ? [ticket] : []),
      ...withoutId(list, ticket.id),
    ]);
  };

  const loadList = async (name: ListName, question: object) => {
    const result = await asking[name].ask(boardCall('ticket:list', question));
    if (!result) return;
    const { answer, catchUp } = result;
    if (!answer.ok) return state.change({ failure: toRequestFailure(answer) });
    state.change({
      [name]: catchUp(normalizeTickets(answer.tickets)),
      ...(name === 'inbox' && { inboxLoadedAt: now() }),
      failure: null,
      ...nextListVersion(),
    });
  };
  const load = () => {
    if (!isOnline()) return;
    const { filter, tab } = state.get();
    if (scopeNow() === 'mine') {
      void loadList('mine', { scope: 'mine', ...(filter !== 'all' && { status: filter }) });
      return;
    }
    void loadList('inbox', { scope: 'all', status: 'active' });
    if (tab === 'closed') void loadList('closed', { scope: 'all', status: 'closed' });
  };

  const loadOpened = async () => {
    const id = state.get().opened?.id;
    const result = id === undefined ? null : await messages.ask(boardCall('ticket:get', { id }));
    if (!result) return;
    const { answer, catchUp } = result;
    const ticket = answer.ok ? parseSupportTicket(answer.ticket) : null;
    if (!ticket) {
      return changeOpened({ failure: answer.ok ? { ok: false, code: 'generic' } : toRequestFailure(answer) });
    }
    const known = listOf(answer.messages).flatMap((raw) => parseTicketMessage(raw) ?? []);
    changeOpened({ ticket, messages: catchUp(known), failure: null });
  };
  const open = (id: string) => {
    state.change({ opened: { id, ticket: null, messages: null, failure: null } });
    if (isOnline()) void loadOpened();
  };
  const leave = () => {
    if (!state.get().opened) return;
    messages.drop();
    state.change({ opened: null });
    load();
  };

  const hear = (event: BoardEvent, raw: unknown) => {
    const told = fieldsOf(raw);
    const { opened } = state.get();
    if (event === 'ticket:message' && told.ticketId === opened?.id) {
      const message = parseTicketMessage(told.message);
      const isNews = message && !opened?.messages?.some(({ id }) => id === message.id);
      if (message) addMessage(message);
      // Whoever sees it arrive has read it: asking for the ticket is what tells the service.
      if (isNews && message.staff === (opened?.ticket?.userId === undefined)) void loadOpened();
    }
    const ticket = event === 'ticket:updated' ? parseSupportTicket(told.ticket) : null;
    if (!ticket) return;
    const { id, userId, status } = ticket;
    if (userId !== undefined) fileForStaff(ticket);
    if (userId === undefined || userId === client.getState().me?.id) fileOwn(ticket);
    if (opened?.ticket && opened.id === id) changeOpened({ ticket: { ...opened.ticket, status } });
  };

  /** Answers why it didn't work. */
  const setStatus = async (id: string, status: 'open' | 'closed'): Promise<RequestFailure | null> => {
    const answer = await setTicketStatusRetrying(client, id, status);
    if (!answer.ok) return toRequestFailure(answer);
    const ticket = parseSupportTicket(answer.ticket);
    if (!ticket) return { ok: false, code: 'generic' };
    if (ticket.userId !== undefined) {
      fileForStaff(ticket);
      state.change(nextListVersion());
    }
    return null;
  };
  const setOpenedStatus = async (status: 'open' | 'closed') => {
    const { opened } = state.get();
    if (!opened?.ticket) return false;
    const failed = await setStatus(opened.id, status);
    const now = state.get().opened;
    if (now?.id !== opened.id || !now.ticket) return false;
    changeOpened(failed ? { failure: failed } : { failure: null, ticket: { ...now.ticket, status } });
    return failed === null;
  };

  return {
    state,
    start() {
      const stops = [
        onCommunityOnline(client, () => {
          load();
          void loadOpened();
        }),
        client.onBoardEvent(hear),
      ];
      return () => {
        for (const stop of stops) stop();
      };
    },
    setListOptions(choice: Partial<Pick<TicketsState, 'scope' | 'filter' | 'tab'>>) {
      // Another filter's tickets aren't the answer to this one.
      state.change({ ...choice, ...(choice.filter && { mine: null }), ...nextListVersion() });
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
      const result = await sendTicket('ticket:create', { ...ticket, ...(meta && { meta }) }, (answer) =>
        parseSupportTicket(answer.ticket),
      );
      if (!('taken' in result)) return result;
      const made = result.taken;
      state.change({ mine: [made, ...withoutId(state.get().mine ?? [], made.id)], isFormOpen: false });
      open(made.id);
      return null;
    },
    /** Answers whether it has arrived. */
    async reply(body: string, { isDone = false } = {}): Promise<boolean> {
      const id = state.get().opened?.id;
      if (id === undefined) return false;
      changeOpened({ failure: null });
      const result = await sendReply('ticket:reply', { id, body }, ({ message, ticket }) => {
        const sent = parseTicketMessage(message);
        return sent && { sent, status: parseSupportTicket(ticket)?.status };
      });
      const { opened } = state.get();
      const isHere = opened?.id === id;
      if (!('taken' in result)) {
        if (isHere) changeOpened({ failure: result });
        return false;
      }
      const { sent, status } = result.taken;
      if (isHere) {
        addMessage(sent);
        if (status && opened.ticket) changeOpened({ ticket: { ...opened.ticket, status } });
        if (isDone && (await setOpenedStatus('closed'))) leave();
      }
      return true;
    },
    setOpenedStatus,
    async setStatus(id: string, status: 'open' | 'closed') {
      state.change({ failure: await setStatus(id, status) });
    },
    /** One after the other; the first that fails ends it. */
    async closeStaleTickets() {
      if (state.get().closingProgress) return;
      const ids = getStaleTickets(state.get()).map(({ id }) => id);
      state.change({ failure: null });
      for (const [index, id] of ids.entries()) {
        state.change({ closingProgress: { n: index + 1, of: ids.length } });
        const failed = await setStatus(id, 'closed');
        if (!failed) continue;
        state.change({ failure: failed });
        break;
      }
      state.change({ closingProgress: null });
    },
  };
}
export type TicketsModel = ReturnType<typeof createTickets>;
