import type {
  HostAck,
  HostStatus,
  HostTestRequest,
  PuddlePageState,
  PuddleSettings,
} from '../../../../../shared/records/cohost.ts';
import { fieldsOf, textOf } from '../../../../../shared/fields.ts';
import { createStore, useStore } from '../../../data/createStore.ts';
import { tellPreview } from './previewFrame.ts';

const KEEP_ALIVE_MS = 10_000;
const NOTICE_MS = 5_000;
/** Lines that take longer to come up are told to be down. */
const PATIENCE_MS = 10_000;
const LINE_MS = 3_000;
const MOST_LOGGED = 14;

export interface TestLogEntry {
  id: string;
  /** What was asked; its label is made when it is shown. */
  request: HostTestRequest;
  done: boolean;
  ok: boolean;
  /** What the co-host said */
  text: string;
  /** The service's code */
  reason: string | null;
}

export interface Cohost {
  /** Null until the launcher has told. */
  page: PuddlePageState | null;
  isSaving: boolean;
  /** Newest first */
  log: readonly TestLogEntry[];
  /** Lines of the rehearsal that are still to come */
  pending: readonly string[];
  /** Why a test wasn't sent */
  notice: string | null;
  /** The service can't be reached, and not just for a moment. */
  isCutOff: boolean;
}

const api = () => window.api?.puddle;

/** It lives as long as Studio does: tests go on while another of its pages is shown. */
const cohost = createStore<Cohost>(
  { page: null, isSaving: false, log: [], pending: [], notice: null, isCutOff: false },
  follow,
);
export function useCohost(): Cohost;
export function useCohost<Part>(select: (state: Cohost) => Part): Part;
export function useCohost<Part>(select?: (state: Cohost) => Part) {
  return useStore(cohost, (state) => (select ? select(state) : state));
}

/** What the streamer has chosen since holds until the launcher has taken it. */
const takePage = (page: PuddlePageState) => {
  const { isSaving, page: shown } = cohost.get();
  cohost.change({ page: isSaving && shown ? { ...page, prefs: shown.prefs } : page });
  watchLine(page.status);
};

let patience: ReturnType<typeof setTimeout> | undefined;
function watchLine({ open, connected }: Pick<HostStatus, 'open' | 'connected'>) {
  if (open && !connected) {
    patience ??= setTimeout(() => cohost.change({ isCutOff: true }), PATIENCE_MS);
    return;
  }
  clearTimeout(patience);
  patience = undefined;
  cohost.change({ isCutOff: false });
}

const finish = (isMeant: (entry: TestLogEntry) => boolean, result: Partial<TestLogEntry>) =>
  cohost.change({
    log: cohost
      .get()
      .log.map((entry) => (!entry.done && isMeant(entry) ? { ...entry, ...result, done: true } : entry)),
  });

/** What the co-host says at once may be here before the launcher's word that it was asked. */
const early = new Map<string, Partial<TestLogEntry>>();

function hear(event: string, raw: unknown) {
  if (event !== 'host:testResult') return tellPreview(event, raw);
  const { id, ok, text, reason } = fieldsOf(raw);
  if (typeof id !== 'string') return;
  const result = { ok: ok === true, text: textOf(text) ?? '', reason: textOf(reason) };
  if (cohost.get().log.some((entry) => entry.id === id)) finish((entry) => entry.id === id, result);
  else early.set(id, result);
  cohost.change({ pending: cohost.get().pending.filter((other) => other !== id) });
}

function follow(): () => void {
  const puddle = api();
  if (!puddle) return () => {};
  void puddle.get().then((page) => page && takePage(page));
  const stops = [
    puddle.onState(takePage),
    puddle.onStatus((status) => {
      const { page } = cohost.get();
      if (page) cohost.change({ page: { ...page, status } });
      watchLine(status);
      if (status.connected) return;
      if (cohost.get().log.some(({ done }) => !done))
        finish(({ done }) => !done, { ok: false, reason: 'offline' });
      if (cohost.get().pending.length > 0) cohost.change({ pending: [] });
    }),
    puddle.onHost(hear),
    () => watchLine({ open: false, connected: false }),
  ];
  // The service's answers are waited for, also by somebody who looks elsewhere meanwhile.
  const alive = setInterval(() => {
    if (cohost.get().log.some(({ done }) => !done)) puddle.alive();
  }, KEEP_ALIVE_MS);
  return () => {
    clearInterval(alive);
    for (const stop of stops) stop();
  };
}

/** While its page is shown, the service stays at hand for tests. The answer ends it. */
export function keepCohostAwake(): () => void {
  api()?.alive();
  const timer = setInterval(() => api()?.alive(), KEEP_ALIVE_MS);
  return () => clearInterval(timer);
}

let saves = 0;
export async function changeCohost(part: Partial<PuddleSettings>) {
  const { page } = cohost.get();
  if (!page) return;
  const own = ++saves;
  cohost.change({ isSaving: true, page: { ...page, prefs: { ...page.prefs, ...part } } });
  const saved = await api()
    ?.set(part)
    .catch(() => null);
  // An earlier answer doesn't know of the latest choice.
  if (own !== saves) return;
  cohost.change({ isSaving: false });
  if (saved) takePage(saved);
}

const VOLUME_MS = 450;
let volumeTimer: ReturnType<typeof setTimeout> | undefined;
/** Once the slider rests: each volume opens the preview anew. */
export function changeVolume(volume: number) {
  const { page } = cohost.get();
  if (page) cohost.change({ page: { ...page, prefs: { ...page.prefs, volume } } });
  clearTimeout(volumeTimer);
  volumeTimer = setTimeout(() => void changeCohost({ volume }), VOLUME_MS);
}

export async function setCohostWindow(isOpen: boolean) {
  const page = await api()?.window(isOpen);
  if (page) takePage(page);
}

const showNotice = (reason: string | undefined) => {
  cohost.change({ notice: reason ?? 'unknown' });
  setTimeout(() => cohost.change({ notice: null }), NOTICE_MS);
};
const log = (entries: readonly Pick<TestLogEntry, 'id' | 'request'>[]) => {
  const added = entries.map((entry) => {
    const result = early.get(entry.id);
    early.delete(entry.id);
    return { ...entry, ok: false, text: '', reason: null, ...result, done: result !== undefined };
  });
  cohost.change({ log: [...added.toReversed(), ...cohost.get().log].slice(0, MOST_LOGGED) });
};
/** Opening the page opens the line to the service: whoever presses a button before it is up needn't press it again. */
const lineIsUp = () =>
  new Promise<void>((done) => {
    const isUp = ({ page }: Cohost) => page?.status.connected !== false;
    if (isUp(cohost.get())) return done();
    const end = () => {
      stop();
      clearTimeout(timer);
      done();
    };
    const stop = cohost.subscribe((state) => {
      if (isUp(state)) end();
    });
    const timer = setTimeout(end, LINE_MS);
  });
const ask = async (question: () => Promise<HostAck> | undefined) => {
  await lineIsUp();
  return (await question()?.catch(() => null)) ?? { ok: false };
};

export async function testCohost(request: HostTestRequest) {
  const { ok, id, reason } = await ask(() => api()?.test(request));
  if (ok && id !== undefined) log([{ id, request }]);
  else showNotice(reason);
}

export async function rehearse() {
  const { ok, script = [], reason } = await ask(() => api()?.rehearse());
  if (!ok) return showNotice(reason);
  const items = script.flatMap((item) => {
    const id = textOf(item.id);
    return id === null ? [] : [{ id, request: item as unknown as HostTestRequest }];
  });
  cohost.change({ pending: items.flatMap(({ id }) => (early.has(id) ? [] : [id])) });
  log(items);
}

export async function stopTests() {
  await ask(() => api()?.cancelTests());
  cohost.change({ pending: [] });
}
