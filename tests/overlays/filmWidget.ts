import { widgets } from '../../src/shared/widgets/widgets.ts';
import { BACKDROPS, type Frame, film } from './film.ts';
import { gift, streak } from './gifts.ts';
import type { Overlays, WidgetPage } from './openOverlays.ts';

const PICTURE = 'art/hearts/red.png';

export interface Scene {
  name: string;
  query?: Record<string, string | number>;
  /** Of the frame; by default the widget's own */
  width?: number;
  height?: number;
  /** What the room does, one after another */
  play: (widget: WidgetPage) => Promise<void>;
  /** ms from then, at which it is photographed */
  moments: readonly number[];
  /** A busy game, unless it says otherwise */
  backdrop?: string;
}

/** What every stream sees. On Studio's canvas a widget shows itself even if it answers to none of it. */
const SCENES: readonly Scene[] = [
  {
    name: 'on Studio’s canvas: likes, a follow, viewers',
    query: { frame: 1 },
    async play({ say }) {
      await say('onTiktokViewers', { viewers: 1234 });
      await say('onTiktokFollow', { sender: 'lou', nickname: 'Lou', profilePicture: '' });
      await say('onTiktokLike', { sender: 'mia', count: 15, totalLikeCount: 4321 });
    },
    moments: [0, 300, 1500, 4000],
    backdrop: BACKDROPS.white,
  },
  {
    name: 'a streak of ten roses',
    async play({ say }) {
      for (const event of streak(10, { image: PICTURE })) await say('onTiktokGift', event);
    },
    moments: [150, 450, 2500, 8000],
    backdrop: BACKDROPS.game,
  },
  {
    name: 'a gift of 30,000 diamonds',
    async play({ say }) {
      const sender = 'the_best_viewer_of_them_all';
      await say(
        'onTiktokGift',
        gift({ giftId: 6, rawName: 'Universe', coins: 30_000, sender, image: PICTURE }),
      );
    },
    moments: [300, 800, 5000, 8000],
    backdrop: BACKDROPS.black,
  },
];

/** A widget in each scene, its own ones first, every one on a fresh page. */
export const filmWidget = async (
  overlays: Overlays,
  kind: string,
  query: Record<string, string> = {},
  own: readonly Scene[] = [],
): Promise<Frame[][]> => {
  const size = widgets.get(kind) ?? { width: 640, height: 480 };
  const strips = [];
  for (const scene of [...own, ...SCENES]) {
    const { name, width = size.width, height = size.height, play, moments, backdrop } = scene;
    const widget = await overlays.open(kind, {
      isSeen: true,
      width,
      height,
      query: { ...scene.query, ...query },
    });
    await play(widget);
    const frames = await film(widget, moments, backdrop);
    strips.push(frames.map((frame) => ({ ...frame, label: `${kind}: ${name}, ${frame.label}` })));
    if (widget.errors.length > 0) console.error(kind, widget.errors);
    await widget.close();
  }
  return strips;
};
