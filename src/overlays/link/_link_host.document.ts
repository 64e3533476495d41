import type { ScenePayload } from '../../shared/records/studio.ts';
import { emitToServer, fetchScene, invokeOnServer, openStream } from './linkServer.ts';
import { openSceneHost } from './sceneHost.ts';

const host = openSceneHost({ emit: emitToServer, invoke: invokeOnServer });

let hasScene = false;
const readScene = (text: string): void => {
  hasScene = true;
  try {
    host.showScene(JSON.parse(text) as Partial<ScenePayload> | null);
  } catch {
    // The last scene stays.
  }
};

openStream(host.forward, readScene);
// The scene shows even while the stream is still shaking hands. What the stream has said since is newer.
fetchScene().then(
  (scene) => {
    if (!hasScene) host.showScene(scene as Partial<ScenePayload> | null);
  },
  () => {},
);
