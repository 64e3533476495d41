import { openInstallFolder } from '../../data/games/installFolder.ts';
import { signOut } from '../../data/account/supabaseClient.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import type { IconName } from '../../icons/Icon.tsx';
import type { Translator } from '../../i18n/index.ts';
import { launchGame, openPlayground } from '../gameActions.ts';
import { goToPage, openGamePage, PAGES, type PageId } from '../navigation.ts';
import { openStudio } from '../openStudio.ts';
import type { PaletteCommand } from './findCommands.ts';

/** The pages that the palette leads to, in its order. What isn't there is left out. */
const GO_TO = [
  ['start', 'navHome'],
  ['home', 'home'],
  ['library', 'library'],
  ['downloads', 'download'],
  ['settings', 'settings'],
  ['profile', 'users'],
] as const satisfies readonly (readonly [PageId, IconName])[];

interface Offered {
  /** As the store orders them. */
  games: readonly StoreGame[];
  installed: ReadonlySet<string>;
}

/** Pages, then games, then actions. */
export const buildPaletteCommands = (t: Translator, offered: Offered): PaletteCommand[] => [
  ...pageCommands(t),
  ...gameCommands(t, offered),
  ...actionCommands(t, offered),
];

const pageCommands = (t: Translator) =>
  GO_TO.flatMap(([id, icon]): PaletteCommand[] => {
    const page = PAGES.get(id);
    if (!page) return [];
    return [
      {
        id: `nav-${id}`,
        title: t(page.title),
        subtitle: t(`palette.nav.${id}.subtitle`),
        group: t('palette.group.goTo'),
        icon,
        keywords: t(`palette.nav.${id}.keywords`),
        run: () => goToPage(id),
      },
    ];
  });

const gameCommands = (t: Translator, { games, installed }: Offered) =>
  games.map(({ id, title, category, image }): PaletteCommand => {
    const command = {
      id: `game-${id}`,
      group: t('palette.group.games'),
      keywords: `${category} ${id}`,
      ...(image && { art: image }),
    };
    return installed.has(id)
      ? {
          ...command,
          title: t('palette.game.play', { title }),
          subtitle: t('palette.game.installed'),
          icon: 'play',
          run: () => launchGame(id),
        }
      : {
          ...command,
          title,
          subtitle: t('palette.game.view'),
          icon: 'library',
          run: () => openGamePage(id),
        };
  });

function actionCommands(t: Translator, { games }: Offered): PaletteCommand[] {
  const group = t('palette.group.actions');
  const commands: (PaletteCommand | false)[] = [
    PAGES.has('downloads') && {
      id: 'act-check-updates',
      title: t('palette.actions.updates.title'),
      group,
      icon: 'refresh',
      keywords: t('palette.actions.updates.keywords'),
      run: () => goToPage('downloads'),
    },
    {
      id: 'act-studio',
      title: t('palette.actions.studio.title'),
      subtitle: t('palette.actions.studio.subtitle'),
      group,
      icon: 'camera',
      keywords: t('palette.actions.studio.keywords'),
      run: () => openStudio(),
    },
    {
      id: 'act-install-dir',
      title: t('palette.actions.installDir.title'),
      group,
      icon: 'external',
      keywords: t('palette.actions.installDir.keywords'),
      run: openInstallFolder,
    },
    {
      id: 'act-language',
      title: t('palette.actions.language.title'),
      subtitle: t('palette.actions.language.subtitle'),
      group,
      icon: 'globe',
      keywords: t('palette.actions.language.keywords'),
      run: () => goToPage('settings'),
    },
    {
      id: 'act-signout',
      title: t('palette.actions.signOut.title'),
      group,
      icon: 'external',
      keywords: t('palette.actions.signOut.keywords'),
      run: () => void signOut(),
    },
    games.some(({ id }) => id === 'playground') && {
      id: 'act-playground-open',
      title: t('community.palette.playground.title'),
      subtitle: t('community.palette.playground.subtitle'),
      group,
      icon: 'play',
      keywords: t('community.palette.playground.keywords'),
      run: openPlayground,
    },
  ];
  return commands.filter((command) => command !== false);
}
