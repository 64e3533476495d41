import type { GameRelays } from '../../shared/channels.ts';
import { systemClock } from '../clock.ts';
import type { Games } from '../games/games.ts';
import type { Handlers } from '../hub/handlers.ts';
import type { Launcher } from '../launcher.ts';
import { createAdmissionGate } from './admissionGate.ts';
import { createGameRelays } from './gameRelays.ts';
import type { LiveClient } from './liveClient.ts';
import { createLiveRouting } from './liveRouting.ts';
import { createLiveSession } from './liveSession.ts';

export interface Live {
  handlers: Pick<Handlers, 'tiktok:connect' | 'tiktok:disconnect' | keyof GameRelays>;
  endLiveSession(): void;
}

/** The setting holds a module's address; without one, it is TikTok itself. */
const loadClient = (module: string): Promise<LiveClient> =>
  module ? import(/* @vite-ignore */ module) : import('./tiktokClient.ts');

export function createLive({ settings, surfaces, log }: Launcher, games: Games): Live {
  const gate = createAdmissionGate(systemClock);
  const routing = createLiveRouting({ gate, games, surfaces, log });
  const session = createLiveSession({
    loadClient: () => loadClient(settings.liveClient),
    routing,
    gate,
    log,
    clock: systemClock,
  });
  return {
    handlers: {
      ...createGameRelays(surfaces, games, systemClock.now),
      'tiktok:connect': (_sender, username) => void session.connect(username),
      'tiktok:disconnect'() {
        session.end();
        routing.publishStatus({ status: 'disconnected' });
      },
    },
    endLiveSession() {
      session.end();
      // The game that showed it has gone, but Studio would go on saying that gifts arrive.
      if (!['disconnected', 'error'].includes(routing.statusWord())) {
        routing.setStudioStatus({ status: 'disconnected' });
      }
    },
  };
}
