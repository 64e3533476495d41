import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Client } from '@modelcontextprotocol/sdk/client/index.js';
import { StdioClientTransport } from '@modelcontextprotocol/sdk/client/stdio.js';
import { StreamableHTTPClientTransport } from '@modelcontextprotocol/sdk/client/streamableHttp.js';
import type { CallToolResult } from '@modelcontextprotocol/sdk/types.js';
import { afterEach, expect, test } from 'vitest';
import { MCP_TOOLS_BY_NAME } from '../../src/shared/playground/mcpTools.ts';
import type { McpPanelState } from '../../src/shared/records/playground.ts';
import { openGamePackage } from '../../src/main/games/process/gamePackage.ts';
import { RUNS_IN_REAL_ELECTRON } from '../desktop/openApp.ts';
import {
  connectToGamePage,
  signInAndOpenStore,
  startLauncherWithServices,
  type LauncherWithServices,
} from '../startLauncherWithServices.ts';
import { startServicesForTestComputers, type TestComputers } from '../startServicesForTestComputers.ts';

let launcherWithServices: LauncherWithServices | undefined;
let computers: TestComputers | undefined;
const clients: Client[] = [];
afterEach(async () => {
  for (const client of clients.splice(0)) await client.close().catch(() => {});
  await launcherWithServices?.close();
  launcherWithServices = undefined;
  await computers?.close();
  computers = undefined;
});

type CallTool = (tool: string, args?: object) => Promise<{ isError: boolean; text: string; kinds: string[] }>;

async function connectClient(
  transport: StdioClientTransport | StreamableHTTPClientTransport,
): Promise<CallTool> {
  const client = new Client({ name: 'journey', version: '1' });
  clients.push(client);
  await client.connect(transport);
  return async (name, args = {}) => {
    const { isError, content } = (await client.callTool({ name, arguments: { ...args } })) as CallToolResult;
    return {
      isError: isError === true,
      text: content.map((part) => (part.type === 'text' ? part.text : '')).join(''),
      kinds: content.map(({ type }) => type),
    };
  };
}
const readPanelState = ({ page }: Pick<LauncherWithServices, 'page'>) =>
  page.evaluate(() => window.api?.mcpGetState()) as Promise<McpPanelState>;

function createKeyTransport({ status, key }: Pick<McpPanelState, 'status' | 'key'>) {
  if (status.at !== 'on') throw new Error(`The door is ${status.at}.`);
  const headers = { Authorization: `Bearer ${key}` };
  return new StreamableHTTPClientTransport(new URL(status.address), { requestInit: { headers } });
}

test('an AI assistant builds a Playground game, viewers’ gifts and likes control it, and all steps can be undone', async () => {
  launcherWithServices = await startLauncherWithServices({ isPackaged: true });
  const { page, services } = launcherWithServices;
  await signInAndOpenStore(launcherWithServices);
  await page.keyboard.press('Control+k');
  await page.keyboard.type('claude');
  await page.keyboard.press('Enter');
  // The search result leads to this button, which then has the focus.
  await page.locator('button:focus', { hasText: 'Connect Claude Desktop' }).waitFor();
  await page.getByRole('switch', { name: 'Let AI apps control Zanderloop' }).click();
  await page.getByText('On, listening at').waitFor();
  const callTool = await connectClient(createKeyTransport(await readPanelState(launcherWithServices)));
  const callSuccessfully = async (...call: Parameters<CallTool>) => {
    const { isError, text } = await callTool(...call);
    if (isError) throw new Error(text);
    return JSON.parse(text) as Record<string, never>;
  };

  // Refuse four requests: for the game's package and for its descriptor, first with the current access token
  // and then with the refreshed one.
  services.testControls.addFault({ on: 'GET /api/games/download-url', status: 401, times: 4 });
  const failedLaunch = await callTool('zanderloop_launch_game', { gameId: 'kite-loop' });
  expect(failedLaunch.text).toBe('Kite Loop failed to download: signed-url HTTP 401');

  // The Playground isn't installed yet, so this call installs it.
  await callSuccessfully('playground_open', { target: 'new', title: '<b>Stairs</b>' });
  const { browser, game } = await connectToGamePage(launcherWithServices, 'playground');
  expect(await game.getByRole('textbox', { name: 'Title' }).inputValue()).toBe('<b>Stairs</b>');
  await callSuccessfully('playground_add_objects', {
    objects: [
      {
        shape: 'platform',
        id: 'stairs',
        position: [0, 0, 4],
        behaviors: { repeat: { count: 12, offset: [0, 0.4, 2.6] } },
      },
      { shape: 'coin', position: [0, 0, 2], behaviors: { collectible: { points: 3 } } },
    ],
  });
  await callSuccessfully('playground_set_rules', {
    add: [
      { id: 'wipe', name: '__proto__', when: { type: 'gift', giftId: 5655 }, do: { type: 'reset' } },
      { id: 'likes', when: { type: 'likes', count: 100 }, do: { type: 'score', amount: 10 } },
    ],
  });
  expect((await callTool('playground_screenshot', { angle: 'overview', width: 320 })).kinds).toEqual([
    'image',
  ]);
  const refusedCall = await callTool('playground_add_objects', {
    objects: [{ shape: 'blob', position: [0, 0, 0] }],
  });
  expect(refusedCall).toMatchObject({ isError: true, text: expect.stringContaining('objects[0].shape') });

  await callSuccessfully('playground_test');
  await game.getByRole('button', { name: 'Back to the editor' }).waitFor();
  await game.locator('#username').fill('mia');
  await game.getByRole('button', { name: 'Connect' }).click();
  await game.locator('[data-status="connected"]').waitFor();
  await game.keyboard.press('Escape');
  await callSuccessfully('playground_test');
  const readScore = () => game.locator('.score b').textContent();
  const sendLikes = (count: number) => services.testControls.actInRoom({ do: 'like', count, from: 'rui.pt' });
  await game.locator('#stage').click();
  await game.keyboard.down('ArrowUp');
  await expect.poll(readScore).toBe('3');
  await game.keyboard.up('ArrowUp');
  sendLikes(100);
  await expect.poll(readScore).toBe('13');

  // With a binding, the launcher counts the likes instead of the game. The rule must still fire only once.
  const { docId } = await callSuccessfully('playground_get');
  const actionId = `pg.${String(docId)}.likes`;
  await callSuccessfully('studio_bind_action', { actionId, trigger: { type: 'likes', count: 50 } });
  await expect.poll(() => game.evaluate(() => window.received.at(-1)?.channel)).toBe('bindings:updated');
  sendLikes(50);
  await expect.poll(readScore).toBe('23');
  services.testControls.actInRoom({ do: 'gift', gift: 5655, from: 'wei.wei' });
  await expect.poll(readScore).toBe('0');
  expect(await game.evaluate(() => window.played.map(({ actionId: ruleId }) => ruleId))).toEqual([
    'likes',
    'likes',
    'wipe',
  ]);

  await callSuccessfully('playground_stop_test');
  expect(await callSuccessfully('playground_undo', { steps: 20 })).toMatchObject({
    undone: 2,
    objects: 0,
    rules: 0,
  });

  // If the game's process ends during a call, the assistant receives an error.
  await game.evaluate(() => (window.gameSession.save = () => new Promise(() => {})));
  const pendingSave = callTool('playground_save');
  await expect.poll(() => game.evaluate(() => window.received.at(-1)?.channel)).toBe('mcp:call');
  await page.evaluate(() => window.api?.stopGame());
  expect(await pendingSave).toMatchObject({
    isError: true,
    text: expect.stringContaining('Playground was closed'),
  });
  await browser.close();
  await page.getByText('Saved the game').waitFor();
});

test('access for AI assistants can be switched on and off; a new key locks out pasted addresses but not Claude Desktop', async () => {
  launcherWithServices = await startLauncherWithServices({ isPackaged: false });
  const { page, launcher } = launcherWithServices;
  await signInAndOpenStore(launcherWithServices);
  await launcher.app.evaluate(({ app, shell }) => {
    app.getApplicationNameForProtocol = () => 'Claude';
    shell.openPath = async () => '';
  });
  expect(await page.evaluate(() => window.api?.mcpInstallClaude())).toBe('opened');
  const setAccess = (isAllowed: boolean) =>
    page.evaluate((isEnabled) => window.api?.mcpSetEnabled(isEnabled), isAllowed);
  await setAccess(false);

  // Do what Claude Desktop does: unpack the bundle and start the command in its manifest.
  const userData = await launcher.app.evaluate(({ app }) => app.getPath('userData'));
  const bundle = await openGamePackage(join(userData, 'Zanderloop.mcpb'));
  const folder = join(launcher.folder, 'claude');
  mkdirSync(join(folder, 'server'), { recursive: true });
  for (const name of ['manifest.json', 'server/relay.mjs', 'server/tools.json']) {
    writeFileSync(join(folder, name), await bundle.read(name));
  }
  bundle.close();
  const { server } = JSON.parse(readFileSync(join(folder, 'manifest.json'), 'utf8')) as {
    server: { mcp_config: { args: string[] } };
  };
  const args = server.mcp_config.args.map((part) => part.replace('${__dirname}', folder));
  const callRelayTool = await connectClient(new StdioClientTransport({ command: process.execPath, args }));
  expect((await clients[0]?.listTools())?.tools.map(({ name }) => name)).toEqual([
    ...MCP_TOOLS_BY_NAME.keys(),
  ]);
  const hasAccess = async (callTool: CallTool) => !(await callTool('zanderloop_status')).isError;
  expect((await callRelayTool('zanderloop_status')).text).toContain('Let AI apps control Zanderloop');

  await setAccess(true);
  const callPastedClient = await connectClient(
    createKeyTransport(await readPanelState(launcherWithServices)),
  );
  expect([await hasAccess(callRelayTool), await hasAccess(callPastedClient)]).toEqual([true, true]);
  expect(await page.evaluate(() => window.api?.mcpRotateToken())).toBe(true);
  expect(await hasAccess(callRelayTool)).toBe(true);
  await expect(hasAccess(callPastedClient)).rejects.toThrow();
  await setAccess(false);
  expect(await hasAccess(callRelayTool)).toBe(false);
});

test('an AI assistant can connect with the same key after the launcher has restarted, and the key is only saved encrypted', async ({
  skip,
}) => {
  skip(RUNS_IN_REAL_ELECTRON, 'On Linux, Electron encrypts only if the system has a key store.');
  computers = await startServicesForTestComputers();
  const launcher = await computers.openLauncher('pc');
  expect(await launcher.page.evaluate(() => window.api?.mcpSetEnabled(true))).toBe(true);
  const { key } = await readPanelState(launcher);
  const userData = await launcher.app.evaluate(({ app }) => app.getPath('userData'));
  await launcher.close();
  const readableKeys = [key, Buffer.from(key).toString('base64')];
  const filesWithReadableKey = readdirSync(userData, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => join(parentPath, name))
    .filter((path) => readableKeys.some((readableKey) => readFileSync(path).includes(readableKey)));
  expect(filesWithReadableKey).toEqual([]);

  const restartedLauncher = await computers.openLauncher('pc');
  const isServerOn = async () => (await readPanelState(restartedLauncher)).status.at === 'on';
  await expect.poll(isServerOn).toBe(true);
  // Take the current address: another test's launcher may have used the port during the restart.
  const { status } = await readPanelState(restartedLauncher);
  const callTool = await connectClient(createKeyTransport({ status, key }));
  expect(await callTool('zanderloop_status')).toMatchObject({ isError: false });
});
