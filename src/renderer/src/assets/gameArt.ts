import backdrops from './backdrops.json';

const pictureUrls: Record<string, string> = import.meta.glob('./games/*.webp', {
  eager: true,
  query: '?url',
  import: 'default',
});

type Orientation = 'horizontal' | 'vertical';

const picturesByGame = new Map<string, Partial<Record<Orientation, string>>>();
const blurredPictures = new Map<string, string>();
for (const [file, url] of Object.entries(pictureUrls)) {
  const [, fileName = '', gameName = '', orientation] =
    /\/(([^/-]+)-.*?(horizontal|vertical))\.webp$/.exec(file) ?? [];
  if (orientation) picturesByGame.set(gameName, { ...picturesByGame.get(gameName), [orientation]: url });
  const backdrop = (backdrops as Record<string, string>)[fileName];
  if (backdrop) blurredPictures.set(`${gameName}-${orientation}`, `url(data:image/webp;base64,${backdrop})`);
}

const removeHyphens = (gameId: string) => gameId.replaceAll('-', '');

/**
 * The URLs of the game's pictures that are installed with the launcher. Their file names start with the
 * game's id without hyphens, such as `kiteloop-vertical.webp`.
 */
export const getGamePictures = (gameId: string) => picturesByGame.get(removeHyphens(gameId)) ?? {};

/**
 * A CSS style with a small, blurred version of the game's picture as the background. It is visible until the
 * picture itself has been loaded.
 */
export const getBlurredPictureStyle = (gameId: string, orientation: Orientation) => ({
  backgroundImage: blurredPictures.get(`${removeHyphens(gameId)}-${orientation}`),
  backgroundSize: '100% 100%',
});
