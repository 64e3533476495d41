import type { Scene } from '../filmWidget.ts';
import type { Thumb } from '../photographWidget.ts';
import { gift, streak } from '../gifts.ts';
import type { WidgetPage } from '../openOverlays.ts';

const race = async ({ say, pass }: WidgetPage): Promise<void> => {
  const first = [
    gift({ sender: 'mia', coins: 120 }),
    gift({ sender: 'a_handle_of_twenty_four_', coins: 100 }),
    gift({ sender: 'لیلی', coins: 90 }),
    gift({ sender: '<b>lou</b>', coins: 60 }),
    gift({ sender: '🦄🦄', coins: 30 }),
  ];
  for (const event of first) await say('onTiktokGift', event);
  await pass(2500);
  for (const event of streak(10, { sender: 'لیلی', coins: 5 })) await say('onTiktokGift', event);
  await say('onTiktokGift', gift({ sender: 'kim', coins: 65 }));
};
const moments = [60, 300, 620, 900, 3000];

export const scenes: readonly Scene[] = [
  { name: 'one takes the lead, one enters', play: race, moments },
  { name: 'the same on the podium', query: { layout: 'podium' }, play: race, moments },
];

/** Before the glint crosses the crown */
export const thumb: Thumb = { moment: 1500 };
