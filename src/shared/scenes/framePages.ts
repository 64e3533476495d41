import type { EventChannel } from '../channels.ts';
import { fieldsOf } from '../fields.ts';
import { type HostMessage, isBridgeMessage } from './frameMessages.ts';

/** On a busy computer a page may take its time: without its answer, all that viewers have given is gone from it. ms */
const ANSWER_MS = 60_000;
/** So long after its report a page is shown in any case: where nobody looks, nothing is drawn. */
const DRAWS_MS = 1_000;
/** A page of the kit has said that it counts before its frame has loaded, but the word may still be on its way. */
const REPORT_MS = 100;
/** A page of the next scene that takes longer comes by itself, later. */
const SCENE_MS = 10_000;
/** What viewers give is copied so often, for pages that end with the game or the launcher. */
const COPY_MS = 3_000;
/** For so long prizes wait for an element that viewers no longer see. */
const PRIZES_MS = 5 * 60_000;
/** More than that come in while a page loads only when it never will. */
const EVENTS_MOST = 10_000;

/** What widgets count. */
const COUNTED: ReadonlySet<string> = new Set<EventChannel>([
  'tiktok:gift',
  'tiktok:like',
  'tiktok:follow',
  'tower:win',
  'bridge:win',
]);

/** A frame with one page in it, at its element's place. */
export interface PageFrame {
  tell(message: HostMessage): void;
  /** Whether viewers see it. One that they don't draws all the same */
  show(isSeen: boolean): void;
  remove(): void;
  /** Whether all of the page has come: neither a part of it, nor the browser's word that it couldn't be had */
  isWhole(): boolean;
}

interface Page {
  frame: PageFrame;
  /** `plays`: one that can't tell what it has counted */
  state: 'loads' | 'plays' | 'counts' | 'asked' | 'told';
  isDrawn: boolean;
  /** So many copies it has still to tell, before anything else that it is asked for */
  copies: number;
}

interface Told {
  totals: unknown;
  underWay?: unknown;
  /** What of that may wait for the element to come back */
  prizes?: unknown;
}

interface Element {
  /** Of the page that it is to have */
  address: string;
  /** From the one that viewers see to the newest */
  pages: Page[];
  /** For the page that loads: what the last one has told, and what has come since that was asked */
  told?: Told | undefined;
  events: HostMessage[];
  /** Viewers have given something since it was opened, or it has gone on from what they had given */
  hasCounted: boolean;
  /** It is gone from the scene. Where nothing of that is left, it stays to be seen until the next one is there */
  isLeaving: boolean;
}

export interface FramePages {
  /**
   * The addresses of the scene's pages, by the ids of its elements. `gameId`: whose scene it is, where that is known; ""
   * once the launcher has gone. `hasHidden`: there are more, which the streamer has hidden
   */
  show(scene: ReadonlyMap<string, string>, gameId?: string, hasHidden?: boolean): void;
  /** Hands every page an event, or keeps it for the page that follows */
  forward(message: HostMessage): void;
  /** Takes what a frame's page has posted. False for what nobody else may hear: another page speaks for it by now */
  hear(frame: PageFrame, data: unknown): boolean;
  /** The frame's `load` */
  loaded(frame: PageFrame): void;
  /** What another window has copied of these elements: they go on from there, unless viewers have given something here */
  goOnFrom(copies: ReadonlyMap<string, unknown>): void;
}

/** Takes a copy of what an element has counted; null once it begins anew. */
export type KeepTotals = (id: string, totals: unknown) => void;

const isLive = ({ state }: Page) => state === 'plays' || state === 'counts';

const keepFor = (events: HostMessage[], message: HostMessage) => {
  events.push(message);
  if (events.length > EVENTS_MOST) events.shift();
};

/**
 * The pages of a scene, on any surface. A widget whose settings change is another page: what the old one has counted
 * goes on in the new one, what comes in between is counted there, and viewers see the old one until the new one has
 * drawn. A page that loads again by itself begins anew.
 */
export function createFramePages(
  open: (id: string, address: string, isSeen: boolean) => PageFrame,
  later: (ms: number, step: () => void) => void,
  keep?: KeepTotals,
): FramePages {
  const elements = new Map<string, Element>();
  /** Of elements that have left, for when they come back */
  const kept = new Map<string, Pick<Element, 'told' | 'events' | 'hasCounted'>>();
  /** Another scene is on its way in */
  let turn: object | undefined;
  let owner: string | undefined;
  let isCopyDue = false;

  const removePages = ({ pages }: Element) => {
    for (const { frame } of pages) frame.remove();
  };
  const hidePages = ({ pages }: Element) => {
    for (const { frame } of pages) frame.show(false);
  };

  /** Puts the newest page that has drawn in the place of those before it. */
  const seat = ({ pages }: Element) => {
    const newest = pages.filter(({ isDrawn }) => isDrawn).at(-1);
    if (!newest) return;
    newest.frame.show(true);
    for (const { frame } of pages.splice(0, pages.indexOf(newest))) frame.remove();
  };

  const putAway = (id: string, element: Element) => {
    removePages(element);
    elements.delete(id);
    const { told: last, events, hasCounted } = element;
    const told: Told | undefined = last && { totals: last.totals };
    kept.set(id, { told, events, hasCounted });
    // What else was under way there would end twice, or at a time that has passed.
    if (!told || !last?.prizes) return;
    told.prizes = last.prizes;
    later(PRIZES_MS, () => delete told.prizes);
  };

  const isAsked = ({ pages }: Element) => pages.at(-1)?.state === 'asked';

  const endTurn = () => {
    turn = undefined;
    for (const [id, element] of elements) {
      if (element.isLeaving) putAway(id, element);
      else seat(element);
    }
  };

  const settle = () => {
    if (turn) {
      const isReady = (element: Element) =>
        element.isLeaving ? !isAsked(element) : element.pages.some(({ isDrawn }) => isDrawn);
      if ([...elements.values()].every(isReady)) endTurn();
      return;
    }
    for (const [id, element] of elements) {
      if (!element.isLeaving) seat(element);
      else if (!isAsked(element)) putAway(id, element);
    }
  };

  const draw = (page: Page) => {
    if (page.isDrawn) return;
    page.isDrawn = true;
    settle();
  };

  const openPage = (id: string, element: Element) => {
    const isSeen = element.pages.length === 0 && !turn;
    const page: Page = {
      frame: open(id, element.address, isSeen),
      state: 'loads',
      isDrawn: isSeen,
      copies: 0,
    };
    element.pages.push(page);
    if (!isSeen) later(ANSWER_MS, () => draw(page));
  };

  /** It has run its script: what waits is for it. */
  const begin = (element: Element, page: Page, state: 'plays' | 'counts') => {
    page.state = state;
    const { told, events } = element;
    element.told = undefined;
    element.events = [];
    if (state === 'counts' && told)
      page.frame.tell({ __zl: 'goOn', totals: told.totals, underWay: told.underWay ?? told.prizes });
    for (const event of events) page.frame.tell(event);
  };

  const takeTotals = (id: string, element: Element, page: Page, told?: Told) => {
    if (page.state !== 'asked' || elements.get(id) !== element) return;
    page.state = 'told';
    element.told = told;
    if (element.isLeaving) settle();
    else openPage(id, element);
  };

  /** What comes from now on is for the next page. */
  const leave = (id: string, element: Element) => {
    const page = element.pages.at(-1);
    if (page?.state !== 'counts') return;
    page.state = 'asked';
    page.frame.tell({ __zl: 'askTotals', leaves: true });
    later(ANSWER_MS, () => takeTotals(id, element, page));
  };

  /** What it was to go on from is for the next one. */
  const dropUnbegun = ({ pages }: Element) => {
    if (pages.at(-1)?.state === 'loads') pages.pop()?.frame.remove();
  };

  const change = (id: string, element: Element) => {
    dropUnbegun(element);
    leave(id, element);
    // Who has been asked makes way for the newest page when it has told.
    if (!isAsked(element)) openPage(id, element);
  };

  const copySoon = () => {
    if (!keep || isCopyDue) return;
    isCopyDue = true;
    later(COPY_MS, () => {
      isCopyDue = false;
      for (const { pages, hasCounted } of elements.values()) {
        const page = pages.at(-1);
        if (!hasCounted || page?.state !== 'counts') continue;
        page.copies++;
        page.frame.tell({ __zl: 'askTotals', leaves: false });
      }
    });
  };

  const forget = (id: string) => {
    const element = elements.get(id);
    if (element) removePages(element);
    elements.delete(id);
    kept.delete(id);
    keep?.(id, null);
  };

  const find = (frame: PageFrame) => {
    for (const [id, element] of elements) {
      const page = element.pages.find((one) => one.frame === frame);
      if (page) return { id, element, page };
    }
    return undefined;
  };

  return {
    show(scene, gameId, hasHidden = false) {
      const present = [...elements].filter(([, { isLeaving }]) => !isLeaving);
      const isAnothers = gameId !== undefined && owner !== undefined && gameId !== owner;
      // The launcher that comes back may be another, which doesn't know what has run.
      if (owner === '') for (const { told } of kept.values()) delete told?.prizes;
      owner = gameId;
      const staysNothing = !present.some(([id]) => scene.has(id));
      if (scene.size === 0 && !isAnothers && !hasHidden) {
        // It was empty before: what other scenes have counted stays for them.
        if (present.length === 0) return;
        for (const id of [...elements.keys(), ...kept.keys()]) forget(id);
        turn = undefined;
        return;
      }
      const isOther = present.length > 0 && (isAnothers || staysNothing);
      if (isOther) {
        const own = (turn = {});
        later(SCENE_MS, () => turn === own && endTurn());
      }
      for (const [id, element] of present) {
        if (scene.has(id)) continue;
        if (!isOther) hidePages(element);
        element.isLeaving = true;
        dropUnbegun(element);
        leave(id, element);
      }
      // They wait for nothing that viewers could see in their place.
      if (scene.size === 0) elements.forEach(hidePages);
      for (const [id, address] of scene) {
        const element = elements.get(id);
        if (!element) {
          const begun = { events: [], hasCounted: false, ...kept.get(id) };
          const fresh: Element = { address, pages: [], isLeaving: false, ...begun };
          kept.delete(id);
          elements.set(id, fresh);
          openPage(id, fresh);
          continue;
        }
        const isNew = element.isLeaving || element.address !== address;
        element.isLeaving = false;
        element.address = address;
        if (isNew) change(id, element);
      }
      settle();
    },
    forward(message) {
      const isCounted =
        message.__zl === 'forward' && COUNTED.has(message.channel) && !fieldsOf(message.args[0]).test;
      if (isCounted) copySoon();
      // What the game runs for another surface meanwhile, a prize that waits must not run again.
      const isRun = message.__zl === 'forward' && message.channel === 'widget:fired';
      if (isRun) for (const { told, events } of kept.values()) if (told?.prizes) keepFor(events, message);
      for (const element of elements.values()) {
        const { pages, events, isLeaving } = element;
        const page = pages.at(-1);
        if (isLeaving) {
          if (isRun) keepFor(events, message);
          continue;
        }
        element.hasCounted ||= isCounted;
        if (page && isLive(page)) {
          page.frame.tell(message);
          continue;
        }
        keepFor(events, message);
      }
    },
    hear(frame, data) {
      const found = find(frame);
      if (!found) return false;
      const { id, element, page } = found;
      if (!isBridgeMessage(data)) return false;
      if (data.__zl === 'drawn') draw(page);
      if (page.state === 'told') return false;
      if (data.__zl === 'totals') {
        const { totals, underWay, prizes } = data;
        if (element.hasCounted) keep?.(id, totals);
        if (page.copies > 0) page.copies--;
        else takeTotals(id, element, page, { totals, underWay, prizes });
      }
      if (data.__zl === 'counting' && page.state === 'plays') page.state = 'counts';
      // One that lacks something loads again, and what it had been given would be gone.
      if (data.__zl === 'counting' && page.state === 'loads' && frame.isWhole()) {
        begin(element, page, 'counts');
        page.frame.tell({ __zl: 'askDrawn' });
        later(DRAWS_MS, () => draw(page));
      }
      return true;
    },
    loaded(frame) {
      later(REPORT_MS, () => {
        const found = find(frame);
        if (found?.page.state !== 'loads' || !frame.isWhole()) return;
        const { element, page } = found;
        begin(element, page, 'plays');
        draw(page);
      });
    },
    goOnFrom(copies) {
      for (const [id, totals] of copies) {
        const element = elements.get(id);
        if (!element) {
          if (!kept.get(id)?.hasCounted) kept.set(id, { told: { totals }, events: [], hasCounted: true });
          continue;
        }
        const page = element.pages.at(-1);
        if (element.hasCounted || (page?.state !== 'loads' && page?.state !== 'counts')) continue;
        element.hasCounted = true;
        if (page.state === 'loads') {
          element.told = { totals };
          continue;
        }
        page.frame.tell({ __zl: 'goOn', totals });
        page.frame.tell({ __zl: 'askDrawn' });
      }
    },
  };
}
