import { duelSave as widget } from '../../../shared/widgets/duelSave.ts';
import {
  combo,
  createScaledBox,
  find,
  handle,
  registerRestorableState,
  on,
  preview,
  readSettings,
  t,
} from '../../kit/kit.ts';
import { createTeamRescuePanel } from './teamPanel.ts';
import { createTowerRescueByGift } from './rescue.ts';

const config = readSettings(widget);
const { secs, ga, ia, gb, ib, colorA, colorB } = config;
const band = find('.band');
const [left, right] = band.children as unknown as [HTMLElement, HTMLElement];
const giftCounter = combo();

createScaledBox(band, { width: widget.width, height: widget.height, fillsWindow: true });

const rescues = [
  createTowerRescueByGift({
    side: 0,
    teamName: t('common.red'),
    offerSeconds: secs,
    gift: { id: ga, image: ia },
    teamPanel: createTeamRescuePanel(left, { ...config, color: colorA }),
  }),
  createTowerRescueByGift({
    side: 1,
    teamName: t('common.blue'),
    offerSeconds: secs,
    gift: { id: gb, image: ib },
    teamPanel: createTeamRescuePanel(right, { ...config, color: colorB }),
  }),
];

registerRestorableState({
  // If the streamer has chosen another gift, the current offer isn't continued.
  resetOnChangeOf: [ga, gb],
  endsSoon: () => true,
  isKeptNextEvening: true,
  save: () => rescues.map(({ save }) => save()),
  restore(saved) {
    for (const [side, { restore }] of rescues.entries()) {
      const savedRescue = saved[side];
      if (savedRescue) restore(savedRescue);
    }
  },
});

const showDemo = (): void => {
  for (const { demo: showRescueDemo } of rescues) showRescueDemo();
};

on('duelNuked', (nuke) => rescues[nuke?.side]?.handleTowerDestroyed(nuke));
on('duelSaved', (response) => rescues[response?.side]?.handleResponse(response.restored));
on('duelSaveOff', (withdrawal) => {
  const namedRescue = rescues[withdrawal?.side];
  for (const { withdraw } of namedRescue ? [namedRescue] : rescues) withdraw();
});
on('gift', (gift) => {
  if (gift.test || giftCounter.delta(gift) <= 0) return;
  const senderName = gift.nickname || handle(gift.sender);
  for (const { handleGift } of rescues) handleGift(gift, senderName);
});

if (preview) showDemo();
else {
  on('framing', (framing) => {
    if (framing?.on) showDemo();
  });
}
// For pictures of the widget, which are taken without a game.
Object.assign(window, { __zlSaveDemo: showDemo });
