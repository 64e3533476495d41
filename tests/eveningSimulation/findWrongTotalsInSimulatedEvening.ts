import { type Random, createSeededRandom } from '../../local/room/random.ts';
import { readGift } from '../../src/main/live/liveRecords.ts';
import { createTestClock, type TestClock } from '../../src/main/testClock.ts';
import {
  type SimulatedLauncher,
  startSimulatedLauncher,
  type SimulatedNetwork,
} from './simulatedLauncher.ts';
import { createSimulatedTikTokRoom } from './simulatedTikTokRoom.ts';
import { createSimulatedGiftService, type ServiceState } from './simulatedGiftService.ts';
import { createMemoryDisk } from '../memoryDisk.ts';

const EVENING_MS = 480_000;
const GAMES = ['cube-meld', 'kite-loop', 'pixie-climb', null];
export type EveningKind = 'any' | TwoLaunchersInOneRoom | 'deadly';
type TwoLaunchersInOneRoom = 'shared';
/** Which incidents can happen on an evening of this kind. Null: all of them. */
const INCIDENTS_BY_KIND: Record<EveningKind, string[] | null> = {
  any: null,
  // Two launchers stay in the same room, with the same game and the same account. So leave out the incidents
  // that change one of these.
  shared: ['the connection drops', 'the launcher is killed', 'the launcher quits'],
  // The launcher may not have saved the streak's gifts yet when it is killed.
  deadly: ['the launcher is killed after a streak'],
};

interface EveningWithWrongTotals {
  seed: number;
  wrongTotals: string[];
  incidents: string[];
}

/** How old unsaved gifts can be, in ms: the launcher saves every five seconds. */
const MAX_UNSAVED_AGE_MS = 6_000;

/**
 * Simulates an evening with random incidents: connections drop, launchers are killed, services fail. The
 * launcher's code is real; the room, the web service and the disk are simulated. The same `seed` produces the
 * same evening. Returns the totals that are wrong in the accounts on the next day, with the incidents that
 * led to them, or null if every gift is counted once.
 */
export async function findWrongTotalsInSimulatedEvening(
  seed: number,
  kind: EveningKind = 'any',
): Promise<EveningWithWrongTotals | null> {
  const hasTwoLaunchers = kind === 'shared';
  const random = createSeededRandom(seed);
  const clock = createTestClock();
  const simulation = {
    giftService: createSimulatedGiftService(clock),
    disk: createMemoryDisk(),
    runningPids: new Set<number>(),
    clock,
  };
  const incidents: string[] = [];
  const logIncident = (incident: string) =>
    incidents.push(`${Math.round(clock.now() / 1000)} s: ${incident}`);
  /** Diamonds that killed launchers may have lost. */
  let maxLostDiamonds = 0;
  let launcherCount = 0;

  const createRoom = (username: string) =>
    createSimulatedTikTokRoom(username, EVENING_MS, random, clock, hasTwoLaunchers);
  /** Adds a launcher to the simulation. It starts by itself, and again some time after each end. */
  const addLauncher = (username: string, room = createRoom(username)) => {
    const network: SimulatedNetwork = {
      isTikTokReachable: true,
      isRelayReachable: true,
      disconnectHandlers: new Set(),
    };
    let userId = 'mia';
    let launcher: SimulatedLauncher | null = null;
    let nextStreamStartedAt = -Infinity;
    const setRandomGame = () => launcher?.setGame(hasTwoLaunchers ? 'cube-meld' : random.pick(GAMES));
    const startLauncher = () => {
      launcher = startSimulatedLauncher(++launcherCount, { ...simulation, room, network });
      launcher.signIn(userId);
      setRandomGame();
      // Connect two launchers in the same room at once, without a random delay. Known limitation: if both
      // were replaced by others within the same second, a streak could count twice.
      if (hasTwoLaunchers) return launcher.connect();
      // Start at a random time: otherwise the timers of all launchers would run at the same moments, which
      // never happens in reality.
      clock.after(random.integer(1, 999), () => launcher?.connect());
    };
    const restartLater = () => {
      launcher = null;
      network.disconnectHandlers.clear();
      clock.after(random.pick([100, 3_000, 20_000, 60_000]), startLauncher);
    };
    /** The possible incidents, by the text that appears in the result. */
    const incidentActions: Record<string, () => void> = {
      'another game, or none': setRandomGame,
      'the connection drops'() {
        for (const drop of network.disconnectHandlers) drop();
      },
      'TikTok is closed for a while'() {
        if (clock.now() - nextStreamStartedAt < 10_000) return;
        network.isTikTokReachable = false;
        for (const drop of network.disconnectHandlers) drop();
        clock.after(random.integer(5_000, 120_000), () => (network.isTikTokReachable = true));
      },
      'the relay is down for a while'() {
        network.isRelayReachable = false;
        clock.after(random.integer(1_000, 60_000), () => (network.isRelayReachable = true));
      },
      'the streamer goes live again'() {
        room.startNextStream();
        // Let the direct connection see the new stream first: the relay can't distinguish it from the
        // previous one.
        nextStreamStartedAt = clock.now();
        network.isTikTokReachable = true;
        for (const drop of network.disconnectHandlers) drop();
        clock.after(5_000, () => launcher?.connect());
      },
      'another account'() {
        userId = userId === 'mia' ? 'leo' : 'mia';
        launcher?.signIn(userId);
      },
      'nobody is signed in for a while'() {
        launcher?.signIn(null);
        clock.after(random.integer(1_000, 60_000), () => launcher?.signIn(userId));
      },
      'the launcher is killed'() {
        maxLostDiamonds += launcher?.sumReceivedDiamondsSince(clock.now() - MAX_UNSAVED_AGE_MS) ?? 0;
        launcher?.kill();
        restartLater();
      },
      'the launcher is killed after a streak'() {
        const unsubscribe = room.onGift((record) => {
          if (!readGift(record).repeatEnd) return;
          unsubscribe();
          clock.after(
            random.integer(0, 1_000),
            () => launcher && incidentActions['the launcher is killed']?.(),
          );
        });
      },
      'the launcher quits'() {
        launcher?.quit();
        restartLater();
      },
    };
    clock.after(random.integer(0, 20_000), startLauncher);
    return {
      causeIncident(incident: string) {
        if (!launcher) return;
        logIncident(`${username}: ${incident}`);
        incidentActions[incident]?.();
      },
      possibleIncidents: INCIDENTS_BY_KIND[kind] ?? Object.keys(incidentActions),
      room,
      quit: () => launcher?.quit(),
    };
  };

  const firstLauncher = addLauncher('mia');
  const simulatedLaunchers = [firstLauncher];
  if (hasTwoLaunchers) simulatedLaunchers.push(addLauncher('mia', firstLauncher.room));
  else if (random.next() < 0.5) simulatedLaunchers.push(addLauncher('kim'));
  for (let count = kind === 'deadly' ? 10 : random.integer(0, 8); count > 0; count--) {
    const simulatedLauncher = random.pick(simulatedLaunchers);
    const incident = random.pick(simulatedLauncher.possibleIncidents);
    clock.after(random.integer(10_000, EVENING_MS), () => simulatedLauncher.causeIncident(incident));
  }
  for (let count = random.integer(0, 2); count > 0; count--) {
    const state = random.pick<ServiceState>(['slow', 'mute', 'down', 'deploying', 'busy']);
    clock.after(random.integer(0, EVENING_MS), () => {
      logIncident(`the service is ${state}`);
      simulation.giftService.setServiceState(state);
      clock.after(random.integer(5_000, 200_000), () => simulation.giftService.setServiceState('up'));
    });
  }
  await clock.advanceAsync(EVENING_MS + 260_000);
  for (const simulatedLauncher of simulatedLaunchers) simulatedLauncher.quit();
  await sendRemainingGifts(simulation, clock, random, () => ++launcherCount);
  const wrongTotals = simulation.giftService.listWrongTotals(maxLostDiamonds);
  return wrongTotals.length > 0 ? { seed, wrongTotals, incidents } : null;
}

/** On the next day, sign in once to each account, so that the launcher sends the remaining gifts. */
async function sendRemainingGifts(
  simulation: Omit<Parameters<typeof startSimulatedLauncher>[1], 'room' | 'network'>,
  clock: TestClock,
  random: Random,
  createProcessId: () => number,
): Promise<void> {
  const room = createSimulatedTikTokRoom('nobody', 0, random, clock);
  for (const userId of ['mia', 'leo']) {
    const network = {
      isTikTokReachable: true,
      isRelayReachable: true,
      disconnectHandlers: new Set<() => void>(),
    };
    const launcher = startSimulatedLauncher(createProcessId(), { ...simulation, room, network });
    launcher.signIn(userId);
    await clock.advanceAsync(30_000);
    launcher.quit();
  }
}
