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
import { signInAndOpenStore, installGame, launchGame, startJourney } from '../tests/startJourney.ts';
import '../tests/setup.ts';

const CALLS = 200;
const GIFTS = 200;
const GIFT_EVERY_MS = 25;
const OBJECTS = 200;
const EDIT_EVERY_MS = 100;

const bare = createServer(async (request, response) => {
  const server = new Server({ name: 'bare', version: '1' }, { capabilities: { tools: {} } });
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
const rank = (times: number[], share: number) =>
  times.toSorted((a, b) => a - b)[Math.floor(times.length * share)] ?? 0;

const journey = await startJourney({
  isPackaged: false,
  env: { ZANDERLOOP_LIVE_CLIENT: pathToFileURL(resolve('tests/live/scriptedRoom.mjs')).href },
});
try {
  // The protocol's library lies in a file of its own, which nothing else reads.
  const files = readdirSync('out/main', { recursive: true, encoding: 'utf8' }).filter((name) =>
    name.endsWith('.js'),
  );
  const text = (name: string) => readFileSync(`out/main/${name}`, 'utf8');
  const libraries = files.filter((name) => text(name).includes('ListToolsRequestSchema'));
  const readers = files.filter((name) =>
    libraries.some((library) =>
      new RegExp(`^(import|export)[^;]*${library.split('/').at(-1)}`, 'm').test(text(name)),
    ),
  );
  const isApart = libraries.length > 0 && readers.every((name) => libraries.includes(name));
  console.log(
    `assistants: with the switch off, the protocol's library ${isApart ? 'is not read' : 'IS READ'}`,
  );

  const { page, launcher } = journey;
  await signInAndOpenStore(journey);
  await page.evaluate(() => window.api?.mcpSetEnabled(true));
  const panel = await page.evaluate(() => window.api?.mcpGetState());
  if (panel?.status.at !== 'on') throw new Error('The door did not open.');
  const ask = await connect(panel.status.address, panel.key);
  const askBare = await connect(`http://127.0.0.1:${(bare.address() as AddressInfo).port}/mcp`);
  const times = { own: [] as number[], bare: [] as number[] };
  for (let call = 0; call < CALLS; call++) {
    for (const [kind, run] of [
      ['own', ask],
      ['bare', askBare],
    ] as const) {
      const began = performance.now();
      await run('zanderloop_status');
      times[kind].push(performance.now() - began);
    }
  }
  const [own, plain] = [rank(times.own, 0.5), rank(times.bare, 0.5)];
  console.log(
    `assistants: a status call takes ${own.toFixed(1)} ms, a bare server's ${plain.toFixed(1)} ms: ${(own / plain).toFixed(2)} times`,
  );

  await installGame(journey, 'playground');
  const opened = launcher.app.waitForEvent('window');
  await launchGame(journey, 'playground');
  const game: Page = await opened;
  await game.getByRole('button', { name: 'New game' }).click();
  await page.evaluate(() => window.desktop?.ipc.send('tiktok:connect', 'mia'));
  await game.locator('[data-status="connected"]').waitFor();
  await ask('playground_add_objects', {
    objects: Array.from({ length: OBJECTS }, (_, n) => ({
      shape: 'block',
      id: `b${n}`,
      position: [(n % 20) * 3, 0, Math.floor(n / 20) * 3],
    })),
  });
  // Without a graphics card, the picture alone would take longer than all the rest.
  await game.evaluate(() => document.getElementById('stage')?.setAttribute('style', 'display: none'));
  /** How late gifts reach the game, in ms. */
  const listen = async () => {
    await game.evaluate(() => {
      const late: number[] = [];
      Object.assign(window, { late });
      window.received.push = (...all) => {
        for (const { channel, payload } of all) {
          if (channel === 'tiktok:gift')
            late.push(Date.now() - Number((payload as { msgId: string }).msgId.split('-')[0]));
        }
        return 0;
      };
    });
    await launcher.app.evaluate(
      async (_electron, [gifts, each]) => {
        const { happen } = globalThis as unknown as { happen(event: string, record: object): void };
        for (let n = 0; n < gifts; n++) {
          happen('gift', {
            common: { msgId: `${Date.now()}-${n}-${Math.random()}` },
            giftId: '5655',
            repeatCount: 1,
            gift: { name: 'Rose', type: 0, diamondCount: 1 },
            user: { displayId: 'kim' },
          });
          await new Promise((next) => setTimeout(next, each));
        }
      },
      [GIFTS, GIFT_EVERY_MS] as const,
    );
    return game.evaluate(() => (window as unknown as { late: number[] }).late);
  };
  const quiet = await listen();
  let isOver = false;
  const edit = async () => {
    for (let turn = 0; !isOver; turn++) {
      const next = new Promise((done) => setTimeout(done, EDIT_EVERY_MS));
      const updates = Array.from({ length: OBJECTS }, (_, n) => ({
        id: `b${n}`,
        rotation: (turn * 10 + n) % 360,
      }));
      await ask('playground_update_objects', { updates });
      await next;
    }
  };
  const editing = edit();
  const busy = await listen();
  isOver = true;
  await editing;
  const [calm, built] = [rank(quiet, 0.99), rank(busy, 0.99)];
  console.log(
    `assistants: while ${OBJECTS} objects change ten times a second, gifts reach the game after ${built} ms, else after ${calm} ms (99th percentile of ${busy.length} and ${quiet.length})`,
  );
  if (!isApart || own / plain > 1.5 || built - calm > 20) process.exitCode = 1;
} finally {
  bare.close();
  bare.closeAllConnections();
  await journey.close();
}
