import { type Fields, fieldsOf, isRecord } from '../../shared/fields.ts';
import { within, type Clock } from '../clock.ts';
import { askSite, type Site } from './siteRequest.ts';

const FRESH_MS = 90_000;
const ANSWER_MS = 4_000;

/**
 * What the web service has switched on for launchers. While it says nothing, its last word holds: a moment's silence
 * must not take anything off a running stream. No flags before the first answer.
 */
export function createLauncherFlags(site: Site, clock: Clock): () => Promise<Fields> {
  let flags: Fields = {};
  let askedAt = -Infinity;
  let asking: Promise<unknown> = Promise.resolve();
  const ask = async () => {
    const request = { token: null, timeoutMs: ANSWER_MS, maxLength: 1_000_000 };
    const answer = await askSite('/api/launcher/status', request, site);
    const { flags: told } = fieldsOf(fieldsOf(answer?.json).config);
    if (isRecord(told)) flags = told;
  };
  return async () => {
    if (clock.now() - askedAt >= FRESH_MS) {
      askedAt = clock.now();
      asking = ask().catch(() => {});
    }
    await within(ANSWER_MS, asking, null, clock);
    return flags;
  };
}
