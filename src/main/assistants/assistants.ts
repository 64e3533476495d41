import { join } from 'node:path';
import { type App, safeStorage } from 'electron';
import { MCP_PORTS } from '../../shared/playground/mcpTools.ts';
import type { McpPanelState } from '../../shared/records/playground.ts';
import { type Clock, systemClock } from '../clock.ts';
import type { Handlers } from '../hub/handlers.ts';
import type { Launcher } from '../launcher.ts';
import { LOCAL_HOST } from '../localServer.ts';
import { onLastMoment } from '../roles/lastMoment.ts';
import { openAssistantSettings } from './assistantSettings.ts';
import { setUpClaude } from './claudeSetup.ts';
import { configurationsFor } from './configurations.ts';
import { createConnectionKey, isSameKey, makeKey } from './connectionKey.ts';
import { type Door, DOOR_PATH, openDoor } from './door.ts';
import { createDoorNote } from './doorNote.ts';
import { createOwnTools, type OwnToolsNeeds } from './ownTools.ts';
import { createPageTools } from './pageTools.ts';
import { createPlaygroundTools } from './playgroundTools.ts';
import { createToolCalls } from './toolCalls.ts';

type AssistantChannel =
  | 'mcp:get-state'
  | 'mcp:set-enabled'
  | 'mcp:install-claude'
  | 'mcp:rotate-token'
  | 'mcp:renderer-result'
  | 'mcp:result'
  | 'mcp:ready';

const MOST_ACTIVITY = 30;
/** An assistant may make hundreds of calls in a second: the panel hears of them together. */
const ACTIVITY_MS = 100;
const urlOf = (port: number) => `http://${LOCAL_HOST}:${port}${DOOR_PATH}`;

/** The door for AI assistants: off until the streamer opens it, and then for whoever shows the key. */
export function createAssistants(
  app: App,
  launcher: Launcher,
  needs: Omit<OwnToolsNeeds, 'version' | 'isPlaygroundReady'>,
  clock: Clock = systemClock,
): Pick<Handlers, AssistantChannel> {
  const { surfaces, stores, game, userDataDir, resourcesDir } = launcher;
  const version = app.getVersion();
  const settings = openAssistantSettings(stores);
  const key = createConnectionKey(settings, safeStorage);
  const doorFile = join(userDataDir, 'assistant-door.json');
  const note = createDoorNote(doorFile);
  /** Claude Desktop's own, which nobody pastes anywhere. */
  let claudeKey = makeKey();

  const page = createPageTools(surfaces, clock);
  const playground = createPlaygroundTools(game, page, clock);
  const own = createOwnTools(launcher, { ...needs, version, isPlaygroundReady: playground.isReady });

  let door: Door | null = null;
  let status: McpPanelState['status'] = { at: 'off' };
  let activity: McpPanelState['activity'] = [];
  let isActivityUntold = false;
  let calls = 0;

  const state = (): McpPanelState => ({
    enabled: settings.value().on,
    status,
    key: key.value(),
    configurations: configurationsFor(
      urlOf(door?.port ?? (settings.value().port || (MCP_PORTS[0] ?? 0))),
      key.value(),
    ),
    canSetUpClaude: true,
    activity,
  });
  const tell = (next = status) => {
    status = next;
    surfaces.toMain('mcp:state', state());
  };
  const call = createToolCalls(own, page, playground, (tool, ok) => {
    activity = [{ id: ++calls, tool, ok }, ...activity].slice(0, MOST_ACTIVITY);
    if (isActivityUntold) return;
    isActivityUntold = true;
    clock.after(ACTIVITY_MS, () => {
      isActivityUntold = false;
      tell();
    });
  });

  const open = async () => {
    tell({ at: 'starting' });
    const { port: usual } = settings.value();
    const ports = usual === 0 ? MCP_PORTS : [usual, ...MCP_PORTS.filter((port) => port !== usual)];
    door = await openDoor(
      ports,
      (shown) => isSameKey(shown, key.value()) || isSameKey(shown, claudeKey),
      async (request, response, body) => {
        const { answerRequest } = await import('./protocol.ts');
        await answerRequest(request, response, body, { version, call });
      },
    );
    if (!door) return tell({ at: 'error', error: `ports ${MCP_PORTS[0]}–${MCP_PORTS.at(-1)} are in use` });
    const { port } = door;
    // Where it is taken today, another serves for today: pasted configurations name the usual one.
    if (usual === 0) settings.change((old) => ({ ...old, port }));
    note.leave(urlOf(port), claudeKey);
    tell({ at: 'on', address: urlOf(port) });
  };
  const close = () => {
    door?.close();
    door = null;
    note.takeAway();
    tell({ at: 'off' });
  };

  /** One step after the other: somebody may switch it on and off while it still opens. */
  let last: Promise<unknown> = Promise.resolve();
  const follow = () => {
    last = last
      .then(async () => {
        const { on } = settings.value();
        if (on === (door !== null) && status.at !== 'error') return;
        await (on ? open() : close());
      })
      .catch((error: Error) => tell({ at: 'error', error: error.message }));
    return last;
  };
  const setEnabled = async (on: boolean) => {
    settings.change((old) => ({ ...old, on }));
    await follow();
    return on === (door !== null);
  };

  onLastMoment(app, note.handBack);
  if (settings.value().on) void follow();

  return {
    'mcp:get-state': state,
    'mcp:set-enabled': (_sender, on) => setEnabled(on === true),
    async 'mcp:install-claude'() {
      const outcome = await setUpClaude({ app, resourcesDir, userDataDir, doorFile });
      if (outcome === 'opened') await setEnabled(true);
      return outcome;
    },
    'mcp:rotate-token'() {
      key.renew();
      claudeKey = makeKey();
      if (door) note.leave(urlOf(door.port), claudeKey);
      door?.hangUp();
      tell();
      return true;
    },
    'mcp:renderer-result': (_sender, result) => page.settle(result),
    'mcp:result': (_sender, result) => playground.settle(result),
    'mcp:ready': (_sender, value) => playground.hearReady(value),
  };
}
