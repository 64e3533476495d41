/*
 * Plays the loss of a tower with and without a rescue, for pictures of the countdown and of both
 * outcomes. The first two situations send events built on or beside one shared nuke event; the
 * third sends none and shows the idle page.
 */
import type { DuelTowerDestroyed } from '../../../src/shared/records/gameMessages.ts';
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const image = 'art/gifts/rose.png';
/**
 * The second situation spreads this and replaces only teams, so the side, the height and the gift
 * stay the same.
 */
const NUKE_EVENT: DuelTowerDestroyed = {
  side: 0,
  height: 147,
  teams: ['RED', 'BLUE'],
  gift: 5655,
  giftImage: image,
};

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a viewer saves the red tower',
    query: { secs: 12 },
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onDuelNuked', NUKE_EVENT);
      await advanceTime(1500);
      await sendEvent('onTiktokGift', gift({ sender: 'mia', nickname: 'Mia 🌸 Sommer', image }));
      await advanceTime(300);
      // Side and height repeat those of NUKE_EVENT. The rescue comes 1500 + 300 = 1800 ms after
      // the nuke, early in the 12 seconds.
      await sendEvent('onDuelSaved', { side: 0, restored: 147 });
    },
    screenshotTimesMs: [60, 200, 600, 1200, 4300],
  },
  {
    name: 'nobody saves the two towers in time',
    query: { secs: 12 },
    async playEvents({ sendEvent }) {
      await sendEvent('onDuelNuked', { ...NUKE_EVENT, teams: ['Die glorreichen Turmbauer', 'فريق الأزرق'] });
      // Leaves out the gift fields and one team name, to show the page without them.
      await sendEvent('onDuelNuked', { side: 1, height: 92, teams: ['', '<b>فريق</b> الأزرق'] });
    },
    screenshotTimesMs: [100, 1100, 2300, 11_900, 12_100],
    backdrop: '#fff',
  },
  {
    name: 'in a tall frame, without a gift for the left team',
    query: { frame: 1, ga: 0 },
    width: 200,
    height: 900,
    playEvents: async () => {},
    screenshotTimesMs: [500],
  },
];

export const thumbnail: ThumbnailOptions = {
  query: { frame: 0, secs: 47, ia: image },
  playEvents: async ({ sendEvent }) =>
    sendEvent('onDuelNuked', { side: 0, height: 147, teams: ['RED', 'BLUE'] }),
  screenshotTimeMs: 700,
};
