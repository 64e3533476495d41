import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Client } from '@modelcontextprotocol/sdk/client/index.js';
import { StdioClientTransport } from '@modelcontextprotocol/sdk/client/stdio.js';
import { StreamableHTTPClientTransport } from '@modelcontextprotocol/sdk/client/streamableHttp.js';
import type { CallToolResult } from '@modelcontextprotocol/sdk/types.js';
import { afterEach, expect, test } from 'vitest';
import type { McpPanelState } from '../../src/shared/records/playground.ts';
import { openGamePackage } from '../../src/main/games/process/gamePackage.ts';
import { connectToGamePage, signInAndOpenStore, startJourney, type Journey } from '../startJourney.ts';

let journey: Journey | undefined;
const clients: Client[] = [];
afterEach(async () => {
  for (const client of clients.splice(0)) await client.close().catch(() => {});
  await journey?.close();
  journey = undefined;
});

type Ask = (tool: string, args?: object) => Promise<{ isError: boolean; text: string; kinds: string[] }>;

async function connect(transport: StdioClientTransport | StreamableHTTPClientTransport): Promise<Ask> {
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
const panelOf = ({ page }: Journey) =>
  page.evaluate(() => window.api?.mcpGetState()) as Promise<McpPanelState>;

function openByKey({ status, key }: McpPanelState) {
  if (status.at !== 'on') throw new Error(`The door is ${status.at}.`);
  const headers = { Authorization: `Bearer ${key}` };
  return new StreamableHTTPClientTransport(new URL(status.address), { requestInit: { headers } });
}

test('an assistant builds a game before the streamer’s eyes, viewers play in it, and undo leads back to a blank one', async () => {
  journey = await startJourney({ isPackaged: true });
  const { page, services } = journey;
  await signInAndOpenStore(journey);
  await page.keyboard.press('Control+k');
  await page.keyboard.type('claude');
  await page.keyboard.press('Enter');
  // The keyboard goes on in the part of the page that it was led to.
  await page.locator('button:focus', { hasText: 'Connect Claude Desktop' }).waitFor();
  await page.getByRole('switch', { name: 'Let AI apps control Zanderloop' }).click();
  await page.getByText('On, listening at').waitFor();
  const ask = await connect(openByKey(await panelOf(journey)));
  const did = async (...call: Parameters<Ask>) => {
    const { isError, text } = await ask(...call);
    if (isError) throw new Error(text);
    return JSON.parse(text) as Record<string, never>;
  };

  // The first token and the renewed one, each for the game and for its description.
  services.control.addFault({ on: 'GET /api/games/download-url', status: 401, times: 4 });
  const unloaded = await ask('zanderloop_launch_game', { gameId: 'kite-loop' });
  expect(unloaded.text).toBe('Kite Loop failed to download: signed-url HTTP 401');

  // It isn't installed yet.
  await did('playground_open', { target: 'new', title: '<b>Stairs</b>' });
  const { browser, game } = await connectToGamePage(journey, 'playground');
  expect(await game.getByRole('textbox', { name: 'Title' }).inputValue()).toBe('<b>Stairs</b>');
  await did('playground_add_objects', {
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
  await did('playground_set_rules', {
    add: [
      { id: 'wipe', name: '__proto__', when: { type: 'gift', giftId: 5655 }, do: { type: 'reset' } },
      { id: 'likes', when: { type: 'likes', count: 100 }, do: { type: 'score', amount: 10 } },
    ],
  });
  expect((await ask('playground_screenshot', { angle: 'overview', width: 320 })).kinds).toEqual(['image']);
  const refused = await ask('playground_add_objects', { objects: [{ shape: 'blob', position: [0, 0, 0] }] });
  expect(refused).toMatchObject({ isError: true, text: expect.stringContaining('objects[0].shape') });

  await did('playground_test');
  await game.getByRole('button', { name: 'Back to the editor' }).waitFor();
  await game.locator('#username').fill('mia');
  await game.getByRole('button', { name: 'Connect' }).click();
  await game.locator('[data-status="connected"]').waitFor();
  await game.keyboard.press('Escape');
  await did('playground_test');
  const score = () => game.locator('.score b').textContent();
  const like = (count: number) => services.control.actInRoom({ do: 'like', count, from: 'rui.pt' });
  await game.locator('#stage').click();
  await game.keyboard.down('ArrowUp');
  await expect.poll(score).toBe('3');
  await game.keyboard.up('ArrowUp');
  like(100);
  await expect.poll(score).toBe('13');

  // Rebound, the rule is counted by the launcher, and still fires once each time.
  const { docId } = await did('playground_get');
  const actionId = `pg.${String(docId)}.likes`;
  await did('studio_bind_action', { actionId, trigger: { type: 'likes', count: 50 } });
  await expect.poll(() => game.evaluate(() => window.received.at(-1)?.channel)).toBe('bindings:updated');
  like(50);
  await expect.poll(score).toBe('23');
  services.control.actInRoom({ do: 'gift', gift: 5655, from: 'wei.wei' });
  await expect.poll(score).toBe('0');
  expect(await game.evaluate(() => window.played.map(({ actionId: ruleId }) => ruleId))).toEqual([
    'likes',
    'likes',
    'wipe',
  ]);

  await did('playground_stop_test');
  expect(await did('playground_undo', { steps: 20 })).toMatchObject({ undone: 2, objects: 0, rules: 0 });

  // Its process dies in the middle of a call: the assistant hears it then.
  await game.evaluate(() => (window.workshop.save = () => new Promise(() => {})));
  const saving = ask('playground_save');
  await expect.poll(() => game.evaluate(() => window.received.at(-1)?.channel)).toBe('mcp:call');
  await page.evaluate(() => window.api?.stopGame());
  expect(await saving).toMatchObject({
    isError: true,
    text: expect.stringContaining('Playground was closed'),
  });
  await browser.close();
  await page.getByText('Saved the game').waitFor();
});

test('Claude Desktop’s relay waits for the switch and survives a new key; what was pasted does not', async () => {
  journey = await startJourney({ isPackaged: false });
  const { page, launcher } = journey;
  await signInAndOpenStore(journey);
  await launcher.app.evaluate(({ app, shell }) => {
    app.getApplicationNameForProtocol = () => 'Claude';
    shell.openPath = async () => '';
  });
  expect(await page.evaluate(() => window.api?.mcpInstallClaude())).toBe('opened');
  const letIn = (on: boolean) => page.evaluate((is) => window.api?.mcpSetEnabled(is), on);
  await letIn(false);

  // As Claude Desktop does: it unpacks the bundle and starts what its manifest names.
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
  const ask = await connect(new StdioClientTransport({ command: process.execPath, args }));
  expect((await clients[0]?.listTools())?.tools).toHaveLength(25);
  const isIn = async (by: Ask) => !(await by('zanderloop_status')).isError;
  expect((await ask('zanderloop_status')).text).toContain('Let AI apps control Zanderloop');

  await letIn(true);
  const pasted = await connect(openByKey(await panelOf(journey)));
  expect([await isIn(ask), await isIn(pasted)]).toEqual([true, true]);
  expect(await page.evaluate(() => window.api?.mcpRotateToken())).toBe(true);
  expect(await isIn(ask)).toBe(true);
  await expect(isIn(pasted)).rejects.toThrow();
  await letIn(false);
  expect(await isIn(ask)).toBe(false);
});
