import type { GiftSteps } from '../gifts/gifts.ts';
import type { Handlers } from '../hub/handlers.ts';
import { systemClock } from '../clock.ts';
import type { Launcher } from '../launcher.ts';
import { createAdmissionGate } from './admissionGate.ts';
import type { LiveClient } from './liveClient.ts';
import { createLiveRouting } from './liveRouting.ts';
import { createLiveSession } from './liveSession.ts';

/** `liveClient` is the address of a module; without one, it is TikTok itself. */
const loadClient = (module: string): Promise<LiveClient> =>
  module ? import(/* @vite-ignore */ module) : import('./tiktokClient.ts');

/** The connection to the stream, from the game that asks for it to the game's end. */
export function createLiveHandlers(
  launcher: Pick<Launcher, 'services' | 'surfaces' | 'log' | 'game' | 'stream'>,
  { gifts }: { gifts: GiftSteps },
  load: typeof loadClient = loadClient,
): Pick<Handlers, 'tiktok:connect' | 'tiktok:disconnect'> {
  const { services, log, game, stream } = launcher;
  const gate = createAdmissionGate(systemClock);
  const routing = createLiveRouting({ ...launcher, gifts, gate });
  const liveSession = createLiveSession({
    loadClient: () => load(services.liveClient),
    routing,
    gate,
    stream,
    log,
    clock: systemClock,
  });

  game.watch((now, before) => {
    if (!before || before.gameId === now?.gameId) return;
    liveSession.end();
    // The game that showed it has gone, but Studio would go on saying that gifts arrive.
    if (!['disconnected', 'error'].includes(routing.statusWord())) {
      routing.setStudioStatus({ status: 'disconnected' });
    }
  });

  return {
    'tiktok:connect': (_sender, username) => void liveSession.connect(username),
    'tiktok:disconnect'() {
      liveSession.end();
      routing.publishStatus({ status: 'disconnected' });
    },
  };
}
