import type { ScenePayload } from '../../shared/records/studio.ts';
import { parseWidgetBackups } from '../../shared/scenes/mapsAndSetsToJson.ts';
import {
  sendToLauncher,
  fetchSceneFromLauncher,
  callLauncher,
  openLauncherEventStream,
  createTotalsBackupWriter,
} from './launcherClient.ts';
import { createSceneView } from './sceneView.ts';

// The page that shows a scene, in a web source or inside a game.

/**
 * A page inside a game closes with the game. So the server stores backups of its widgets' totals, for the
 * next game's page. A web source needs no backups, because it stays open.
 */
const isInGame = /[?&]fit=anchor(&|$)/.test(location.search);
const sceneView = createSceneView(
  { sendMessage: sendToLauncher, callMethod: callLauncher },
  isInGame ? createTotalsBackupWriter : undefined,
);

/** Whether the event stream has sent a scene. */
let hasScene = false;
const showReceivedScene = (text: string): void => {
  hasScene = true;
  try {
    sceneView.applyScene(JSON.parse(text) as Partial<ScenePayload> | null);
  } catch {
    // The text isn't valid JSON. Keep showing the previous scene.
  }
};

openLauncherEventStream(
  sceneView.forwardEvent,
  showReceivedScene,
  ({ copies: backupsByElementId, missed: missedMessages }) =>
    sceneView.restoreWidgetBackups(parseWidgetBackups(backupsByElementId), missedMessages),
);
// Fetch the scene at once, because the event stream takes a moment to connect. If the stream has sent a scene
// meanwhile, that one is newer.
fetchSceneFromLauncher().then(
  (scene) => {
    if (!hasScene) sceneView.applyScene(scene as Partial<ScenePayload> | null);
  },
  () => {},
);
