import { eventFeed } from '../../../shared/widgets/eventFeed.ts';
import { find, listGlide, on, preview, settings } from '../../kit/kit.ts';
import { type Change, type Entry, ageOf, feed } from './feed.ts';
import { type FeedRow, feedRow } from './feedRow.ts';

/** Entries that come closer together than this enter one after another, ms */
const TOGETHER_MS = 120;
const STAGGER_MS = 70;

const config = settings(eventFeed);
const host = find('.feed');
const log = feed(config);
const rows = new Map<Entry, FeedRow>();
const glide = listGlide();
let lastAt = -Infinity;
let step = 0;

const grade = (): void => {
  for (const [place, entry] of log.shown().entries()) {
    rows.get(entry)?.age(entry.isOpen ? 0 : ageOf(place, config.rows));
  }
};

const insert = (entry: Entry): void => {
  const row = feedRow(entry);
  glide(
    [...rows.values()].map(({ element }) => element),
    () => {
      find('.waiting').hidden = true;
      host.prepend(row.element);
      rows.set(entry, row);
      for (const [old, gone] of rows) {
        if (log.shown().includes(old)) continue;
        rows.delete(old);
        if (old.isSample) gone.element.remove();
        else gone.leave();
      }
      grade();
    },
  );
  if (entry.isSample) {
    row.enter(0);
    return;
  }
  const now = performance.now();
  step = now - lastAt < TOGETHER_MS ? Math.min(4, step + 1) : 0;
  lastAt = now;
  row.enter(step * STAGGER_MS);
  setTimeout(row.shine, 200 + step * STAGGER_MS);
};

const show = (change: Change | undefined): void => {
  if (!change) return;
  const { entry, what } = change;
  if (what === 'new') insert(entry);
  else {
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
  const isOn = { gift: config.gifts, follow: config.follows, like: config.likes };
  for (const sample of samples.reverse()) {
    if (isOn[sample.kind]) show(log.add({ ...sample, isSample: true }));
  }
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
