// Claude Desktop starts this file, often before Zanderloop runs, and speaks to it in lines of JSON. It hands tool calls
// on to the running launcher. Address and key are new each time the launcher starts: they lie in a file that only this
// user of the computer can read.
import { readFileSync } from 'node:fs';
import { createInterface } from 'node:readline';

const [doorFile = ''] = process.argv.slice(2);
const beside = (name) => JSON.parse(readFileSync(new URL(name, import.meta.url), 'utf8'));
const { version } = beside('../manifest.json');
const tools = beside('./tools.json');

const NOT_THERE =
  'Zanderloop is not running, or AI apps may not control it. Ask the streamer to start Zanderloop and to turn on ' +
  '“Let AI apps control Zanderloop” under “AI assistants” in its settings, then try again.';

const write = (message) => process.stdout.write(`${JSON.stringify({ jsonrpc: '2.0', ...message })}\n`);
const refusal = (text) => ({ isError: true, content: [{ type: 'text', text }] });

/** Calls that still wait, by their id: Claude may give one up. */
const waiting = new Map();

async function callTool(message) {
  const giveUp = new AbortController();
  waiting.set(message.id, giveUp);
  try {
    const { url, key } = JSON.parse(readFileSync(doorFile, 'utf8'));
    const answer = await fetch(url, {
      method: 'POST',
      headers: {
        authorization: `Bearer ${key}`,
        'content-type': 'application/json',
        accept: 'application/json, text/event-stream',
      },
      body: JSON.stringify(message),
      signal: giveUp.signal,
    });
    if (!answer.ok) return { result: refusal(NOT_THERE) };
    const { result, error } = await answer.json();
    return error ? { error } : { result };
  } catch {
    return { result: refusal(NOT_THERE) };
  } finally {
    waiting.delete(message.id);
  }
}

async function answerTo(message) {
  switch (message.method) {
    case 'initialize':
      return {
        result: {
          protocolVersion: message.params?.protocolVersion ?? '2025-06-18',
          capabilities: { tools: {} },
          serverInfo: { name: 'zanderloop', title: 'Zanderloop', version },
        },
      };
    case 'ping':
      return { result: {} };
    case 'tools/list':
      return { result: { tools } };
    case 'tools/call':
      return callTool(message);
    default:
      return { error: { code: -32601, message: 'Method not found' } };
  }
}

createInterface({ input: process.stdin }).on('line', async (line) => {
  let message;
  try {
    message = JSON.parse(line);
  } catch {
    return;
  }
  if (message.method === 'notifications/cancelled') waiting.get(message.params?.requestId)?.abort();
  if (message.method === undefined || message.id === undefined) return;
  write({ id: message.id, ...(await answerTo(message)) });
});
