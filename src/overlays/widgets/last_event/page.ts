import { lastEvent } from '../../../shared/widgets/lastEvent.ts';
import { createCrown, giftName, persistState, on, setAvatar, readSettings, str, t, createElement, text } from '../../kit/kit.ts';
import { holderCard } from '../holder_card/holderCard.ts';
import { latestGifter, topGifter } from './latest.ts';

const LABELS = {
  follower: 'last_event.follower',
  gifter: 'last_event.gifter',
  topgifter: 'last_event.topgifter',
} as const;

const { size, avatars } = readSettings(lastEvent);
// Not the settings' own: a word that isn't known shows the top gifter, under a label that fits everybody.
const source = str('source', 'follower').toLowerCase();
const key = Object.hasOwn(LABELS, source) ? LABELS[source as keyof typeof LABELS] : 'last_event.latest';
const face = new Image();
const well = createElement('div', 'picture face wk-well round', face);
const card = holderCard({ label: text('label', key), size, picture: well });

/** Each viewer's last picture: some gifts come without */
const pictures = new Map<string, string>();
const showFace = (who: string): void => void setAvatar(face, pictures.get(who), who);
/** A copy has only the one on the card. */
const tellPictures = (isCopy: boolean, who = ''): ReadonlyMap<string, string> =>
  isCopy ? new Map([[who, pictures.get(who) ?? '']]) : pictures;
const takePictures = (told: ReadonlyMap<string, string>): void => {
  for (const [who, picture] of told) pictures.set(who, picture);
};

const showFollowers = (): void => {
  let last = { who: '', picture: '' };
  const write = (): void => {
    card.write(last.who, t('last_event.followed'));
    setAvatar(face, last.picture, last.who);
  };
  persistState({
    dependsOn: [source],
    save: () => last,
    restore(told) {
      last = told;
      if (last.who) write();
    },
  });
  on('follow', ({ sender, profilePicture }) => {
    if (!sender) return;
    if (sender === last.who) {
      card.nudge();
      return;
    }
    last = { who: sender, picture: profilePicture };
    card.turnTo(write);
  });
};

const showLatestGifter = (): void => {
  const latest = latestGifter();
  let shown = { who: '', gift: '' };
  const write = (from = 0): void => {
    const figure = { from, to: latest.figure(), kind: 'count', duration: 420 } as const;
    card.write(shown.who, shown.gift || t('common.aGift'), figure);
    showFace(shown.who);
  };
  persistState({
    dependsOn: [source],
    save: (isCopy) => ({ latest: latest.tell(), shown, pictures: tellPictures(isCopy, shown.who) }),
    restore(told) {
      takePictures(told.pictures);
      latest.goOn(told.latest);
      shown = told.shown;
      if (shown.who) write(latest.figure());
    },
  });
  on('gift', (gift) => {
    const change = gift.sender && latest.take(gift);
    if (!change) return;
    if (gift.profilePicture) pictures.set(gift.sender, gift.profilePicture);
    if (change === 'grown') {
      card.grow(latest.figure());
      return;
    }
    shown = { who: gift.sender, gift: giftName(gift) };
    card.turnTo(write);
  });
};

const showTopGifter = (): void => {
  const top = topGifter();
  const crown = createCrown();
  const seat = createElement('span', 'seat');
  seat.hidden = true;
  card.line.prepend(seat);
  const write = (from = 0): void => {
    const who = top.leader();
    if (who === undefined) return;
    seat.hidden = false;
    card.write(who, '', { from, to: top.figure(), kind: 'diamonds', duration: 560 });
    showFace(who);
  };
  persistState({
    dependsOn: [source],
    save: (isCopy) => ({ top: top.tell(isCopy), pictures: tellPictures(isCopy, top.leader()) }),
    restore(told) {
      takePictures(told.pictures);
      top.goOn(told.top);
      write(top.figure());
      if (top.leader() !== undefined) crown.placeOn(seat, { isStill: true });
    },
  });
  on('gift', (gift) => {
    const change = gift.sender && top.take(gift);
    if (gift.sender && gift.profilePicture) pictures.set(gift.sender, gift.profilePicture);
    if (!change) return;
    if (change === 'grown') {
      card.grow(top.figure());
      return;
    }
    card.turnTo(write, () => crown.placeOn(seat, { delay: 120 }));
  });
};

well.hidden = !avatars;
showFace('?');
if (source === 'follower') showFollowers();
else if (source === 'gifter') showLatestGifter();
else showTopGifter();
