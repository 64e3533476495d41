import { fieldsOf } from '../../shared/fields.ts';
import { askSite, type Site } from '../account/siteRequest.ts';

const FRESH_MS = 90_000;
const REQUEST = { token: null, timeoutMs: 4_000, maxLength: 1_000_000 };

/** Whether the relay may take over: unless the web service says no, also when it says nothing. */
export function createServerFallback(site: Site, now: () => number): () => Promise<boolean> {
  let last: { on: boolean; at: number } | null = null;
  return async () => {
    if (last && now() - last.at < FRESH_MS) return last.on;
    const answer = await askSite('/api/launcher/status', REQUEST, site);
    const { config } = fieldsOf(answer?.json);
    last = { on: fieldsOf(fieldsOf(config).flags).tiktokServerFallback !== false, at: now() };
    return last.on;
  };
}
