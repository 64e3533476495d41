/** Icons that are images, with the name of their file in `pictures/`. */
const IMAGE_FILES = {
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

type ImageName = keyof typeof IMAGE_FILES;

const imageUrls = import.meta.glob<string>('./pictures/*.png', { eager: true, import: 'default' });

/** The URLs of the images, by icon. Undefined if the file is missing. */
export const ICON_IMAGES = Object.fromEntries(
  Object.entries(IMAGE_FILES).map(([name, file]) => [name, imageUrls[`./pictures/${file}.png`]]),
) as Record<ImageName, string | undefined>;
