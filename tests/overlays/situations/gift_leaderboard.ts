/*
 * Plays one change of lead on a board of gifters and pictures it in two layouts. Both situations
 * share the sequence and the picture times, so a change to either affects both.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';
import { gift, streak } from '../gifts.ts';
import type { WidgetPage } from '../openWidgetBrowser.ts';

const sendLeadChange = async ({ sendEvent, advanceTime }: WidgetPage): Promise<void> => {
  const firstGifts = [
    gift({ sender: 'mia', coins: 120 }),
    gift({ sender: 'a_handle_of_twenty_four_', coins: 100 }),
    gift({ sender: 'لیلی', coins: 90 }),
    gift({ sender: '<b>lou</b>', coins: 60 }),
    gift({ sender: '🦄🦄', coins: 30 }),
  ];
  for (const event of firstGifts) await sendEvent('onTiktokGift', event);
  // Gives the first five ranks time to settle before they change.
  await advanceTime(2500);
  // Ten gifts of 5 coins lift this viewer from 90 to 140, past mia's 120.
  for (const event of streak(10, { sender: 'لیلی', coins: 5 })) await sendEvent('onTiktokGift', event);
  // With 65 coins kim enters fourth, below 100 and above the 60 of '<b>lou</b>'.
  await sendEvent('onTiktokGift', gift({ sender: 'kim', coins: 65 }));
};
const screenshotTimesMs = [60, 300, 620, 900, 3000];

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a viewer takes the lead, and another one enters the board',
    playEvents: sendLeadChange,
    screenshotTimesMs,
  },
  {
    name: 'the same on the podium',
    query: { layout: 'podium' },
    playEvents: sendLeadChange,
    screenshotTimesMs,
  },
];

/** The picture is taken before a light crosses the crown. */
export const thumbnail: ThumbnailOptions = { screenshotTimeMs: 1500 };
