import { expect, test } from 'vitest';
import type { SettingRow, SettingUpload } from '../../../../shared/records/launcher.ts';
import { createAccountCopy } from '../../../../main/stores/accountCopy.ts';
import type { Disk } from '../../../../main/stores/disk.ts';
import { createGameSettings } from '../../../../main/stores/gameSettings.ts';
import { openStores } from '../../../../main/stores/stores.ts';
import { createTestClock, type TestClock } from '../../../../main/testClock.ts';
import { type AccountMeetings, createAccountMeetings } from './accountMeetings.ts';

const page = { page: null, isGone: () => true, reply() {} };
const STREAMERS = ['mia', 'leo'] as const;
type Streamer = (typeof STREAMERS)[number];
const ENTRIES = ['kite-loop rose', 'kite-loop star', 'cube-meld rose', 'kite-loop'] as const;
type Entry = (typeof ENTRIES)[number];

/** The same runs at every start. */
function createRandom(seed: number) {
  let state = seed * 7919 + 1;
  return (below: number) => {
    state = (state * 48271) % 2147483647;
    return state % below;
  };
}
type Random = ReturnType<typeof createRandom>;

/** The accounts' table, and the way there: slow, broken, or with an old answer. */
function createService(random: Random, clock: TestClock) {
  const tables = new Map<Streamer, Map<string, SettingRow>>(STREAMERS.map((name) => [name, new Map()]));
  const past = new Map<Streamer, SettingRow[][]>(STREAMERS.map((name) => [name, [[]]]));
  const service = { isWell: false };
  const trouble = (share: number) => !service.isWell && random(share) === 0;
  const travel = () =>
    new Promise<void>((done) => {
      if (service.isWell) done();
      else clock.after(random(3) === 0 ? random(9000) : 0, done);
    });
  return {
    service,
    rowsOf: (name: Streamer) => [...tables.get(name)!.values()],
    tableOf: (name: Streamer) => ({
      async read() {
        await travel();
        if (trouble(5)) return null;
        const all = past.get(name)!;
        const rows = trouble(4) ? all[random(all.length)]! : all.at(-1)!;
        await travel();
        return rows;
      },
      async write({ key, value, updated_at, over }: SettingUpload) {
        const arrive = () => {
          const table = tables.get(name)!;
          if ((table.get(key)?.updated_at ?? null) !== over) return 'outdated' as const;
          table.set(key, { key, value: structuredClone(value), updated_at });
          past.get(name)!.push([...table.values()]);
          return 'taken' as const;
        };
        await travel();
        // Given up, and yet it may arrive.
        if (trouble(5)) {
          if (random(2)) clock.after(random(20_000), arrive);
          return 'unanswered' as const;
        }
        const outcome = arrive();
        await travel();
        return trouble(5) ? ('unanswered' as const) : outcome;
      },
    }),
  };
}

function createDisk(): Disk & { files: Map<string, { text: string; mark: string }> } {
  const files = new Map<string, { text: string; mark: string }>();
  let writes = 0;
  const write = (path: string, pieces: readonly Buffer[]) =>
    void files.set(path, { text: Buffer.concat(pieces).toString(), mark: String(++writes) });
  return {
    files,
    look(path) {
      const file = files.get(path);
      return file ? { mark: file.mark, changedAt: 0 } : null;
    },
    read: (path) => files.get(path)?.text ?? '',
    write: async (path, pieces) => write(path, pieces),
    writeNow: write,
    rename(from, to) {
      const file = files.get(from);
      if (!file) throw new Error('No such file');
      files.delete(from);
      files.set(to, file);
    },
    alone: (_path, run) => run(),
    remove: (path) => void files.delete(path),
    pause() {},
  };
}

interface Change {
  by: Streamer;
  entry: Entry;
  before: number | undefined;
  value: number | undefined;
  computer: object;
  /** Its computer's disk has it. */
  isSaved: boolean;
  /** Its launcher was killed before. */
  isGone: boolean;
}

function createEvening(seed: number) {
  const random = createRandom(seed);
  const clock = createTestClock();
  const world = createService(random, clock);
  const changes: Change[] = [];
  let made = 50_000;

  const keep = (change: Change) => {
    if (change.isSaved) return;
    change.isSaved = true;
    const { computer, by, entry, before } = change;
    for (const earlier of changes) {
      const isFormer = earlier.computer === computer && earlier.by === by && earlier.entry === entry;
      if (isFormer && earlier.value === before) keep(earlier);
    }
  };

  function createComputer(ahead: number) {
    const disk = createDisk();
    const computer = {};
    const noteSaved = (path: string) => {
      const text = disk.read(path);
      for (const change of changes) {
        const isHere = path.includes(change.entry === 'kite-loop' ? 'game-prefs' : 'gift-bindings');
        if (change.computer !== computer || change.isSaved || !isHere) continue;
        const { before, value } = change;
        if (value === undefined ? !text.includes(`: ${before}`) : text.includes(`: ${value}`)) keep(change);
      }
    };

    const start = () => {
      let isAlive = true;
      const living =
        <Args extends unknown[], Result>(run: (...args: Args) => Result) =>
        (...args: Args) => {
          if (!isAlive) throw new Error('Killed');
          return run(...args);
        };
      const ownClock = {
        now: () => 1e12 + ahead + clock.now(),
        after: (ms: number, run: () => void) => clock.after(ms, () => isAlive && run()),
      };
      const ownDisk: Disk = {
        ...disk,
        write: async (path, pieces) => living(disk.write)(path, pieces),
        rename: living((from: string, to: string) => {
          disk.rename(from, to);
          noteSaved(to);
        }),
      };
      const stores = openStores('/computer', { disk: ownDisk, clock: ownClock });
      const game = {
        id: null as string | null,
        by: null as Streamer | null,
        saved: undefined as unknown,
        rose: 0,
      };
      const settings = createGameSettings(stores, {
        get id() {
          return game.id;
        },
        send(channel, ...[news]) {
          const told = news as Record<string, unknown>;
          if (channel === 'gameprefs:updated') game.saved = told.n;
          if (channel === 'bindings:updated') game.rose = Number(told.rose ?? 0);
        },
      });
      let meetings: AccountMeetings | null = null;
      const copy = createAccountCopy(
        settings.copied,
        { changed: ({ key }) => meetings?.upload(key), applied() {}, closePages: async () => () => {} },
        ownClock,
      );
      return {
        settings,
        game,
        owner: null as Streamer | null,
        get meetings() {
          return meetings;
        },
        kill: () => void (isAlive = false),
        signOut: () => meetings?.stop(),
        async signIn(name: Streamer) {
          meetings?.stop();
          await copy['cloud:open'](page, name, {});
          this.owner = name;
          meetings = createAccountMeetings({
            table: world.tableOf(name),
            meet: async (keys, rows) => (await copy['cloud:meet'](page, name, keys, rows)).uploads,
            noteUploaded: async (key, at) => copy['cloud:uploaded'](page, name, key, at),
            after: ownClock.after,
          });
          void meetings.meetAll();
        },
      };
    };

    let launcher = start();
    const note = (by: Streamer, entry: Entry, before: number | undefined, value: number | undefined) =>
      changes.push({ by, entry, before, value, computer, isSaved: false, isGone: false });
    const newValue = (by: Streamer) => ++made * 2 + STREAMERS.indexOf(by);
    return {
      get launcher() {
        return launcher;
      },
      async restart() {
        const { owner } = launcher;
        launcher.kill();
        for (const change of changes)
          if (change.computer === computer && !change.isSaved) change.isGone = true;
        launcher = start();
        if (owner) await launcher.signIn(owner);
      },
      bind(gameId: 'kite-loop' | 'cube-meld', action: 'rose' | 'star', isRemoved: boolean) {
        const { settings, owner } = launcher;
        if (!owner) return;
        const former = settings.handlers['bindings:get'](page, gameId) as Record<string, number>;
        const { [action]: before, ...others } = former;
        if (isRemoved && before === undefined) return;
        const value = isRemoved ? undefined : newValue(owner);
        note(owner, `${gameId} ${action}` as Entry, before, value);
        void settings.handlers['bindings:set'](
          page,
          gameId,
          value ? { ...former, [action]: value } : others,
          former,
        );
      },
      play() {
        const { settings, game, owner } = launcher;
        const lent = settings.lend('kite-loop');
        const rose = Number(lent.bindings().rose ?? 0);
        Object.assign(game, { id: 'kite-loop', by: owner, saved: lent.prefs().n, rose });
      },
      saveInGame() {
        const { settings, game } = launcher;
        if (!game.by) return;
        const value = newValue(game.by);
        note(game.by, 'kite-loop', game.saved as number | undefined, value);
        game.saved = value;
        settings.handlers['gameprefs:set']({ ...page, gameId: 'kite-loop' }, { n: value });
      },
      seen(entry: Entry): unknown {
        const [gameId = '', action] = entry.split(' ');
        const { handlers } = launcher.settings;
        return action
          ? (handlers['bindings:get'](page, gameId) as Record<string, unknown>)[action]
          : (handlers['gameprefs:get-for'](page, gameId) as Record<string, unknown>).n;
      },
    };
  }

  const finish = async (run: Promise<unknown> | undefined) => {
    let isDone = false;
    void Promise.resolve(run).finally(() => (isDone = true));
    while (!isDone) await clock.pass(50);
  };
  return {
    random,
    clock,
    world,
    changes,
    finish,
    computers: [createComputer(0), createComputer(random(3) * 40_000)],
  };
}

async function playEvening(seed: number, hasRemovals: boolean) {
  const { random, clock, world, changes, finish, computers } = createEvening(seed);
  type Deed = [share: number, run: (computer: (typeof computers)[number]) => unknown];
  const deeds: Deed[] = [
    [6, ({ bind }) => bind(random(3) ? 'kite-loop' : 'cube-meld', 'rose', hasRemovals && random(4) === 0)],
    [1, ({ bind }) => bind('kite-loop', 'star', false)],
    [1, ({ play }) => play()],
    [2, ({ saveInGame }) => saveInGame()],
    [1, ({ restart }) => finish(restart())],
    [1, ({ launcher }) => finish(launcher.signIn(random(4) ? 'mia' : 'leo'))],
    [1, ({ launcher }) => launcher.signOut()],
    [1, ({ launcher }) => void launcher.meetings?.meetAll()],
  ];
  const drawn = deeds.flatMap(([share, run]) => Array.from({ length: share }, () => run));
  for (let step = 0; step < 20; step++) {
    await drawn[random(drawn.length)]?.(computers[random(2)]!);
    await clock.pass(random(3) ? random(4000) : random(50));
  }
  await clock.pass(30_000);
  world.service.isWell = true;
  for (const name of STREAMERS) {
    const seen: unknown[][] = [];
    for (const computer of [...computers, ...computers]) {
      await finish(computer.launcher.signIn(name));
      await finish(computer.launcher.meetings?.meetAll());
      seen.push(ENTRIES.map(computer.seen));
    }
    const what = `run ${seed}, ${name}`;
    expect(seen[3], what).toEqual(seen[2]);
    for (const { game } of computers.map(({ launcher }) => launcher)) {
      if (game.by === name) expect(game.rose, `the game of ${what}`).toBe(seen[3]![0] ?? 0);
    }
    for (const [index, entry] of ENTRIES.entries()) {
      const value = seen[3]![index] as number | undefined;
      const own = changes.filter((change) => change.by === name && change.entry === entry && !change.isGone);
      if (value === undefined) {
        expect(own.length === 0 || own.some((change) => change.value === undefined), what).toBe(true);
        continue;
      }
      expect(value % 2, what).toBe(STREAMERS.indexOf(name));
      const later = own.filter(({ before }) => before === value);
      // Added here, sent without an answer and removed elsewhere: it can't be told from one that never arrived.
      const isRemoved = (from: unknown): boolean =>
        own.some(({ before, value: to }) => before === from && (to === undefined || isRemoved(to)));
      if (!isRemoved(value)) expect(later, `${entry} ${value} is back. ${what}`).toEqual([]);
    }
  }
}

test('whatever happens, a change is lost only to another one of the same entry, and nothing gets into another account', async () => {
  for (let seed = 0; seed < 2000; seed++) await playEvening(seed, seed % 3 === 0);
}, 120_000);
