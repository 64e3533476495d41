import type { GameApi } from '../../../src/shared/pageBridge.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';
import { createBoard, pictureAddress } from './board.ts';
import { bootTrouble } from './bootTrouble.ts';
import { connectPanel } from './connectPanel.ts';
import type { GameAction, GameFacts } from './gameFacts.ts';
import { connectGameServer } from './gameServer.ts';
import { type Companion, createCompanion } from './companions.ts';
import { actionOf, boundActions, createGiftCounter } from './giftMatching.ts';
import { readLaunchQuery } from './launchQuery.ts';
import { createNews } from './news.ts';
import { createStage } from './stage/stage.ts';

declare global {
  interface Window {
    /** Everything that the launcher sent, for tests and for the curious. */
    received: { channel: string; payload: unknown }[];
    /** Every action that the game has played. */
    played: { actionId: string; times: number; who: string }[];
  }
}

window.received = [];
window.played = [];

const find = <T extends HTMLElement>(id: string) => document.getElementById(id) as T;

async function loadPictures(gifts: GameFacts['gifts']) {
  const pictures = new Map<number, HTMLImageElement>();
  for (const gift of gifts) {
    const image = new Image(96, 96);
    image.src = pictureAddress(gift);
    pictures.set(gift.id, image);
  }
  return pictures;
}

/** What every part of the game does once the page is there. */
async function start(api: GameApi | undefined) {
  const facts = (await (await fetch('./game.json')).json()) as GameFacts;
  const launch = readLaunchQuery(location.search);
  const trouble = await bootTrouble(launch.server);
  if (trouble !== null) {
    find('title').textContent = facts.title;
    find('status').textContent = 'This game could not start.';
    for (const idle of ['connect', 'score']) find(idle).remove();
    api?.diag({ gameId: facts.id, kind: 'boot.failed', detail: trouble });
    return;
  }
  const pictures = await loadPictures(facts.gifts);
  document.title = facts.title;
  find('title').textContent = facts.title;

  let { bindings, actions: record } = launch;
  let actions: GameAction[] = [];
  const board = createBoard(find('board'), facts.gifts, facts.teams);
  const news = createNews(find('news'));
  const bind = () => {
    actions = boundActions(facts.actions, bindings, record);
    board.show(actions);
  };
  bind();

  let companion: Companion = {};
  await document.fonts.load('700 40px Fredoka');
  const floor = () => find('board').offsetTop;
  const stage = createStage(find<HTMLCanvasElement>('stage'), facts.id, floor, ({ height, wins }) => {
    find('height').textContent = height.toLocaleString('en-US');
    find('wins').textContent = String(wins).replace('-', '−');
    companion.height?.(height);
  });

  const play = (action: GameAction, times: number, who: string, giftId = action.gift) => {
    window.played.push({ actionId: action.id, times, who });
    board.fired(action.id);
    stage.play({ action, times, who, picture: pictures.get(giftId ?? 0) ?? null });
    companion.played?.(action, times);
  };

  const countGifts = createGiftCounter();
  /** Notes what arrived before anything is done with it. */
  const noted =
    <T>(channel: string, handle: (payload: T) => void) =>
    (payload: T) => {
      window.received.push({ channel, payload });
      handle(payload);
    };

  if (api) {
    companion = createCompanion({
      api,
      facts,
      noted,
      giftOf: (actionId) => actions.find(({ id }) => id === actionId)?.gift ?? 0,
      play: (effect, amount) =>
        stage.play({
          action: { id: '', label: '', effect, ...(amount !== undefined && { amount }) },
          times: 1,
          who: '',
          picture: null,
        }),
    });
  }
  const gift = noted('tiktok:gift', (sent: GiftEvent) => {
    const times = countGifts(sent);
    if (times === 0) return;
    const action = actionOf(actions, sent);
    const who = sent.nickname || sent.sender;
    news.tell({ who, picture: sent.profilePicture, text: action?.label ?? sent.rawName, times });
    if (action) play(action, times, who, sent.rawGiftId ?? sent.giftId);
    else stage.cheer(3);
  });
  const testAction = noted(
    'actions:test-fire',
    ({ actionId, sender }: { actionId: string; sender?: string }) => {
      const action = actions.find(({ id }) => id === actionId);
      if (action) play(action, 1, sender ?? '');
    },
  );
  api?.onTiktokGift(gift);
  api?.onTestAction(testAction);
  if (api) connectGameServer(api, launch.server, facts.id, { gift, testAction });
  api?.onTiktokLike(noted('tiktok:like', ({ count }) => stage.cheer(count)));
  api?.onTiktokFollow(
    noted('tiktok:follow', ({ sender, nickname, profilePicture }) =>
      news.tell({ who: nickname || sender, picture: profilePicture, text: 'follows you now' }),
    ),
  );
  api?.onTiktokChat(
    noted('tiktok:chat', ({ uniqueId, nickname, comment, profilePicture }) =>
      news.tell({ who: nickname || uniqueId, picture: profilePicture, text: comment }),
    ),
  );
  api?.onTiktokViewers(
    noted('tiktok:viewers', ({ viewers }) => {
      find('viewers').textContent = viewers.toLocaleString('en-US');
    }),
  );
  api?.onBindingsUpdated(
    noted('bindings:updated', (next) => {
      bindings = next;
      bind();
    }),
  );
  api?.onActionsUpdated(
    noted('actions:updated', (next) => {
      record = next;
      bind();
    }),
  );
  connectPanel(api, launch.prefs, noted);
}

void start(window.gameAPI);
