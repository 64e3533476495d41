/*
 * Runs a practice game's page. `start` loads the configuration, builds the board, feed and stage,
 * and then registers the handlers for the launcher's messages. A gift passes through the streak
 * counter and the search for its action, and `playAction` then shows the result on board and stage
 * and reports it to the widgets. The handlers share the variables `actions` and
 * `widgetsConnection`, which are read at the time of each message, so that new bindings take
 * effect while the game runs.
 */
import type { GameApi } from '../../../src/shared/pageBridge.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';
import { createActionBoard, getPictureUrl } from './actionBoard.ts';
import { fetchSimulatedStartError } from './simulatedStartError.ts';
import { setUpConnectForm } from './connectForm.ts';
import type { GameAction, GameConfig } from './gameConfig.ts';
import { connectToRealtimeServer } from './realtimeServer.ts';
import { type GameWidgetsConnection, connectGameToWidgets } from './connectGameToWidgets.ts';
import { findActionForGift, applyBindings, createAddedGiftCounter } from './giftMatching.ts';
import { parseLaunchParameters } from './launchParameters.ts';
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

// Both lists must exist before `start` runs, because its handlers add to them.
window.received = [];
window.played = [];

const getElement = <T extends HTMLElement>(id: string) => document.getElementById(id) as T;

/**
 * The map is keyed by gift id, which `playAction` uses for its lookup. The images may still be
 * loading when it is returned.
 */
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
  const launchParameters = parseLaunchParameters(location.search);
  // This comes before the stage and the handlers are created, so a failed start leaves nothing
  // running that would react to messages.
  const simulatedStartError = await fetchSimulatedStartError(launchParameters.serverUrl);
  if (simulatedStartError !== null) {
    getElement('title').textContent = config.title;
    getElement('status').textContent = 'This game could not start.';
    // Neither the form nor the score has a use if the game doesn't run.
    for (const unusedId of ['connect', 'score']) getElement(unusedId).remove();
    api?.diag({ gameId: config.id, kind: 'boot.failed', detail: simulatedStartError });
    return;
  }
  const pictures = await loadGiftPictures(config.gifts);
  document.title = config.title;
  getElement('title').textContent = config.title;

  // These two change when the launcher sends new bindings or actions.
  let { bindings, actions: actionsRecord } = launchParameters;
  let actions: GameAction[] = [];
  const actionBoard = createActionBoard(getElement('board'), config.gifts, config.teams);
  const activityFeed = createActivityFeed(getElement('news'));
  // Starts from `config.actions` each time, not from the last result. An action whose binding has
  // been removed thus gets its default gift or trigger back.
  const updateActions = () => {
    actions = applyBindings(config.actions, bindings, actionsRecord);
    actionBoard.setActions(actions);
  };
  updateActions();

  // Stays empty without an `api`. The optional calls below then do nothing.
  let widgetsConnection: GameWidgetsConnection = {};
  // Text on a canvas doesn't wait for a web font: if drawn too early, it would appear in a
  // fallback font.
  await document.fonts.load('700 40px Fredoka');
  // A function, so that the position is measured anew at each call and follows changes of the
  // layout.
  const getGroundY = () => getElement('board').offsetTop;
  const stage = createStage(
    getElement<HTMLCanvasElement>('stage'),
    config.id,
    getGroundY,
    ({ towerHeight, wins }) => {
      getElement('height').textContent = towerHeight.toLocaleString('en-US');
      // Shows a real minus sign instead of the hyphen: -3 becomes −3.
      getElement('wins').textContent = String(wins).replace('-', '−');
      widgetsConnection.reportTowerHeight?.(towerHeight);
    },
  );

  // `giftId` selects only the picture. A gift passes its own id, while a test falls back to the
  // action's gift. If there is no picture for the id, the stage gets null.
  const playAction = (action: GameAction, playCount: number, viewerName: string, giftId = action.gift) => {
    window.played.push({ actionId: action.id, times: playCount, viewer: viewerName });
    actionBoard.highlight(action.id);
    stage.playAction({ action, playCount, viewerName, giftPicture: pictures.get(giftId ?? 0) ?? null });
    widgetsConnection.reportPlayedAction?.(action, playCount);
  };

  const countAddedGifts = createAddedGiftCounter();
  /** Wraps the handler of a channel, so that its messages are also added to `window.received`. */
  const withMessageLog =
    <T>(channel: string, handler: (payload: T) => void) =>
    (payload: T) => {
      window.received.push({ channel, payload });
      handler(payload);
    };

  if (api) {
    widgetsConnection = connectGameToWidgets({
      api,
      config,
      withMessageLog,
      // Searches the current `actions` at each call. 0 stands for an action without a gift.
      getGiftIdOfAction: (actionId) => actions.find(({ id }) => id === actionId)?.gift ?? 0,
      // Goes straight to the stage, so these effects are neither added to `window.played` nor
      // highlighted on the board.
      playAutomaticEffect: (effect, amount) =>
        stage.playAction({
          action: { id: '', label: '', effect, ...(amount !== undefined && { amount }) },
          playCount: 1,
          viewerName: '',
          giftPicture: null,
        }),
    });
  }
  // The launcher and the realtime server share this handler, and so also one streak counter.
  const handleGift = withMessageLog('tiktok:gift', (giftEvent: GiftEvent) => {
    // Call this once per event, because it also stores the new count. An event that adds nothing,
    // such as the end of a streak, must not reach the feed.
    const newGiftCount = countAddedGifts(giftEvent);
    if (newGiftCount === 0) return;
    const action = findActionForGift(actions, giftEvent);
    const viewerName = giftEvent.nickname || giftEvent.sender;
    activityFeed.add({
      viewerName,
      pictureUrl: giftEvent.profilePicture,
      text: action?.label ?? giftEvent.rawName,
      repeatCount: newGiftCount,
    });
    // The streak's new gifts are played as one action with a count. A gift without an action still
    // gets hearts.
    if (action) playAction(action, newGiftCount, viewerName, giftEvent.rawGiftId ?? giftEvent.giftId);
    else stage.showHearts(3);
  });
  const handleTestAction = withMessageLog(
    'actions:test-fire',
    ({ actionId, sender }: { actionId: string; sender?: string }) => {
      // An id that the game doesn't know is ignored.
      const action = actions.find(({ id }) => id === actionId);
      if (action) playAction(action, 1, sender ?? '');
    },
  );
  api?.onTiktokGift(handleGift);
  api?.onTestAction(handleTestAction);
  if (api)
    connectToRealtimeServer(api, launchParameters.serverUrl, config.id, {
      onGift: handleGift,
      onTestAction: handleTestAction,
    });
  api?.onTiktokLike(withMessageLog('tiktok:like', ({ count }) => stage.showHearts(count)));
  api?.onTiktokFollow(
    withMessageLog('tiktok:follow', ({ sender, nickname, profilePicture }) =>
      activityFeed.add({
        viewerName: nickname || sender,
        pictureUrl: profilePicture,
        text: 'follows you now',
      }),
    ),
  );
  api?.onTiktokChat(
    withMessageLog('tiktok:chat', ({ uniqueId, nickname, comment, profilePicture }) =>
      activityFeed.add({ viewerName: nickname || uniqueId, pictureUrl: profilePicture, text: comment }),
    ),
  );
  api?.onTiktokViewers(
    withMessageLog('tiktok:viewers', ({ viewers }) => {
      getElement('viewers').textContent = viewers.toLocaleString('en-US');
    }),
  );
  api?.onBindingsUpdated(
    withMessageLog('bindings:updated', (newBindings) => {
      bindings = newBindings;
      updateActions();
    }),
  );
  api?.onActionsUpdated(
    withMessageLog('actions:updated', (newRecord) => {
      actionsRecord = newRecord;
      updateActions();
    }),
  );
  // This enables the form, so it comes after all handlers are registered.
  setUpConnectForm(api, launchParameters.prefs, withMessageLog);
}

// Without `window.gameAPI` the page still starts, but receives no messages.
void start(window.gameAPI);
