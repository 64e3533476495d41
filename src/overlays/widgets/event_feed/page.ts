import { eventFeed } from '../../../shared/widgets/eventFeed.ts';
import { find, persistState, createListAnimation, on, preview, readSettings } from '../../kit/kit.ts';
import { type Change, type Entry, ageOf, feed } from './feed.ts';
import { type FeedRow, feedRow } from './feedRow.ts';

/** How often the list changes at most, ms: in a rush, most of what comes has left it again by then */
const GAP_MS = 120;
/** Entries that come together enter one after another */
const STAGGER_MS = 70;

const config = readSettings(eventFeed);
const isOn = { gift: config.gifts, follow: config.follows, like: config.likes };
const host = find('.feed');
const log = feed(config);
const rows = new Map<Entry, FeedRow>();
const glide = createListAnimation();
let paintedAt = -Infinity;
let isWaiting = false;

const grade = (): void => {
  for (const [place, entry] of log.shown().entries()) {
    rows.get(entry)?.age(entry.isOpen ? 0 : ageOf(place, config.rows));
  }
};

const paint = (isStill = false): void => {
  isWaiting = false;
  paintedAt = performance.now();
  const added = log
    .shown()
    .filter((entry) => !rows.has(entry))
    .reverse()
    .map((entry) => ({ entry, row: feedRow(entry) }));
  glide(
    [...rows.values()].map(({ element }) => element),
    () => {
      find('.waiting').hidden = log.shown().length > 0;
      for (const { entry, row } of added) {
        host.prepend(row.element);
        rows.set(entry, row);
      }
      for (const [old, gone] of rows) {
        if (log.shown().includes(old)) continue;
        rows.delete(old);
        if (old.isSample) gone.element.remove();
        else gone.leave();
      }
      grade();
    },
  );
  if (isStill) return;
  for (const [step, { entry, row }] of added.entries()) {
    const delay = entry.isSample ? 0 : Math.min(4, step) * STAGGER_MS;
    row.enter(delay);
    if (!entry.isSample) setTimeout(row.shine, 200 + delay);
  }
};

const show = (change: Change | undefined): void => {
  if (!change) return;
  const { entry, what } = change;
  if (what === 'new') {
    if (isWaiting) return;
    const wait = paintedAt + GAP_MS - performance.now();
    isWaiting = wait > 0;
    if (isWaiting) setTimeout(() => paint(), wait);
    else paint();
  } else {
    if (what === 'counted') rows.get(entry)?.count();
    grade();
  }
};

const showSamples = (): void => {
  const samples: Entry[] = [
    { kind: 'gift', who: 'your_top_fan', name: 'Heart Me', count: 12, image: 'art/hearts/red.png' },
    { kind: 'follow', who: 'new_friend', count: 1 },
    { kind: 'like', who: 'tap_tap_tap', count: 40 },
    { kind: 'gift', who: 'comet.watcher', name: 'Gem Gun', count: 1, image: 'art/slots/gem.png' },
  ];
  for (const sample of samples.reverse()) {
    if (isOn[sample.kind]) log.add({ ...sample, isSample: true });
  }
  paint();
};

host.style.setProperty('--size', `${config.size}px`);
host.classList.toggle('faceless', !config.avatars);
if (config.gifts) on('gift', (gift) => show(log.gift(gift)));
if (config.follows) {
  on('follow', ({ sender, profilePicture }) => {
    if (sender) show(log.add({ kind: 'follow', who: sender, face: profilePicture, count: 1 }));
  });
}
if (config.likes) on('like', ({ sender, count }) => show(log.like(sender, count, performance.now())));
if (preview) showSamples();
persistState({
  save: log.tell,
  restore(told) {
    log.goOn(told, ({ kind }) => isOn[kind]);
    paint(true);
  },
});
