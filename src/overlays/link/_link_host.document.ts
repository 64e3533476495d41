import type { ScenePayload } from '../../shared/records/studio.ts';
import { parseBackups } from '../../shared/scenes/totalsToJson.ts';
import {
  emitToServer,
  fetchScene,
  invokeOnServer,
  openEventStream,
  createServerBackupWriter,
} from './linkServer.ts';
import { createSceneHost } from './sceneHost.ts';

// The page that shows a scene, in a web source or inside a game.

/**
 * A page inside a game closes with the game. So the server stores backups of its widgets' totals, for the
 * next game's page. A web source needs no backups, because it stays open.
 */
const isInGame = /[?&]fit=anchor(&|$)/.test(location.search);
const host = createSceneHost(
  { emit: emitToServer, invoke: invokeOnServer },
  isInGame ? createServerBackupWriter : undefined,
);

/** Whether the event stream has sent a scene. */
let hasScene = false;
const showReceivedScene = (text: string): void => {
  hasScene = true;
  try {
    host.showScene(JSON.parse(text) as Partial<ScenePayload> | null);
  } catch {
    // The text isn't valid JSON. Keep showing the previous scene.
  }
};

openEventStream(host.forwardEvent, showReceivedScene, ({ copies, missed }) =>
  host.restoreBackups(parseBackups(copies), missed),
);
// Fetch the scene at once, because the event stream takes a moment to connect. If the stream has sent a scene
// meanwhile, that one is newer.
fetchScene().then(
  (scene) => {
    if (!hasScene) host.showScene(scene as Partial<ScenePayload> | null);
  },
  () => {},
);
