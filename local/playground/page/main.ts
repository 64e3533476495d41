import type { GameApi } from '../../../src/shared/pageBridge.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';
import { bootTrouble } from '../../games/page/bootTrouble.ts';
import { connectPanel } from '../../games/page/connectPanel.ts';
import { createGiftCounter } from '../../games/page/giftMatching.ts';
import { readLaunchQuery } from '../../games/page/launchQuery.ts';
import { changeSettings } from '../model/edits.ts';
import type { RoundNews } from '../play/round.ts';
import { createAssistant } from './assistant.ts';
import { createCloud } from './cloud.ts';
import { createEditorScreen } from './editorScreen.ts';
import { find, make } from './elements.ts';
import { createHomeScreen } from './homeScreen.ts';
import { createPlayScreen } from './playScreen.ts';
import { playSound } from './sounds.ts';
import { createViewers, declaredActions } from './viewers.ts';
import { createWorkshop, type Workshop } from './workshop.ts';
import { createWorld, type World } from './world3d.ts';

declare global {
  interface Window {
    workshop: Workshop;
  }
}

window.received = [];
window.played = [];

const SAID_MS = 3_500;
const STEP = 1 / 60;

/** Words over the picture, for a moment. */
function say(text: string) {
  const words = make('p', {}, text);
  find('words').append(words);
  setTimeout(() => words.remove(), SAID_MS);
}

function tellNews(world: World) {
  let sky: ReturnType<typeof setTimeout> | undefined;
  return (news: RoundNews) => {
    switch (news.is) {
      case 'message':
        return say(news.text);
      case 'sound':
        return playSound(news.sound);
      case 'shake':
        return world.shake(news.seconds);
      case 'sky':
        clearTimeout(sky);
        world.setSky(news.sky);
        sky = setTimeout(() => world.setSky(null), news.seconds * 1000);
        return;
      case 'won':
        playSound('fanfare');
        return say('You made it!');
      case 'lost':
        return say('Out of lives. Again!');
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
  const launch = readLaunchQuery(location.search);
  const trouble = await bootTrouble(launch.server);
  if (trouble !== null) {
    find('status').textContent = 'Playground could not start.';
    api?.diag({ gameId: 'playground', kind: 'boot.failed', detail: trouble });
    return;
  }
  const world = createWorld(find<HTMLCanvasElement>('stage'));
  const cloud = createCloud(launch.server, async () => (await api?.getSessionToken()) ?? null);
  let isOutdated = true;
  const workshop = createWorkshop(cloud, () => (isOutdated = true), tellNews(world));
  window.workshop = workshop;

  const viewers = createViewers((ruleId, viewer) => {
    if (!workshop.round) return;
    window.played.push({ actionId: ruleId, times: 1, who: viewer });
    workshop.round.fire(ruleId, viewer);
  });
  viewers.bind(launch.bindings);
  const home = createHomeScreen(workshop, cloud, world, say);
  const editor = createEditorScreen(workshop, world, say);
  const playing = createPlayScreen(workshop);
  const title = find<HTMLInputElement>('title');
  title.addEventListener('change', () =>
    workshop.edit(
      'Rename',
      changeSettings(workshop.history.game, { title: title.value.trim() || 'My game' }),
    ),
  );
  find('leave').addEventListener(
    'click',
    () => void workshop.goHome().catch((error: Error) => say(error.message)),
  );

  let place = '';
  /** Whose objects the camera has been turned to. */
  let framed = '';
  let declared = '';
  const show = () => {
    const { history, docId, selected } = workshop;
    if (place !== workshop.place && workshop.place === 'home') home.load();
    place = workshop.place;
    document.body.dataset.place = place;
    if (document.activeElement !== title) title.value = history.game.title;
    world.show(history.game, selected);
    if (framed !== docId && place !== 'home') {
      world.frame([]);
      framed = docId;
    }
    viewers.follow(history.game, docId);
    editor.show();
    const actions = place === 'home' ? null : declaredActions(docId, history.game);
    const told = JSON.stringify(actions);
    if (told !== declared)
      api?.setDynamicActions(actions ?? { gameId: 'playground', docId, title: '', actions: [] });
    declared = told;
  };

  let last = performance.now();
  let owed = 0;
  const frame = (now: number) => {
    requestAnimationFrame(frame);
    const seconds = Math.min(0.1, (now - last) / 1000);
    last = now;
    if (isOutdated) show();
    isOutdated = false;
    const { round } = workshop;
    for (owed = round ? owed + seconds : 0; round && owed >= STEP; owed -= STEP)
      round.step(STEP, playing.steering());
    if (round) playing.show(round);
    if (place !== 'home') world.draw(round, seconds);
  };
  requestAnimationFrame(frame);

  /** Notes what arrived before anything is done with it. */
  const noted =
    <T>(channel: string, handle: (payload: T) => void) =>
    (payload: T) => {
      window.received.push({ channel, payload });
      handle(payload);
    };
  connectPanel(api, launch.prefs, noted);
  if (!api) return;
  const giftsAdded = createGiftCounter();
  api.onTiktokGift(noted('tiktok:gift', (gift: GiftEvent) => viewers.gift(gift, giftsAdded(gift))));
  api.onTiktokLike(noted('tiktok:like', ({ count, sender }) => viewers.like(count, sender)));
  api.onTiktokFollow(noted('tiktok:follow', ({ sender, nickname }) => viewers.followed(nickname || sender)));
  api.onBindingsUpdated(noted('bindings:updated', viewers.bind));
  // Studio's tests, wheels, and the likes and follows that the launcher counts.
  api.onTestAction(
    noted('actions:test-fire', ({ actionId, sender = '' }) => {
      const ruleId = actionId.split('.').slice(2).join('.');
      if (!workshop.round) return say('Press Test to play it.');
      window.played.push({ actionId: ruleId, times: 1, who: sender });
      workshop.round.fire(ruleId, sender);
    }),
  );
  const openPublished = (id: string) =>
    workshop.openSaved(id).then(
      () => workshop.test(),
      (error: Error) => say(error.message),
    );
  api.onPlaygroundOpen(noted('playground:open', ({ id }) => void openPublished(id)));
  if (launch.docId !== '') void openPublished(launch.docId);

  const answer = createAssistant(workshop, cloud, world);
  api.onMcpCall(
    noted('mcp:call', (call) => void answer(call).then((result) => result && api.mcpResult(result))),
  );
  api.mcpReady({ page: crypto.randomUUID() });
}

void start(window.gameAPI);
