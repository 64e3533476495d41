import { replaceBrokenPictures } from '../data/games/gameList.ts';

/**
 * Hides images that can't be loaded, so that the browser's icon for broken images never shows. A game's cover
 * is replaced by the one that is installed with the launcher.
 */
export function handleBrokenImages(): () => void {
  const brokenUrls = new Set<string>();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const handleImageEvent = ({ type, target }: Event) => {
    if (!(target instanceof HTMLImageElement)) return;
    target.style.visibility = type === 'error' ? 'hidden' : '';
    if (type !== 'error') return;
    brokenUrls.add(target.getAttribute('src') ?? '');
    // Without a network, many images fail at once. Replace their URLs together.
    timer ??= setTimeout(() => {
      timer = undefined;
      replaceBrokenPictures(brokenUrls);
    }, 50);
  };
  // These events don't bubble, so listen in the capture phase.
  document.addEventListener('error', handleImageEvent, true);
  document.addEventListener('load', handleImageEvent, true);
  return () => {
    clearTimeout(timer);
    document.removeEventListener('error', handleImageEvent, true);
    document.removeEventListener('load', handleImageEvent, true);
  };
}
