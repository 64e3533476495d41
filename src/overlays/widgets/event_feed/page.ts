import { eventFeed } from '../../../shared/widgets/eventFeed.ts';
import {
  find,
  registerRestorableState,
  createListAnimation,
  on,
  preview,
  readSettings,
} from '../../kit/kit.ts';
import { type FeedChange, type FeedEntry, getFadeShare, createFeed } from './feed.ts';
import { type FeedRow, createFeedRow } from './feedRow.ts';

/**
 * The shortest time between two updates of the list, in ms. In a rush, most entries have left the list again
 * before the next update, and are never drawn.
 */
const UPDATE_GAP_MS = 120;
/** If several entries are added together, each enters this much later than the one before, in ms. */
const ENTRANCE_GAP_MS = 70;

const config = readSettings(eventFeed);
const isListed = { gift: config.gifts, follow: config.follows, like: config.likes };
const feedElement = find('.feed');
const feed = createFeed(config);
const rows = new Map<FeedEntry, FeedRow>();
const animateList = createListAnimation();
let updatedAt = -Infinity;
let isUpdateScheduled = false;

const updateFades = (): void => {
  for (const [position, entry] of feed.entries().entries()) {
    rows.get(entry)?.setFade(entry.isOpen ? 0 : getFadeShare(position, config.rows));
  }
};

const updateRows = (isWithoutAnimation = false): void => {
  isUpdateScheduled = false;
  updatedAt = performance.now();
  const newRows = feed
    .entries()
    .filter((entry) => !rows.has(entry))
    .reverse()
    .map((entry) => ({ entry, row: createFeedRow(entry) }));
  animateList(
    [...rows.values()].map(({ element }) => element),
    () => {
      find('.waiting').hidden = feed.entries().length > 0;
      for (const { entry, row } of newRows) {
        feedElement.prepend(row.element);
        rows.set(entry, row);
      }
      for (const [entry, row] of rows) {
        if (feed.entries().includes(entry)) continue;
        rows.delete(entry);
        if (entry.isSample) row.element.remove();
        else row.leave();
      }
      updateFades();
    },
  );
  if (isWithoutAnimation) return;
  for (const [step, { entry, row }] of newRows.entries()) {
    const delay = entry.isSample ? 0 : Math.min(4, step) * ENTRANCE_GAP_MS;
    row.enter(delay);
    if (!entry.isSample) setTimeout(row.shine, 200 + delay);
  }
};

const showChange = (change: FeedChange | undefined): void => {
  if (!change) return;
  const { entry, type } = change;
  if (type === 'new') {
    if (isUpdateScheduled) return;
    const delay = updatedAt + UPDATE_GAP_MS - performance.now();
    isUpdateScheduled = delay > 0;
    if (isUpdateScheduled) setTimeout(() => updateRows(), delay);
    else updateRows();
  } else {
    if (type === 'countRaised') rows.get(entry)?.updateCount();
    updateFades();
  }
};

const showSamples = (): void => {
  const samples: FeedEntry[] = [
    { kind: 'gift', who: 'your_top_fan', name: 'Heart Me', count: 12, image: 'art/hearts/red.png' },
    { kind: 'follow', who: 'new_friend', count: 1 },
    { kind: 'like', who: 'tap_tap_tap', count: 40 },
    { kind: 'gift', who: 'comet.watcher', name: 'Gem Gun', count: 1, image: 'art/slots/gem.png' },
  ];
  for (const sample of samples.reverse()) {
    if (isListed[sample.kind]) feed.addEntry({ ...sample, isSample: true });
  }
  updateRows();
};

feedElement.style.setProperty('--size', `${config.size}px`);
feedElement.classList.toggle('faceless', !config.avatars);
if (config.gifts) on('gift', (gift) => showChange(feed.addGift(gift)));
if (config.follows) {
  on('follow', ({ sender, profilePicture }) => {
    if (sender) showChange(feed.addEntry({ kind: 'follow', who: sender, face: profilePicture, count: 1 }));
  });
}
if (config.likes)
  on('like', ({ sender, count }) => showChange(feed.addLikes(sender, count, performance.now())));
if (preview) showSamples();
registerRestorableState({
  save: feed.save,
  restore(saved) {
    feed.restore(saved, ({ kind }) => isListed[kind]);
    updateRows(true);
  },
});
