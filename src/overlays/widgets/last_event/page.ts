import { lastEvent } from '../../../shared/widgets/lastEvent.ts';
import { crownOf, giftName, on, setAvatar, settings, str, t, tag, text } from '../../kit/kit.ts';
import { holderCard } from '../holder_card/holderCard.ts';
import { latestGifter, topGifter } from './latest.ts';

const LABELS = {
  follower: 'last_event.follower',
  gifter: 'last_event.gifter',
  topgifter: 'last_event.topgifter',
} as const;

const { size, avatars } = settings(lastEvent);
// Not the settings' own: a word that isn't known shows the top gifter, under a label that fits everybody.
const source = str('source', 'follower').toLowerCase();
const key = Object.hasOwn(LABELS, source) ? LABELS[source as keyof typeof LABELS] : 'last_event.latest';
const face = new Image();
const well = tag('div', 'picture face wk-well round', face);
const card = holderCard({ label: text('label', key), size, picture: well });

/** Each viewer's last picture: some gifts come without */
const pictures = new Map<string, string>();
const showFace = (who: string): void => void setAvatar(face, pictures.get(who), who);

const showFollowers = (): void => {
  let last = '';
  on('follow', ({ sender, profilePicture }) => {
    if (!sender) return;
    if (sender === last) {
      card.nudge();
      return;
    }
    last = sender;
    card.turnTo(() => {
      card.write(sender, t('last_event.followed'));
      setAvatar(face, profilePicture, sender);
    });
  });
};

const showLatestGifter = (): void => {
  const latest = latestGifter();
  on('gift', (gift) => {
    const change = gift.sender && latest.take(gift);
    if (!change) return;
    if (gift.profilePicture) pictures.set(gift.sender, gift.profilePicture);
    if (change === 'grown') {
      card.grow(latest.figure());
      return;
    }
    card.turnTo(() => {
      card.write(gift.sender, giftName(gift) || t('common.aGift'), {
        to: latest.figure(),
        kind: 'count',
        duration: 420,
      });
      showFace(gift.sender);
    });
  });
};

const showTopGifter = (): void => {
  const top = topGifter();
  const crown = crownOf();
  const seat = tag('span', 'seat');
  seat.hidden = true;
  card.line.prepend(seat);
  on('gift', (gift) => {
    const change = gift.sender && top.take(gift);
    if (gift.sender && gift.profilePicture) pictures.set(gift.sender, gift.profilePicture);
    if (!change) return;
    if (change === 'grown') {
      card.grow(top.figure());
      return;
    }
    card.turnTo(
      () => {
        seat.hidden = false;
        card.write(gift.sender, '', { to: top.figure(), kind: 'diamonds', duration: 560 });
        showFace(gift.sender);
      },
      () => crown.crown(seat, { delay: 120 }),
    );
  });
};

well.hidden = !avatars;
showFace('?');
if (source === 'follower') showFollowers();
else if (source === 'gifter') showLatestGifter();
else showTopGifter();
