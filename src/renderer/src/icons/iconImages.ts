/** Picture icons by name, and what their file in `pictures/` is called. */
const PICTURES = {
  navHomeMask: 'home',
  navGames: 'games',
  navLibrary: 'library',
  navStudio: 'camera',
  navAnalytics: 'chart',
  navDownloads: 'downloads',
  navFeedback: 'megaphone',
  navSettings: 'settings',
  community: 'community',
  academic: 'academic',
  coin: 'token',
  ticket: 'ticket',
  fire: 'streak',
  trophy: 'trophy',
  palette: 'themes',
  shop: 'shop',
} as const;

type PictureName = keyof typeof PICTURES;

const files = import.meta.glob<string>('./pictures/*.png', { eager: true, import: 'default' });

/** Each picture's address; nothing where the picture is missing. */
export const ICON_IMAGES = Object.fromEntries(
  Object.entries(PICTURES).map(([name, file]) => [name, files[`./pictures/${file}.png`]]),
) as Record<PictureName, string | undefined>;
