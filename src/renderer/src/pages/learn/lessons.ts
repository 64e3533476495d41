import type { LessonButtonAction } from '../../app/runLearnAction.ts';
import { SETUP_VIDEO } from '../../app/onboarding/setupVideo.ts';
import type { IconName } from '../../icons/Icon.tsx';
import type { TextKey } from '../../i18n/index.ts';

export const lessonGroups = ['start', 'games', 'studio', 'grow', 'create'] as const;
export type LessonGroup = (typeof lessonGroups)[number];

type LessonId = Extract<TextKey, `learn.t.${string}.title`> extends `learn.t.${infer Id}.title` ? Id : never;

export interface Lesson {
  /** The lesson's texts have keys with this id, such as `learn.t.first-game.title`. */
  id: LessonId;
  group: LessonGroup;
  icon: IconName;
  /** The path of the lesson's picture. Without a picture, the icon is shown. */
  art?: string;
  /** The time that the lesson takes. */
  minutes: number;
  /** What the button at the end of the lesson opens. */
  action?: LessonButtonAction;
  /** The id of a video on YouTube. */
  video?: string;
  /** The path of a page on the web site. */
  guide?: string;
  /** The lesson is hidden while the store doesn't have the Playground. */
  requires?: 'playground';
}

/** All lessons, in the order in which they are shown. */
export const lessonCatalogue: readonly Lesson[] = [
  {
    id: 'setup-tour',
    group: 'start',
    icon: 'rows',
    art: 'overlays/stickers/crosswalk-caper/hopper.png',
    minutes: 5,
    action: { kind: 'tour' },
  },
  {
    id: 'how-it-works',
    group: 'start',
    icon: 'sparkles',
    art: 'overlays/stickers/throng-trot/cheer.png',
    minutes: 2,
    action: { kind: 'games' },
    guide: 'guides/interactive-games',
    ...(SETUP_VIDEO && { video: SETUP_VIDEO }),
  },
  {
    id: 'first-game',
    group: 'start',
    icon: 'play',
    art: 'overlays/stickers/kite-loop/jet.png',
    minutes: 3,
    action: { kind: 'games' },
  },
  {
    id: 'connect-tiktok',
    group: 'start',
    icon: 'signal',
    art: 'studio/nav-live.webp',
    minutes: 2,
    action: { kind: 'studio' },
  },
  {
    id: 'capture-game',
    group: 'start',
    icon: 'camera',
    art: 'overlays/stickers/brick-fiesta/spotlight.png',
    minutes: 3,
    guide: 'guides/capture-programs',
  },
  {
    id: 'gift-actions',
    group: 'games',
    icon: 'gift',
    art: 'studio/nav-actions.webp',
    minutes: 3,
    action: { kind: 'studio' },
    guide: 'guides/gift-actions',
  },
  {
    id: 'likes-follows',
    group: 'games',
    icon: 'users',
    art: 'overlays/art/hearts/winged.png',
    minutes: 2,
    action: { kind: 'studio' },
  },
  {
    id: 'custom-actions',
    group: 'games',
    icon: 'plus',
    art: 'overlays/stickers/ollies-stack/hammer.png',
    minutes: 3,
    action: { kind: 'studio' },
  },
  { id: 'rounds', group: 'games', icon: 'trophy', art: 'overlays/art/props/chest_open.png', minutes: 2 },
  { id: 'live-rules', group: 'games', icon: 'shield', minutes: 2 },
  {
    id: 'first-overlay',
    group: 'studio',
    icon: 'layers',
    art: 'overlays/thumbs/boss_battle.png',
    minutes: 4,
    action: { kind: 'studio' },
    guide: 'guides/studio',
  },
  {
    id: 'show-gifts',
    group: 'studio',
    icon: 'eye',
    art: 'overlays/thumbs/action_board.png',
    minutes: 2,
    action: { kind: 'studio', page: 'overlay', open: 'gifts' },
  },
  {
    id: 'capture-overlay',
    group: 'studio',
    icon: 'expand',
    art: 'studio/nav-overlay.webp',
    minutes: 3,
    action: { kind: 'studio' },
    guide: 'guides/studio',
  },
  {
    id: 'sounds',
    group: 'studio',
    icon: 'speaker',
    art: 'studio/nav-sounds.webp',
    minutes: 2,
    action: { kind: 'studio' },
  },
  {
    id: 'prize-widgets',
    group: 'studio',
    icon: 'wheel',
    art: 'overlays/thumbs/wheel.png',
    minutes: 3,
    action: { kind: 'studio' },
  },
  {
    id: 'streak',
    group: 'grow',
    icon: 'fire',
    art: 'overlays/art/hype/lvl5.png',
    minutes: 2,
    action: { kind: 'streak' },
  },
  {
    id: 'analytics',
    group: 'grow',
    icon: 'chart',
    art: 'overlays/thumbs/gift_leaderboard.png',
    minutes: 2,
    action: { kind: 'analytics' },
  },
  {
    id: 'more-gifts',
    group: 'grow',
    icon: 'lightbulb',
    art: 'overlays/thumbs/gift_fireworks.png',
    minutes: 3,
    guide: 'guides/more-gifts',
  },
  {
    id: 'playground',
    group: 'create',
    icon: 'cube',
    art: 'overlays/stickers/brick-fiesta/dancer.png',
    minutes: 5,
    action: { kind: 'playground' },
    guide: 'guides/playground',
    requires: 'playground',
  },
];
