import { seededRandom } from '../../local/room/random.ts';
import { createTestClock } from '../../src/main/testClock.ts';
import { createMemoryDisk } from '../evening/memoryDisk.ts';
import { createAccountTables } from './accountTables.ts';
import { createComputer, type SettingName } from './computer.ts';
import { createDiary } from './diary.ts';

const SETTINGS: readonly SettingName[] = ['a gift', 'the volume'];
/** So a setting is often put back to what it was. */
const VALUES = [100_001, 100_002];
const SESSIONS = 8;

/**
 * A streamer uses one computer after the other. While she does, the way to her account is bad; each is online again
 * before she turns to the next one. Answers where she didn't find what she had set last; the same number gives the same
 * sessions.
 */
export async function playSessions(seed: number): Promise<string[]> {
  const random = seededRandom(seed);
  const clock = createTestClock();
  const tables = createAccountTables(random, clock, true);
  const diary = { ...createDiary(), next: () => random.pick(VALUES) };
  const wrong: string[] = [];
  const world = { random, clock, tables, diary, complain: (what: string) => void wrong.push(what) };
  const computers = ['desk', 'laptop'].map((name) => ({
    name,
    computer: createComputer(name, world, createMemoryDisk()),
  }));
  const finish = async (run: Promise<unknown>) => {
    let isDone = false;
    void run.finally(() => (isDone = true));
    while (!isDone) await clock.advanceAsync(50);
  };

  tables.recover();
  for (const { computer } of computers) await finish(computer.signIn('mia'));
  let last = new Map<SettingName, number | undefined>();
  for (let session = 0; session < SESSIONS; session++) {
    const { name, computer } = random.pick(computers);
    await finish(computer.meet());
    await clock.advanceAsync(6000);
    for (const [setting, value] of last) {
      const found = computer.seen(setting);
      if (found !== value) wrong.push(`${seed}, ${name}: ${setting} is ${found} and not ${value}`);
    }
    tables.worsen();
    for (let change = random.whole(1, 4); change > 0; change--) {
      computer.change(random.pick(SETTINGS), false);
      await clock.advanceAsync(random.whole(0, 3000));
      if (random.next() < 0.2) await finish(computer.restart('killed'));
    }
    last = new Map(SETTINGS.map((setting) => [setting, computer.seen(setting)]));
    tables.recover();
    // What was still on its way when the service came back is over then.
    await clock.advanceAsync(20_000);
    await finish(computer.meet());
  }
  return wrong;
}
