import { replaceLostPictures } from '../data/games/gameList.ts';

/**
 * A picture that doesn't come leaves no broken frame: what lies behind it stays, and a game gets back the cover that
 * the launcher carries.
 */
export function coverLostPictures(): () => void {
  const lost = new Set<string>();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const settle = ({ type, target }: Event) => {
    if (!(target instanceof HTMLImageElement)) return;
    target.style.visibility = type === 'error' ? 'hidden' : '';
    if (type !== 'error') return;
    lost.add(target.getAttribute('src') ?? '');
    // With the network gone they fail by the dozen.
    timer ??= setTimeout(() => {
      timer = undefined;
      replaceLostPictures(lost);
    }, 50);
  };
  // Neither event rises from its picture; both pass here on their way down.
  document.addEventListener('error', settle, true);
  document.addEventListener('load', settle, true);
  return () => {
    clearTimeout(timer);
    document.removeEventListener('error', settle, true);
    document.removeEventListener('load', settle, true);
  };
}
