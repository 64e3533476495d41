import type { GameApi } from '../../../src/shared/pageBridge.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';
import { createActionBoard, getPictureUrl } from './actionBoard.ts';
import { fetchBootFailure } from './bootFailure.ts';
import { setUpConnectPanel } from './connectPanel.ts';
import type { GameAction, GameConfig } from './gameConfig.ts';
import { connectGameServer } from './gameServer.ts';
import { type WidgetMessenger, createWidgetMessenger } from './widgetMessenger.ts';
import { findActionForGift, applyBindings, createGiftCounter } from './giftMatching.ts';
import { readLaunchQuery } from './launchQuery.ts';
import { createActivityFeed } from './activityFeed.ts';
import { createStage } from './stage/stage.ts';

declare global {
  interface Window {
    /** All messages from the launcher, for tests. */
    received: { channel: string; payload: unknown }[];
    /** All actions that the game has run, for tests. */
    played: { actionId: string; times: number; viewer: string }[];
  }
}

window.received = [];
window.played = [];

const getElement = <T extends HTMLElement>(id: string) => document.getElementById(id) as T;

async function loadGiftPictures(gifts: GameConfig['gifts']) {
  const pictures = new Map<number, HTMLImageElement>();
  for (const gift of gifts) {
    const image = new Image(96, 96);
    image.src = getPictureUrl(gift);
    pictures.set(gift.id, image);
  }
  return pictures;
}

/** Starts the game. */
async function start(api: GameApi | undefined) {
  const config = (await (await fetch('./game.json')).json()) as GameConfig;
  const launchQuery = readLaunchQuery(location.search);
  const bootFailure = await fetchBootFailure(launchQuery.server);
  if (bootFailure !== null) {
    getElement('title').textContent = config.title;
    getElement('status').textContent = 'This game could not start.';
    for (const unusedId of ['connect', 'score']) getElement(unusedId).remove();
    api?.diag({ gameId: config.id, kind: 'boot.failed', detail: bootFailure });
    return;
  }
  const pictures = await loadGiftPictures(config.gifts);
  document.title = config.title;
  getElement('title').textContent = config.title;

  let { bindings, actions: actionsRecord } = launchQuery;
  let actions: GameAction[] = [];
  const actionBoard = createActionBoard(getElement('board'), config.gifts, config.teams);
  const activityFeed = createActivityFeed(getElement('news'));
  const updateActions = () => {
    actions = applyBindings(config.actions, bindings, actionsRecord);
    actionBoard.setActions(actions);
  };
  updateActions();

  let widgetMessenger: WidgetMessenger = {};
  await document.fonts.load('700 40px Fredoka');
  const getFloorY = () => getElement('board').offsetTop;
  const stage = createStage(
    getElement<HTMLCanvasElement>('stage'),
    config.id,
    getFloorY,
    ({ height, wins }) => {
      getElement('height').textContent = height.toLocaleString('en-US');
      getElement('wins').textContent = String(wins).replace('-', '−');
      widgetMessenger.onHeightChange?.(height);
    },
  );

  const playAction = (action: GameAction, times: number, viewer: string, giftId = action.gift) => {
    window.played.push({ actionId: action.id, times, viewer });
    actionBoard.highlight(action.id);
    stage.playAction({ action, times, viewer, picture: pictures.get(giftId ?? 0) ?? null });
    widgetMessenger.onActionPlayed?.(action, times);
  };

  const countNewGifts = createGiftCounter();
  /** Wraps the handler of a channel, so that its messages are also added to `window.received`. */
  const recordReceived =
    <T>(channel: string, handle: (payload: T) => void) =>
    (payload: T) => {
      window.received.push({ channel, payload });
      handle(payload);
    };

  if (api) {
    widgetMessenger = createWidgetMessenger({
      api,
      config,
      recordReceived,
      getGiftId: (actionId) => actions.find(({ id }) => id === actionId)?.gift ?? 0,
      playEffect: (effect, amount) =>
        stage.playAction({
          action: { id: '', label: '', effect, ...(amount !== undefined && { amount }) },
          times: 1,
          viewer: '',
          picture: null,
        }),
    });
  }
  const handleGift = recordReceived('tiktok:gift', (giftEvent: GiftEvent) => {
    const times = countNewGifts(giftEvent);
    if (times === 0) return;
    const action = findActionForGift(actions, giftEvent);
    const viewer = giftEvent.nickname || giftEvent.sender;
    activityFeed.add({
      viewer,
      picture: giftEvent.profilePicture,
      text: action?.label ?? giftEvent.rawName,
      times,
    });
    if (action) playAction(action, times, viewer, giftEvent.rawGiftId ?? giftEvent.giftId);
    else stage.showHearts(3);
  });
  const handleTestAction = recordReceived(
    'actions:test-fire',
    ({ actionId, sender }: { actionId: string; sender?: string }) => {
      const action = actions.find(({ id }) => id === actionId);
      if (action) playAction(action, 1, sender ?? '');
    },
  );
  api?.onTiktokGift(handleGift);
  api?.onTestAction(handleTestAction);
  if (api)
    connectGameServer(api, launchQuery.server, config.id, { gift: handleGift, testAction: handleTestAction });
  api?.onTiktokLike(recordReceived('tiktok:like', ({ count }) => stage.showHearts(count)));
  api?.onTiktokFollow(
    recordReceived('tiktok:follow', ({ sender, nickname, profilePicture }) =>
      activityFeed.add({ viewer: nickname || sender, picture: profilePicture, text: 'follows you now' }),
    ),
  );
  api?.onTiktokChat(
    recordReceived('tiktok:chat', ({ uniqueId, nickname, comment, profilePicture }) =>
      activityFeed.add({ viewer: nickname || uniqueId, picture: profilePicture, text: comment }),
    ),
  );
  api?.onTiktokViewers(
    recordReceived('tiktok:viewers', ({ viewers }) => {
      getElement('viewers').textContent = viewers.toLocaleString('en-US');
    }),
  );
  api?.onBindingsUpdated(
    recordReceived('bindings:updated', (newBindings) => {
      bindings = newBindings;
      updateActions();
    }),
  );
  api?.onActionsUpdated(
    recordReceived('actions:updated', (newRecord) => {
      actionsRecord = newRecord;
      updateActions();
    }),
  );
  setUpConnectPanel(api, launchQuery.prefs, recordReceived);
}

void start(window.gameAPI);
