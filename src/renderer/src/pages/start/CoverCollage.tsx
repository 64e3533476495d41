import { sortByRelease, withoutQuietGames, type StoreGame } from '../../data/games/storeGame.ts';
import { classes } from '../../ui/classes.ts';

const MAX_COVERS = 5;

/** Covers of the newest games, for news without a picture. */
export function CoverCollage({ games }: { games: readonly StoreGame[] }) {
  const covers = sortByRelease(withoutQuietGames(games))
    .map(({ verticalImage, image }) => verticalImage ?? image)
    .filter((picture) => picture !== null)
    .slice(0, MAX_COVERS);
  return (
    <div className="absolute inset-y-0 right-6 flex w-1/2 items-center justify-end gap-3 max-md:hidden @5xl:w-3/5">
      {covers.map((cover, index) => (
        <img
          key={cover}
          src={cover}
          alt=""
          draggable={false}
          className={classes(
            'w-[18%] max-w-32 rounded-lg',
            index % 2 ? 'translate-y-4 rotate-4' : '-translate-y-4 -rotate-4',
          )}
        />
      ))}
    </div>
  );
}
