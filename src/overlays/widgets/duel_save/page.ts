import { duelSave as widget } from '../../../shared/widgets/duelSave.ts';
import { combo, createDesignBox, find, handle, persistState, on, preview, readSettings, t } from '../../kit/kit.ts';
import { half } from './half.ts';
import { rescue } from './rescue.ts';

const config = readSettings(widget);
const { secs, ga, ia, gb, ib, colorA, colorB } = config;
const band = find('.band');
const [left, right] = band.children as unknown as [HTMLElement, HTMLElement];
const gifts = combo();

createDesignBox(band, { width: widget.width, height: widget.height, fillsFrame: true });

const rescues = [
  rescue({
    side: 0,
    name: t('common.red'),
    secs,
    gift: { id: ga, image: ia },
    view: half(left, { ...config, color: colorA }),
  }),
  rescue({
    side: 1,
    name: t('common.blue'),
    secs,
    gift: { id: gb, image: ib },
    view: half(right, { ...config, color: colorB }),
  }),
];

persistState({
  // Another gift is another offer.
  dependsOn: [ga, gb],
  isTransient: () => true,
  outlivesEvening: true,
  save: () => rescues.map(({ tell }) => tell()),
  restore(told) {
    for (const [side, { goOn }] of rescues.entries()) {
      const last = told[side];
      if (last) goOn(last);
    }
  },
});

const demo = (): void => {
  for (const { demo: show } of rescues) show();
};

on('duelNuked', (nuke) => rescues[nuke?.side]?.nuked(nuke));
on('duelSaved', (answer) => rescues[answer?.side]?.answered(answer.restored));
on('duelSaveOff', (off) => {
  const named = rescues[off?.side];
  for (const { withdraw } of named ? [named] : rescues) withdraw();
});
on('gift', (gift) => {
  if (gift.test || gifts.delta(gift) <= 0) return;
  const who = gift.nickname || handle(gift.sender);
  for (const { sent } of rescues) sent(gift, who);
});

if (preview) demo();
else {
  on('framing', (framing) => {
    if (framing?.on) demo();
  });
}
// For whoever photographs the page, which has no game behind it
Object.assign(window, { __zlSaveDemo: demo });
