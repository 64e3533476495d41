/*
 * Starts the page and connects its parts: the session holds the state, the world draws it, and the
 * screens change it. A change in the session just marks the page as outdated; the next frame then
 * updates everything at once. The same frame loop advances the running game in fixed steps. Gifts,
 * likes, follows and test actions arrive through `api` and fire rules in the running game, whose
 * events come back as messages, sounds and effects. Without `api`, the page still works, but
 * receives none of these.
 */
import type { GameApi } from '../../../src/shared/pageBridge.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';
import { fetchSimulatedStartError } from '../../games/page/simulatedStartError.ts';
import { setUpConnectForm } from '../../games/page/connectForm.ts';
import { createAddedGiftCounter } from '../../games/page/giftMatching.ts';
import { parseLaunchParameters } from '../../games/page/launchParameters.ts';
import { changeSettings } from '../model/edits.ts';
import type { GameEvent } from '../play/gameRun.ts';
import { createAssistantToolHandler } from './toolCalls.ts';
import { createGameStorage } from './gameStorage.ts';
import { createEditorScreen } from './editorScreen.ts';
import { getElement, createElement } from './elements.ts';
import { createHomeScreen } from './homeScreen.ts';
import { createPlayScreen } from './playScreen.ts';
import { playSound } from './sounds.ts';
import { createViewerEventHandler, getActionsFiredByViewers } from './viewerEvents.ts';
import { createGameEditorSession, type GameEditorSession } from './gameEditorSession.ts';
import { createWorldView, type WorldView } from './worldView.ts';

declare global {
  interface Window {
    gameSession: GameEditorSession;
  }
}

// Both lists must exist before `start` runs, because its handlers add to them.
window.received = [];
window.played = [];

const MESSAGE_MS = 3_500;
/**
 * The game advances in steps of this length whatever the frame rate.
 */
const STEP_SECONDS = 1 / 60;

/** Shows a message over the picture for a few seconds. */
function showMessage(text: string) {
  const message = createElement('p', {}, text);
  getElement('words').append(message);
  setTimeout(() => message.remove(), MESSAGE_MS);
}

function createGameEventHandler(world: WorldView) {
  let skyTimeout: ReturnType<typeof setTimeout> | undefined;
  return (event: GameEvent) => {
    switch (event.type) {
      case 'message':
        return showMessage(event.text);
      case 'sound':
        return playSound(event.sound);
      case 'shake':
        return world.shake(event.seconds);
      case 'sky':
        // Cancels the reset of the previous sky. If a sky of 5 seconds follows another after 3
        // seconds, it lasts until second 8 and isn't cut off at second 5.
        clearTimeout(skyTimeout);
        world.setSky(event.sky);
        skyTimeout = setTimeout(() => world.setSky(null), event.seconds * 1000);
        return;
      case 'won':
        playSound('fanfare');
        return showMessage('You made it!');
      case 'lost':
        return showMessage('Out of lives. Again!');
      case 'hurt':
        return playSound('thud');
      case 'collected':
        return playSound('pling');
      case 'emote':
        return playSound('boing');
    }
  };
}

async function start(api: GameApi | undefined) {
  const launchParameters = parseLaunchParameters(location.search);
  const simulatedStartError = await fetchSimulatedStartError(launchParameters.serverUrl);
  // Stops before anything else is created, so neither the frame loop nor the handlers exist after
  // a failed start.
  if (simulatedStartError !== null) {
    getElement('status').textContent = 'Playground could not start.';
    api?.diag({ gameId: 'playground', kind: 'boot.failed', detail: simulatedStartError });
    return;
  }
  const world = createWorldView(getElement<HTMLCanvasElement>('stage'));
  // The token is requested anew for each request to the server.
  const storage = createGameStorage(
    launchParameters.serverUrl,
    async () => (await api?.getSessionToken()) ?? null,
  );
  // True at first, so that the first frame fills the page. Several changes between two frames
  // cause one update.
  let isOutdated = true;
  const session = createGameEditorSession(storage, () => (isOutdated = true), createGameEventHandler(world));
  window.gameSession = session;

  const viewerEventHandler = createViewerEventHandler((ruleId, viewer) => {
    // Viewers' events have no effect unless the game is being played.
    if (!session.gameRun) return;
    window.played.push({ actionId: ruleId, times: 1, viewer });
    session.gameRun.fireRule(ruleId, viewer);
  });
  viewerEventHandler.setBindings(launchParameters.bindings);
  const homeScreen = createHomeScreen(session, storage, world, showMessage);
  const editorScreen = createEditorScreen(session, world, showMessage);
  const playScreen = createPlayScreen(session);
  const title = getElement<HTMLInputElement>('title');
  // `change` fires when the streamer finishes typing, so a new title is one step in the undo
  // history, not one per letter.
  title.addEventListener('change', () =>
    session.edit('Rename', changeSettings(session.history.game, { title: title.value.trim() || 'My game' })),
  );
  getElement('leave').addEventListener(
    'click',
    () => void session.goHome().catch((error: Error) => showMessage(error.message)),
  );

  // Differs from every screen name, so the first update counts as a switch to the home screen and
  // loads it.
  let shownScreen = '';
  /**
   * The id of the game whose objects the camera shows. When another game opens, the camera must be moved to
   * its objects.
   */
  let docIdInCamera = '';
  // Not valid JSON, so the first update always sends the actions, even if there are none.
  let sentActionsJson = '';
  const update = () => {
    const { history, openGameId: docId, selectedIds } = session;
    // Must come before `shownScreen` is set, or the switch would go unnoticed.
    if (shownScreen !== session.screen && session.screen === 'home') homeScreen.load();
    shownScreen = session.screen;
    document.body.dataset.place = shownScreen;
    // Leaves the field alone while the streamer is typing in it.
    if (document.activeElement !== title) title.value = history.game.title;
    world.setGame(history.game, selectedIds);
    // Runs after `setGame`, so that the camera finds the new game's objects. The home screen is
    // skipped, because the session has a game id there too.
    if (docIdInCamera !== docId && shownScreen !== 'home') {
      world.lookAtObjects([]);
      docIdInCamera = docId;
    }
    viewerEventHandler.setGame(history.game, docId);
    editorScreen.update();
    const actions = shownScreen === 'home' ? null : getActionsFiredByViewers(docId, history.game);
    const actionsJson = JSON.stringify(actions);
    // Updates also follow a mere selection, which doesn't change the actions, so they are sent
    // only if their JSON differs. On the home screen, an empty list replaces those of the last
    // game.
    if (actionsJson !== sentActionsJson)
      api?.setDynamicActions(actions ?? { gameId: 'playground', docId, title: '', actions: [] });
    sentActionsJson = actionsJson;
  };

  let lastFrameAt = performance.now();
  let pendingSeconds = 0;
  const drawFrame = (now: number) => {
    // Requested first, so that an error further down doesn't end the loop.
    requestAnimationFrame(drawFrame);
    // After a long pause, such as a tab in the background, the game continues with at most 0.1
    // seconds instead of catching up on all of it.
    const seconds = Math.min(0.1, (now - lastFrameAt) / 1000);
    lastFrameAt = now;
    if (isOutdated) update();
    isOutdated = false;
    const { gameRun } = session;
    // Time that doesn't fill a step is kept for the next frame. With frames of 0.03 seconds, the
    // first makes one step and keeps about 0.013; the second makes two and keeps 0.01. Without a
    // running game the rest is dropped, so a new one starts at zero.
    for (
      pendingSeconds = gameRun ? pendingSeconds + seconds : 0;
      gameRun && pendingSeconds >= STEP_SECONDS;
      pendingSeconds -= STEP_SECONDS
    )
      gameRun.advance(STEP_SECONDS, playScreen.readSteering());
    if (gameRun) playScreen.update(gameRun);
    // On the home screen, the world is used for the template pictures instead.
    if (shownScreen !== 'home') world.render(gameRun, seconds);
  };
  requestAnimationFrame(drawFrame);

  /** Wraps the handler of a channel, so that its messages are also added to `window.received`. */
  const withMessageLog =
    <T>(channel: string, handler: (payload: T) => void) =>
    (payload: T) => {
      window.received.push({ channel, payload });
      handler(payload);
    };
  setUpConnectForm(api, launchParameters.prefs, withMessageLog);
  if (!api) return;
  const countAddedGifts = createAddedGiftCounter();
  api.onTiktokGift(
    withMessageLog('tiktok:gift', (gift: GiftEvent) =>
      viewerEventHandler.handleGift(gift, countAddedGifts(gift)),
    ),
  );
  api.onTiktokLike(
    withMessageLog('tiktok:like', ({ count, sender }) => viewerEventHandler.handleLikes(count, sender)),
  );
  api.onTiktokFollow(
    withMessageLog('tiktok:follow', ({ sender, nickname }) =>
      viewerEventHandler.handleFollow(nickname || sender),
    ),
  );
  api.onBindingsUpdated(withMessageLog('bindings:updated', viewerEventHandler.setBindings));
  // The launcher sends this message to fire an action: for a test in Studio, for a widget, or for likes and
  // follows that it has counted.
  api.onTestAction(
    withMessageLog('actions:test-fire', ({ actionId, sender = '' }) => {
      // Removes the first two parts of the id and keeps any dots in the rest: `a.b.jump.high`
      // becomes `jump.high`.
      const ruleId = actionId.split('.').slice(2).join('.');
      if (!session.gameRun) return showMessage('Press Test to play it.');
      window.played.push({ actionId: ruleId, times: 1, viewer: sender });
      session.gameRun.fireRule(ruleId, sender);
    }),
  );
  // The game starts once it has opened. If opening it fails, or saving the current one before
  // that, the streamer sees the message and the current game stays open.
  const openPublished = (id: string) =>
    session.openSavedGame(id).then(
      () => session.startTest(),
      (error: Error) => showMessage(error.message),
    );
  api.onPlaygroundOpen(withMessageLog('playground:open', ({ id }) => void openPublished(id)));
  if (launchParameters.publishedGameId !== '') void openPublished(launchParameters.publishedGameId);

  const handleToolCall = createAssistantToolHandler(session, storage, world);
  api.onMcpCall(
    withMessageLog(
      'mcp:call',
      (call) => void handleToolCall(call).then((result) => result && api.mcpResult(result)),
    ),
  );
  // Comes after `onMcpCall`, so that a handler is in place when the first call arrives.
  api.mcpReady({ page: crypto.randomUUID() });
}

void start(window.gameAPI);
