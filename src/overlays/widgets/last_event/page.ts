/*
 * Runs a card that shows one viewer: the latest follower, the latest gifter or the top gifter. The
 * `source` parameter decides which of three functions starts, and that one registers its saved
 * state and listens for its events. An event for the viewer already on the card only updates the
 * card in place, while another viewer or gift turns it. The gifter modes share the remembered
 * pictures and leave the counting to their trackers.
 */
import { lastEvent } from '../../../shared/widgets/lastEvent.ts';
import {
  createCrown,
  giftName,
  registerRestorableState,
  on,
  setAvatar,
  readSettings,
  str,
  t,
  createElement,
  text,
} from '../../kit/kit.ts';
import { createViewerCard } from '../viewer_card/viewerCard.ts';
import { createLatestGifterTracker, createTopGifterTracker } from './gifters.ts';

/**
 * The keys must be lowercase, because `source` is lowercased before the lookup.
 */
const LABELS = {
  follower: 'last_event.follower',
  gifter: 'last_event.gifter',
  topgifter: 'last_event.topgifter',
} as const;

const { size, avatars } = readSettings(lastEvent);
// Read the URL parameter directly: `readSettings` would replace an unknown value by `follower`. An unknown
// value comes from a newer release. The card then shows the top gifter, with a neutral label.
const source = str('source', 'follower').toLowerCase();
/**
 * `hasOwn` keeps out inherited names: `constructor` would otherwise find a function instead of a
 * label.
 */
const labelKey = Object.hasOwn(LABELS, source) ? LABELS[source as keyof typeof LABELS] : 'last_event.latest';
const faceImage = new Image();
const faceElement = createElement('div', 'picture face wk-well round', faceImage);
const card = createViewerCard({ label: text('label', labelKey), size, picture: faceElement });

/** The viewers' profile pictures. They are remembered, because some gifts come without one. */
const pictures = new Map<string, string>();
const showFace = (who: string): void => void setAvatar(faceImage, pictures.get(who), who);
/** A backup only contains the picture on the card. */
const savePictures = (isBackup: boolean, who = ''): ReadonlyMap<string, string> =>
  isBackup ? new Map([[who, pictures.get(who) ?? '']]) : pictures;
/**
 * Adds to the map instead of replacing it, so pictures that are already known for other viewers
 * stay.
 */
const restorePictures = (saved: ReadonlyMap<string, string>): void => {
  for (const [who, picture] of saved) pictures.set(who, picture);
};

const showFollowers = (): void => {
  // An empty `who` means that nobody has followed yet, and `restore` then leaves the card as it
  // is.
  let latestFollower = { who: '', picture: '' };
  const showFollower = (): void => {
    card.showViewer(latestFollower.who, t('last_event.followed'));
    setAvatar(faceImage, latestFollower.picture, latestFollower.who);
  };
  registerRestorableState({
    resetOnChangeOf: [source],
    save: () => latestFollower,
    restore(saved) {
      latestFollower = saved;
      if (latestFollower.who) showFollower();
    },
  });
  on('follow', ({ sender, profilePicture }) => {
    if (!sender) return;
    // A repeated follow by the same viewer doesn't turn the card, and the stored picture stays the
    // same.
    if (sender === latestFollower.who) {
      card.punchName();
      return;
    }
    latestFollower = { who: sender, picture: profilePicture };
    card.turnTo(showFollower);
  });
};

const showLatestGifter = (): void => {
  const latest = createLatestGifterTracker();
  let shownGift = { who: '', gift: '' };
  // A new gifter counts up from 0. After a restore, start and value are equal, such as 12 and 12,
  // so nothing counts up again.
  const showGifter = (startValue = 0): void => {
    const cardNumber = {
      startValue,
      value: latest.getNumberOnCard(),
      unit: 'count',
      countUpMs: 420,
    } as const;
    card.showViewer(shownGift.who, shownGift.gift || t('common.aGift'), cardNumber);
    showFace(shownGift.who);
  };
  registerRestorableState({
    resetOnChangeOf: [source],
    save: (isBackup) => ({
      latest: latest.save(),
      shown: shownGift,
      pictures: savePictures(isBackup, shownGift.who),
    }),
    restore(saved) {
      // Restore the pictures and the tracker first, because `showGifter` reads both.
      restorePictures(saved.pictures);
      latest.restore(saved.latest);
      shownGift = saved.shown;
      if (shownGift.who) showGifter(latest.getNumberOnCard());
    },
  });
  on('gift', (gift) => {
    const change = gift.sender && latest.addGift(gift);
    if (!change) return;
    if (gift.profilePicture) pictures.set(gift.sender, gift.profilePicture);
    if (change === 'grown') {
      card.raiseNumber(latest.getNumberOnCard());
      return;
    }
    // Set this before the turn: `showGifter` takes the name and the gift from here.
    shownGift = { who: gift.sender, gift: giftName(gift) };
    card.turnTo(showGifter);
  });
};

const showTopGifter = (): void => {
  const top = createTopGifterTracker();
  const crown = createCrown();
  const crownPlace = createElement('span', 'seat');
  crownPlace.hidden = true;
  card.nameLine.prepend(crownPlace);
  // There is no leader before the first counted gift, or after restoring a state without one. The
  // place for the crown then stays hidden.
  const showGifter = (startValue = 0): void => {
    const who = top.getLeader();
    if (who === undefined) return;
    crownPlace.hidden = false;
    card.showViewer(who, '', { startValue, value: top.getNumberOnCard(), unit: 'diamonds', countUpMs: 560 });
    showFace(who);
  };
  registerRestorableState({
    resetOnChangeOf: [source],
    save: (isBackup) => ({ top: top.save(isBackup), pictures: savePictures(isBackup, top.getLeader()) }),
    restore(saved) {
      restorePictures(saved.pictures);
      top.restore(saved.top);
      showGifter(top.getNumberOnCard());
      if (top.getLeader() !== undefined) crown.placeOn(crownPlace, { skipsFall: true });
    },
  });
  on('gift', (gift) => {
    const change = gift.sender && top.addGift(gift);
    // Remember the picture even if the gift changes nothing. This viewer may take the lead later
    // with a gift that comes without one.
    if (gift.sender && gift.profilePicture) pictures.set(gift.sender, gift.profilePicture);
    if (!change) return;
    if (change === 'grown') {
      card.raiseNumber(top.getNumberOnCard());
      return;
    }
    card.turnTo(showGifter, () => crown.placeOn(crownPlace, { delay: 120 }));
  });
};

faceElement.hidden = !avatars;
// Comes before the chosen mode starts, so that it can't replace the face of a viewer shown there.
showFace('?');
if (source === 'follower') showFollowers();
else if (source === 'gifter') showLatestGifter();
else showTopGifter();
