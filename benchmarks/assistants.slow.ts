// Measures the MCP server, through which AI assistants build games in Playground: its response time, and
// whether gifts are delayed while an assistant changes many objects. The baseline is an empty MCP server.
import { createServer } from 'node:http';
import { readdirSync, readFileSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { Client } from '@modelcontextprotocol/sdk/client/index.js';
import { StreamableHTTPClientTransport } from '@modelcontextprotocol/sdk/client/streamableHttp.js';
import { Server } from '@modelcontextprotocol/sdk/server/index.js';
import { StreamableHTTPServerTransport } from '@modelcontextprotocol/sdk/server/streamableHttp.js';
import { CallToolRequestSchema } from '@modelcontextprotocol/sdk/types.js';
import type { Page } from 'playwright-core';
import {
  signInAndOpenStore,
  installGame,
  launchGame,
  startLauncherWithServices,
} from '../tests/startLauncherWithServices.ts';
import '../tests/setup.ts';
import { reportResult } from './measure/reportResult.ts';

const CALLS = 200;
const GIFTS = 200;
const GIFT_EVERY_MS = 25;
const OBJECTS = 200;
const EDIT_EVERY_MS = 100;

const baselineServer = createServer(async (request, response) => {
  const server = new Server({ name: 'baseline', version: '1' }, { capabilities: { tools: {} } });
  server.setRequestHandler(CallToolRequestSchema, () => ({ content: [{ type: 'text', text: '{}' }] }));
  const transport = new StreamableHTTPServerTransport({
    sessionIdGenerator: undefined,
    enableJsonResponse: true,
  });
  await server.connect(transport);
  await transport.handleRequest(request, response);
}).listen(0, '127.0.0.1');

async function connect(url: string, key = '') {
  const client = new Client({ name: 'bench', version: '1' });
  await client.connect(
    new StreamableHTTPClientTransport(new URL(url), {
      requestInit: { headers: { Authorization: `Bearer ${key}` } },
    }),
  );
  return (name: string, args = {}) => client.callTool({ name, arguments: args });
}
const getPercentile = (times: number[], share: number) =>
  times.toSorted((a, b) => a - b)[Math.floor(times.length * share)] ?? 0;

const launcherWithServices = await startLauncherWithServices({
  isPackaged: false,
  env: { ZANDERLOOP_LIVE_CLIENT: pathToFileURL(resolve('tests/live/scriptedRoom.mjs')).href },
});
try {
  // The MCP library must be in a file of its own that is only loaded with `import()`. Launchers with the
  // server switched off then never load it.
  const files = readdirSync('out/main', { recursive: true, encoding: 'utf8' }).filter((name) =>
    name.endsWith('.js'),
  );
  const readFile = (name: string) => readFileSync(`out/main/${name}`, 'utf8');
  const libraryFiles = files.filter((name) => readFile(name).includes('ListToolsRequestSchema'));
  const importingFiles = files.filter((name) =>
    libraryFiles.some((library) =>
      new RegExp(`^(import|export)[^;]*${library.split('/').at(-1)}`, 'm').test(readFile(name)),
    ),
  );
  if (libraryFiles.length === 0) throw new Error('No built file contains the MCP library');
  reportResult('assistants: with the MCP server switched off, its library is loaded by', {
    value: importingFiles.filter((name) => !libraryFiles.includes(name)).length,
    limit: 0,
    unit: 'files',
  });

  const { page, launcher } = launcherWithServices;
  await signInAndOpenStore(launcherWithServices);
  await page.evaluate(() => window.api?.mcpSetEnabled(true));
  const mcpState = await page.evaluate(() => window.api?.mcpGetState());
  if (mcpState?.status.at !== 'on') throw new Error('The MCP server has not started');
  const callTool = await connect(mcpState.status.address, mcpState.key);
  const callBaselineServer = await connect(
    `http://127.0.0.1:${(baselineServer.address() as AddressInfo).port}/mcp`,
  );
  const times = { mcpServer: [] as number[], baseline: [] as number[] };
  for (let call = 0; call < CALLS; call++) {
    for (const [kind, callServer] of [
      ['mcpServer', callTool],
      ['baseline', callBaselineServer],
    ] as const) {
      const startedAt = performance.now();
      await callServer('zanderloop_status');
      times[kind].push(performance.now() - startedAt);
    }
  }
  const [measuredMs, baselineMs] = [getPercentile(times.mcpServer, 0.5), getPercentile(times.baseline, 0.5)];
  reportResult('assistants: a status request takes', {
    value: measuredMs,
    limit: 1.5 * baselineMs,
    baseline: { 'an empty MCP server': baselineMs },
  });

  await installGame(launcherWithServices, 'playground');
  const openedWindow = launcher.app.waitForEvent('window');
  await launchGame(launcherWithServices, 'playground');
  const game: Page = await openedWindow;
  await game.getByRole('button', { name: 'New game' }).click();
  await page.evaluate(() => window.desktop?.ipc.send('tiktok:connect', 'mia'));
  await game.locator('[data-status="connected"]').waitFor();
  await callTool('playground_add_objects', {
    objects: Array.from({ length: OBJECTS }, (_, n) => ({
      shape: 'block',
      id: `b${n}`,
      position: [(n % 20) * 3, 0, Math.floor(n / 20) * 3],
    })),
  });
  // Don't draw the game: without a graphics card, this would take longer than everything else.
  await game.evaluate(() => document.getElementById('stage')?.setAttribute('style', 'display: none'));
  /** Sends gifts and returns how long each needs to reach the game, in ms. */
  const measureGiftDelays = async () => {
    await game.evaluate(() => {
      const delays: number[] = [];
      Object.assign(window, { delays });
      window.received.push = (...all) => {
        for (const { channel, payload } of all) {
          if (channel === 'tiktok:gift')
            delays.push(Date.now() - Number((payload as { msgId: string }).msgId.split('-')[0]));
        }
        return 0;
      };
    });
    await launcher.app.evaluate(
      async (_electron, [gifts, intervalMs]) => {
        const { emitRoomEvent } = globalThis as unknown as {
          emitRoomEvent(event: string, record: object): void;
        };
        for (let n = 0; n < gifts; n++) {
          emitRoomEvent('gift', {
            common: { msgId: `${Date.now()}-${n}-${Math.random()}` },
            giftId: '5655',
            repeatCount: 1,
            gift: { name: 'Rose', type: 0, diamondCount: 1 },
            user: { displayId: 'kim' },
          });
          await new Promise((done) => setTimeout(done, intervalMs));
        }
      },
      [GIFTS, GIFT_EVERY_MS] as const,
    );
    return game.evaluate(() => (window as unknown as { delays: number[] }).delays);
  };
  const idleDelays = await measureGiftDelays();
  let isFinished = false;
  const changeObjects = async () => {
    for (let turn = 0; !isFinished; turn++) {
      const nextEdit = new Promise((done) => setTimeout(done, EDIT_EVERY_MS));
      const updates = Array.from({ length: OBJECTS }, (_, n) => ({
        id: `b${n}`,
        rotation: (turn * 10 + n) % 360,
      }));
      await callTool('playground_update_objects', { updates });
      await nextEdit;
    }
  };
  const pendingEdits = changeObjects();
  const editingDelays = await measureGiftDelays();
  isFinished = true;
  await pendingEdits;
  const [idleMs, editingMs] = [getPercentile(idleDelays, 0.99), getPercentile(editingDelays, 0.99)];
  reportResult(
    `assistants: while ${OBJECTS} objects change ten times a second, 99 % of the gifts reach the game within`,
    { value: editingMs, limit: idleMs + 20, baseline: { 'without changes': idleMs } },
  );
} finally {
  baselineServer.close();
  baselineServer.closeAllConnections();
  await launcherWithServices.close();
}
